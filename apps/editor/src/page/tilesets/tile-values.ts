import type { TileAnimation, TileDefinition } from "@halvane/shared/model/tilesets";
import { parseTags } from "../form/field-values";

/** Nothing when fewer than two parts are tile ids: an animation needs two frames. */
export function parseFrameTileIds(text: string): number[] | undefined {
  const ids = parseTags(text)
    .map((part) => Math.round(Number(part)))
    .filter((id) => id >= 0 && Number.isFinite(id));
  return ids.length >= 2 ? ids : undefined;
}

export function newAnimation(tile: TileDefinition): TileAnimation {
  return { frameTileIds: [tile.id, tile.id + 1], frameDurationMs: 200, loop: true };
}
