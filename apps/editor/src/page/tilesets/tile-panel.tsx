import {
  COLLISION_KINDS,
  collisionKindOf,
  LAYER_ROLES,
  type TileDefinition,
  TileDefinitionSchema,
  type Tileset,
} from "@halvane/shared/model/tilesets";
import { humanize } from "@halvane/shared/text/humanize";
import { useRef } from "react";
import { ChoiceField } from "../form/choice-field";
import { parseTags } from "../form/field-values";
import { NumberField } from "../form/number-field";
import { boundsAt } from "../form/schema-bounds";
import { TextField } from "../form/text-field";
import { EditsSeveralRecords } from "../form/use-typed-text";
import { useTypedEdit } from "../store/use-typed-edit";
import { useScrollMemory } from "../view-state/scroll-memory";
import { AnimationFields } from "./animation-fields";
import { AutotileFields } from "./autotile-fields";
import { type EditTiles, tileEditor } from "./edit-tileset";
import { setCollisionKind } from "./tile-values";

/** The properties of the selected tiles. Shows the first tile's values; an edit applies to all. */
export function TilePanel({ tileset, selectedIds }: { tileset: Tileset; selectedIds: readonly number[] }) {
  const primary = tileset.tiles.find((tile) => tile.id === selectedIds[0]);
  const panel = useRef<HTMLElement>(null);
  useScrollMemory(panel, "tile properties");
  if (!primary) {
    return (
      <aside ref={panel} className="tile-panel side-panel stack">
        <p className="muted">Select a tile to edit its properties.</p>
      </aside>
    );
  }
  const edit = tileEditor(tileset, selectedIds);
  const others = selectedIds.length - 1;
  return (
    <aside ref={panel} className="tile-panel side-panel stack">
      <h2>
        Tile {primary.id}
        {others > 0 && ` (+${others} more)`}
      </h2>
      {others > 0 && (
        <p className="panel-note">Edits apply to every selected tile. Values shown are the first tile's.</p>
      )}
      {/* The key resets the fields when another tile is shown. The panel keeps its scroll position. */}
      <EditsSeveralRecords value={others > 0} key={`${tileset.id} ${primary.id}`}>
        <BasicFields tile={primary} edit={edit} />
        <AnimationFields tile={primary} edit={edit} />
        <AutotileFields tileset={tileset} tile={primary} edit={edit} />
      </EditsSeveralRecords>
    </aside>
  );
}

const boundsOf = (field: keyof TileDefinition) => boundsAt(TileDefinitionSchema, field);

function BasicFields({ tile, edit }: { tile: TileDefinition; edit: EditTiles }) {
  const typed = useTypedEdit();
  return (
    <>
      <TextField
        label="Name"
        data-field="tile-name"
        value={tile.name}
        onChange={(text) =>
          edit("Rename tile", (draft) => {
            draft.name = text || draft.name;
          })
        }
      />
      <ChoiceField
        label="Collision"
        help="Also applies to cells with this tile, except where you set the collision by hand."
        data-field="tile-collision"
        value={collisionKindOf(tile)}
        choices={COLLISION_KINDS.map((kind) => [kind, humanize(kind)] as const)}
        onFocus={typed.onFocus}
        onChoose={(kind) =>
          typed.edit(() => edit("Change tile collision", (draft) => setCollisionKind(draft, kind)))
        }
      />
      <div className="form-grid">
        <TextField
          label="Terrain tag"
          data-field="tile-terrain"
          value={tile.terrain}
          onChange={(text) => edit("Change tile terrain", { terrain: text || "ground" })}
        />
        <NumberField
          data-field="tile-region"
          label="Region"
          help="For your own use. The game ignores it."
          {...boundsOf("region")}
          value={tile.region}
          onChange={(region) => edit("Change tile region", { region })}
        />
      </div>
      <NumberField
        data-field="tile-damage"
        label="Contact damage"
        help="HP lost on contact, then once per second. Affects the controlled character on visible ground and detail layers. Can cause defeat."
        {...boundsOf("damage")}
        value={tile.damage}
        onChange={(damage) => edit("Change tile damage", { damage })}
      />
      <NumberField
        data-field="tile-movement-cost"
        label="Movement cost"
        help="1 = normal speed, 2 = half speed, 0.5 = double speed. Affects walking and running on visible ground and detail layers."
        {...boundsOf("movementCost")}
        step={0.1}
        value={tile.movementCost}
        onChange={(movementCost) => edit("Change tile movement cost", { movementCost })}
      />
      <ChoiceField
        label="Suggested layer"
        data-field="tile-layer"
        value={tile.layerRecommendation ?? ""}
        choices={[["", "No suggestion"], ...LAYER_ROLES.map((role) => [role, humanize(role)] as const)]}
        onChoose={(role) => edit("Change tile layer hint", { layerRecommendation: role || undefined })}
      />
      <TextField
        label="Category"
        data-field="tile-category"
        value={tile.category ?? ""}
        onChange={(text) => edit("Change tile category", { category: text.trim() || undefined })}
      />
      <TextField
        label="Tags"
        data-field="tile-tags"
        value={tile.tags.join(", ")}
        onChange={(text) => edit("Change tile tags", { tags: parseTags(text) })}
      />
    </>
  );
}
