import { type SheetGeometry, sheetCapacity } from "@halvane/shared/maps/sheet-geometry";
import { withColumns } from "@halvane/shared/maps/tileset-columns";
import type { TileDefinition, Tileset } from "@halvane/shared/model/tilesets";
import { setOptional } from "../form/field-values";
import { editRecord } from "../store/edit-record";
import { useEditorStore } from "../store/editor-store";

/** One labelled edit of every chosen tile, as one step. */
export type EditTiles = (label: string, change: (tile: TileDefinition) => void) => void;

export function tileEditor(tileset: Tileset, tileIds: readonly number[]): EditTiles {
  return (label, change) => {
    const chosen = new Set(tileIds);
    // Found in the stored list: asking the one being edited would make a draft of each of its thousands of tiles.
    const positions = tileset.tiles.flatMap((tile, position) => (chosen.has(tile.id) ? [position] : []));
    editRecord("tilesets", tileset.id, label, ({ tiles }) => {
      for (const position of positions) change(tiles[position]!);
    });
  };
}

/** How many tiles lie on a sheet; none without one. */
function tilesOn(assetId: string | undefined, geometry: SheetGeometry) {
  const { assets } = useEditorStore.getState().openedProject!.bundle;
  const { width = 0, height = 0 } = assets.find(({ id }) => id === assetId)?.metadata ?? {};
  return sheetCapacity(geometry, width, height);
}

/** Until the author sets another number, a tileset has as many columns as its sheet. */
const isCutByBreadth = (tileset: Tileset) =>
  !tileset.assetId || tilesOn(tileset.assetId, tileset).columns === tileset.columns;

export function changeImage(tileset: Tileset, assetId: string | undefined): void {
  const columns = isCutByBreadth(tileset) && tilesOn(assetId, tileset).columns;
  editRecord("tilesets", tileset.id, "Change tileset image", (draft) => {
    setOptional(draft, "assetId", assetId);
    if (columns) draft.columns = columns;
  });
}

/** As many as the sheet has, where another program has made it wider: tiles keep their pictures. */
function changeColumns(tileset: Tileset, label: string, wanted: number): void {
  const sheet = tilesOn(tileset.assetId, tileset);
  const [least, most] = [tileset.columns, sheet.columns || wanted].sort((one, other) => one - other);
  const columns = Math.min(Math.max(wanted, least!), most!);
  if (columns === tileset.columns) return;
  editRecord("tilesets", tileset.id, label, (draft) => {
    Object.assign(draft, withColumns(tileset, columns, sheet.rows));
  });
}

type GeometryField = "tileWidth" | "tileHeight" | "margin" | "spacing" | "columns";

/** Maps whose cells are as large as the tileset's tiles stay so: no form changes the cells of a map. */
export function changeGeometry(tilesetId: string, field: GeometryField, label: string, value: number): void {
  const { mutateBundle, openedProject } = useEditorStore.getState();
  const { tilesets, maps } = openedProject!.bundle;
  const position = tilesets.findIndex(({ id }) => id === tilesetId);
  const tileset = tilesets[position];
  if (!tileset) return;
  if (field === "columns") {
    changeColumns(tileset, label, value);
    return;
  }
  const { id, assetId, tileWidth, tileHeight } = tileset;
  const columns = isCutByBreadth(tileset) && tilesOn(assetId, { ...tileset, [field]: value }).columns;
  mutateBundle(label, (bundle) => {
    const draft = bundle.tilesets[position]!;
    draft[field] = value;
    if (columns) draft.columns = columns;
    if (field !== "tileWidth" && field !== "tileHeight") return;
    for (const [index, map] of maps.entries()) {
      const fits = map.tilesetId === id && map.tileWidth === tileWidth && map.tileHeight === tileHeight;
      if (fits) bundle.maps[index]![field] = value;
    }
  });
}
