import { geometryOf, sheetCapacity } from "@halvane/shared/maps/sheet-geometry";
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

/** A sheet that is as broad as the tileset says may give way to one of another breadth: its tiles stay in their rows. */
export function changeImage(tileset: Tileset, assetId: string | undefined): void {
  const { assets } = useEditorStore.getState().openedProject!.bundle;
  const columnsOf = (id: string | undefined) => {
    const { width, height } = assets.find((asset) => asset.id === id)?.metadata ?? {};
    return width && height ? sheetCapacity(geometryOf(tileset), width, height).columns : 0;
  };
  const fitted = !tileset.assetId || columnsOf(tileset.assetId) === tileset.columns;
  const columns = columnsOf(assetId);
  editRecord("tilesets", tileset.id, "Change tileset image", (draft) => {
    setOptional(draft, "assetId", assetId);
    if (fitted && columns > 0) draft.columns = columns;
  });
}

type GeometryField = "tileWidth" | "tileHeight" | "margin" | "spacing" | "columns";

/** Maps whose cells are as large as the tileset's tiles stay so: no form changes the cells of a map. */
export function changeGeometry(tileset: Tileset, field: GeometryField, label: string, value: number): void {
  const { mutateBundle, openedProject } = useEditorStore.getState();
  const { tilesets, maps } = openedProject!.bundle;
  const { id, tileWidth, tileHeight } = tileset;
  mutateBundle(label, (bundle) => {
    const position = tilesets.findIndex((candidate) => candidate.id === id);
    bundle.tilesets[position]![field] = value;
    if (field !== "tileWidth" && field !== "tileHeight") return;
    for (const [index, map] of maps.entries()) {
      const fits = map.tilesetId === id && map.tileWidth === tileWidth && map.tileHeight === tileHeight;
      if (fits) bundle.maps[index]![field] = value;
    }
  });
}
