/*
 * Lets the author put a tile into an autotile group and choose which neighbours it needs. The
 * group field decides whether the rest is shown. Edits of the group and of single mask bits go
 * through `edit` to the selected tiles, while the layout buttons write groups and masks to a whole
 * run of tiles in the tileset.
 */
import {
  AUTOTILE_LAYOUTS,
  AUTOTILE_MASK_BITS,
  AUTOTILE_VARIANT_COUNT,
  maskHasBit,
  toggleMaskBit,
} from "@halvane/shared/maps/terrain/autotile-masks";
import { type TileDefinition, TileDefinitionSchema, type Tileset } from "@halvane/shared/model/tilesets";
import { Button } from "../form/button";
import { setOptional } from "../form/field-values";
import { longestTextAt } from "../form/schema-bounds";
import { TextField } from "../form/text-field";
import { useTilesetAsset } from "../images/use-tileset-image";
import { editRecord } from "../store/edit-record";
import type { EditTiles } from "./edit-tileset";
import { assignmentsOnSheet } from "./missing-tiles";

/**
 * Read from the schema, so that the field and the validation share one limit.
 */
const LONGEST_GROUP = longestTextAt(TileDefinitionSchema, "autotileGroup");

/** Why a layout can't be assigned. */
const REFUSALS = {
  blob47: `Needs ${AUTOTILE_VARIANT_COUNT} tiles from here`,
  "a2-blocks": "Blocks of 2 × 3 tiles can't be used",
};

interface AutotileFieldsProps {
  tileset: Tileset;
  tile: TileDefinition;
  edit: EditTiles;
}

export function AutotileFields({ tileset, tile, edit }: AutotileFieldsProps) {
  return (
    <section className="tile-panel-section stack">
      <h3>Autotile</h3>
      <TextField
        label="Group"
        data-field="tile-autotile-group"
        placeholder="e.g. grass"
        maxLength={LONGEST_GROUP}
        value={tile.autotileGroup ?? ""}
        onChange={(text) =>
          edit("Change autotile group", (draft) => {
            const group = text.trim();
            setOptional(draft, "autotileGroup", group);
            // The mask editor is hidden without a group, so a mask left behind would return
            // unnoticed with the next group.
            if (!group) delete draft.autotileMask;
          })
        }
      />
      {tile.autotileGroup && (
        <>
          <LayoutButtons tileset={tileset} tile={tile} />
          <MaskEditor mask={tile.autotileMask ?? 0} edit={edit} />
        </>
      )}
    </section>
  );
}

function LayoutButtons({ tileset, tile }: { tileset: Tileset; tile: TileDefinition }) {
  const { width, height } = useTilesetAsset(tileset)?.metadata ?? {};
  // Both sizes must be known and above zero. Otherwise the sheet is passed on as undefined, not as
  // an empty one.
  const sheet = width && height ? { width, height } : undefined;
  return (
    <>
      <p className="panel-note">
        Assign all {AUTOTILE_VARIANT_COUNT} variants from this tile onward, so the masks do not have to be set
        by hand.
      </p>
      <p className="panel-note">
        For the order of the tiles, see "Tiles that connect" in <code>docs/how-to.md</code>.
      </p>
      <div className="button-row">
        {AUTOTILE_LAYOUTS.map((layout) => {
          // The same list decides whether the button is enabled and what a click writes. With 47
          // variants on a sheet of 50 tiles, a start at index 3 ends at 49 and fits; a start at 4
          // doesn't.
          const assignments = assignmentsOnSheet(layout, tile, tileset, sheet);
          const fits = assignments.length > 0;
          return (
            <Button
              key={layout}
              small
              data-action={`assign-${layout}`}
              disabled={!fits}
              title={fits ? undefined : REFUSALS[layout]}
              onClick={() =>
                editRecord("tilesets", tileset.id, "Assign autotile masks", ({ tiles }) => {
                  // Edits the tileset record instead of calling `edit`, because the run reaches
                  // tiles that aren't selected. `tileIndex` is a position in `tiles`, not a tile
                  // id.
                  for (const { tileIndex, mask } of assignments) {
                    Object.assign(tiles[tileIndex]!, {
                      autotileGroup: tile.autotileGroup,
                      autotileMask: mask,
                    });
                  }
                })
              }
            >
              Assign {layout}
            </Button>
          );
        })}
      </div>
    </>
  );
}

/**
 * The positions in the mask table count from 0 and grid lines from 1, hence the `+ 1` on row and
 * column.
 */
function MaskEditor({ mask, edit }: { mask: number; edit: EditTiles }) {
  return (
    <div data-field="tile-autotile-mask" className="mask-editor stack">
      <p className="panel-note">Which neighbours must match for this tile to be chosen.</p>
      <div className="mask-grid">
        <span className="mask-center">●</span>
        {AUTOTILE_MASK_BITS.map(({ bit, label, row, column }) => (
          <button
            key={label}
            type="button"
            className="mask-bit"
            style={{ gridRow: row + 1, gridColumn: column + 1 }}
            aria-label={`Neighbour ${label}`}
            aria-pressed={maskHasBit(mask, bit)}
            onClick={() =>
              edit("Change autotile mask", (draft) => {
                // Starts from the draft's mask, not from the `mask` on display, so each selected
                // tile keeps its other bits. A tile without a mask starts from 0.
                draft.autotileMask = toggleMaskBit(draft.autotileMask ?? 0, bit);
              })
            }
          >
            {label}
          </button>
        ))}
      </div>
      <small className="muted">Mask {mask}</small>
    </div>
  );
}
