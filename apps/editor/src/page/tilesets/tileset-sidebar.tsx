import { geometryOf, sheetCapacity } from "@halvane/shared/maps/sheet-geometry";
import type { Asset } from "@halvane/shared/model/assets";
import { type Tileset, TilesetSchema } from "@halvane/shared/model/tilesets";
import { allOf } from "@halvane/shared/text/listed";
import { useMemo, useRef } from "react";
import { NumberField } from "../form/number-field";
import { RecordField } from "../form/record-field";
import { boundsAt } from "../form/schema-bounds";
import { SliderField } from "../form/slider-field";
import { useTilesetAsset } from "../images/use-tileset-image";
import { useEditorStore } from "../store/editor-store";
import { useTypedEdit } from "../store/use-typed-edit";
import { useScrollMemory } from "../view-state/scroll-memory";
import { changeGeometry, changeImage } from "./edit-tileset";
import { mapsWithMissingTiles } from "./missing-tiles";
import { SHEET_ZOOM } from "./tile-selection";

const GEOMETRY_FIELDS = [
  { field: "tileWidth", label: "Tile width" },
  { field: "tileHeight", label: "Tile height" },
  { field: "margin", label: "Margin" },
  { field: "spacing", label: "Spacing" },
  { field: "columns", label: "Columns" },
] as const;

/** Pictures made for tiles come first in a list of hundreds, although any picture can be cut into tiles. */
const isTileSheet = ({ metadata }: Asset) => metadata.role === "tileset";

interface TilesetSidebarProps {
  tileset: Tileset;
  onChoose: (tilesetId: string) => void;
  zoom: number;
  onZoom: (zoom: number) => void;
}

export function TilesetSidebar({ tileset, onChoose, zoom, onZoom }: TilesetSidebarProps) {
  const { tilesets, assets } = useEditorStore((state) => state.openedProject!.bundle);
  const picture = useTilesetAsset(tileset);
  const typed = useTypedEdit();
  const panel = useRef<HTMLElement>(null);
  useScrollMemory(panel, "tileset properties");
  return (
    <aside ref={panel} className="tileset-sidebar side-panel stack">
      <RecordField
        data-field="tileset"
        label="Tileset"
        value={tileset.id}
        records={tilesets}
        onChoose={onChoose}
      />
      <h3>Sheet</h3>
      <RecordField
        data-field="tileset-asset"
        label="Image"
        value={tileset.assetId}
        records={assets
          .filter(({ type }) => type === "image")
          .sort((one, other) => Number(isTileSheet(other)) - Number(isTileSheet(one)))}
        none="None (flat colours)"
        help={
          picture?.source === "imported" &&
          `Each picture has its own collision and tile names. To redraw this picture and keep them, overwrite its file: ${picture.path}`
        }
        onFocus={typed.onFocus}
        onChoose={(assetId) => typed.edit(() => changeImage(tileset.id, assetId || undefined))}
      />
      <div className="tileset-geometry" key={tileset.id}>
        {GEOMETRY_FIELDS.map(({ field, label }) => (
          <NumberField
            key={field}
            data-field={`tileset-${field}`}
            label={label}
            {...boundsAt(TilesetSchema, field)}
            value={tileset[field]}
            onFocus={typed.onFocus}
            onChange={(value) =>
              typed.edit(() =>
                changeGeometry(tileset.id, field, `Change tileset ${label.toLowerCase()}`, value),
              )
            }
          />
        ))}
      </div>
      <SheetCapacity tileset={tileset} />
      <SliderField label="Zoom" data-field="tileset-zoom" {...SHEET_ZOOM} value={zoom} onChange={onZoom} />
    </aside>
  );
}

function SheetCapacity({ tileset }: { tileset: Tileset }) {
  const { width, height } = useTilesetAsset(tileset)?.metadata ?? {};
  const maps = useEditorStore((state) => state.openedProject!.bundle.maps);
  const blackOn = useMemo(
    () => (width && height ? mapsWithMissingTiles(maps, tileset, { width, height }) : []),
    [maps, tileset, width, height],
  );
  if (!width || !height) return null;
  const { columns, rows, total } = sheetCapacity(geometryOf(tileset), width, height);
  const places = tileset.tiles.length;
  return (
    <>
      <p className="panel-note">
        The sheet holds {columns} × {rows} = {total} whole tiles.
        {columns !== tileset.columns && ` Columns is set to ${tileset.columns}.`}
        {total > places && ` This tileset only has ${places}.`}
      </p>
      {blackOn.length > 0 && (
        <p className="notice notice-warning" role="alert">
          {allOf(blackOn.map(({ name }) => `"${name}"`))} {blackOn.length > 1 ? "show" : "shows"} tiles that
          this sheet doesn't have. These cells are black.
        </p>
      )}
    </>
  );
}
