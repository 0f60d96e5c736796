import { plainTile } from "@halvane/shared/maps/plain-tiles";
import type { CollisionKind } from "@halvane/shared/model/tilesets";
import { expect, it } from "vitest";
import { parseFrameTileIds, setCollisionKind } from "./tile-values";

it.each([
  ["4, x, -2", undefined],
  ["4, 5.6, 7", [4, 6, 7]],
  ["4,", undefined],
])("parses the typed animation frames %j", (text, frames) => expect(parseFrameTileIds(text)).toEqual(frames));

it.each<[CollisionKind, CollisionKind, number, number]>([
  ["blocked", "passable", 100, 1],
  ["blocked", "slow", 100, 1],
  ["blocked", "passable", 4, 4],
  ["blocked", "blocked", 100, 100],
  ["slow", "passable", 100, 100],
])("changing %s tiles to %s sets a movement cost of %d to %d", (was, is, costBefore, movementCost) => {
  const tile = { ...plainTile(5), collisionKind: was, movementCost: costBefore };
  setCollisionKind(tile, is);
  expect(tile).toMatchObject({ collisionKind: is, collision: is !== "passable", movementCost });
});
