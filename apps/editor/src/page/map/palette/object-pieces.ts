import type { MapStamp } from "@halvane/shared/model/map-stamps";

/** The tiles of trees, houses and other things that a stamp puts together; rooms bring their own ground. */
export function objectPieces(stamps: readonly Pick<MapStamp, "cells">[]): ReadonlySet<number> {
  const objects = stamps.filter(
    ({ cells }) => cells.length > 1 && cells.every(({ layer }) => layer !== "ground"),
  );
  return new Set(objects.flatMap(({ cells }) => cells.map(({ tileId }) => tileId)));
}
