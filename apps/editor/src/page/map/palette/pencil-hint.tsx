import type { Tileset } from "@halvane/shared/model/tilesets";
import { tileSearch } from "./visible-tiles";

interface PencilHintProps {
  tileset: Tileset;
  search: string;
}

/** Leads to the pencil if it has what a search in another tool didn't find, such as a bridge. */
export function PencilHint({ tileset, search }: PencilHintProps) {
  return tileset.tiles.some(tileSearch(search)) && <p className="muted">Matching tiles: Pencil tool (B).</p>;
}
