import type { TileDefinition, Tileset } from "@halvane/shared/model/tilesets";
import { editRecord } from "../store/edit-record";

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
