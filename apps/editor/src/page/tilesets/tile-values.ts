import type { TileAnimation, TileDefinition } from "@halvane/shared/model/tilesets";

export const within = (value: number, min: number, max: number) => Math.min(max, Math.max(min, value));

export const wholeWithin = (text: string, min: number, max: number) =>
  within(Math.round(Number(text)), min, max);

export function parseTags(text: string): string[] {
  return text
    .split(",")
    .map((tag) => tag.trim())
    .filter((tag) => tag !== "");
}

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

/** Sets an optional field, or removes it when there is no value. */
export function setOptional<K extends keyof TileDefinition>(
  tile: TileDefinition,
  field: K,
  value: TileDefinition[K] | "" | undefined,
): void {
  if (value === "" || value === undefined) delete tile[field];
  else tile[field] = value as TileDefinition[K];
}
