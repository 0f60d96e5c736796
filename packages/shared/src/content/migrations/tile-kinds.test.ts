/*
 * Checks which stored tiles get the current collision kind and which keep theirs. The stored
 * copies are built from shipped tilesets: the starter tileset is set back to an older state, and
 * tiles are then changed by name to act as the author's choices. Movement cost and the `collision`
 * value tell the two apart.
 */
import { expect, test } from "vitest";
import type { TileDefinition, Tileset } from "../../model/tilesets";
import { packTilesetPlans } from "../packs/planning/world";
import { PACKS } from "../packs/registry";
import { createStarterTilesets } from "../starter/tilesets/starter-tilesets";
import { withCurrentCollisionKinds } from "./tile-kinds";

const [, , interior] = createStarterTilesets() as [Tileset, Tileset, Tileset];
/**
 * Tiles from this one on are treated as stamps. If the name were missing, the index would be -1
 * and `earlier` would make all tiles passable.
 */
const FIRST_STAMP = interior.tiles.findIndex(({ name }) => name === "Oak 1");

const BLOCKED = { collision: true, collisionKind: "blocked", movementCost: 100 } as const;
const PASSABLE = { collision: false, collisionKind: "passable", movementCost: 1 } as const;
type Changes = Readonly<Record<string, Partial<TileDefinition>>>;

const withTiles = (tileset: Tileset, changes: Changes): Tileset => ({
  ...tileset,
  tiles: tileset.tiles.map((tile) => ({ ...tile, ...changes[tile.name] })),
});
/** The tileset as older projects store it. At that time, painting a tile didn't change the cell's collision. */
const earlier: Tileset = {
  ...interior,
  tiles: withTiles(interior, { Rug: BLOCKED, "Material wall 0": PASSABLE }).tiles.map((tile, id) =>
    id < FIRST_STAMP ? tile : { ...tile, ...PASSABLE },
  ),
};
const kindsOf = (tileset: unknown) =>
  Object.fromEntries((tileset as Tileset).tiles.map(({ name, collisionKind }) => [name, collisionKind]));

test("an old copy of a shipped tileset gets the current collision kinds, and a current copy doesn't change", () => {
  expect(withCurrentCollisionKinds(earlier)).toEqual(interior);
  expect(withCurrentCollisionKinds(interior)).toEqual(interior);
});

test("collision kinds that the author has chosen stay, in old and new copies", () => {
  const opened = { collision: false, collisionKind: "passable" } as const;
  const closed = { collision: true, collisionKind: "blocked" } as const;
  const slow = { collision: true, collisionKind: "slow" } as const;
  // `closed` sets no cost, so `Oak 2` is blocked with cost 1 instead of 100 and counts as chosen.
  // `Oak 14` is neither blocked nor passable, and the renamed rug fails the name check.
  const changes = { Bed: opened, "Oak 2": closed, "Oak 14": slow, Rug: { name: "Mat" } };
  const inOld = kindsOf(withCurrentCollisionKinds(withTiles(earlier, changes)));
  expect(inOld).toMatchObject({ Bed: "passable", "Oak 2": "blocked", "Oak 14": "slow", Mat: "blocked" });
  expect(inOld["Oak 15"]).toBe("blocked");
  // The oaks still block here, so the copy counts as current and isn't updated, even though the
  // wall looks like an untouched passable tile.
  const inNew = withCurrentCollisionKinds(withTiles(interior, { Rug: closed, "Material wall 0": PASSABLE }));
  expect(kindsOf(inNew)).toMatchObject({ Rug: "blocked", "Material wall 0": "passable" });
  // The author can select all tiles of a sheet and make them passable at once.
  const open = { ...interior, tiles: interior.tiles.map((tile) => ({ ...tile, ...PASSABLE })) };
  expect(withCurrentCollisionKinds(open)).toEqual(open);
});

test("in older copies of genre packs, flat scenery stops blocking, and the author's passable tiles stay passable", () => {
  const pack = PACKS.find(({ id }) => id === "post-apoc")!;
  const { tileset } = packTilesetPlans(pack).get("tileset-post-apoc-deep")!;
  const solid = tileset.tiles.filter(({ collisionKind }) => collisionKind === "blocked");
  const opened = Object.fromEntries(solid.map(({ name }) => [name, { collisionKind: "passable" as const }]));
  // The bridge is blocked with `collision` false and gets updated. The bedroll has `collision`
  // true, so its block is the author's.
  const stored = withTiles(tileset, {
    ...opened,
    "Plank Bridge 1,1": { collisionKind: "blocked" },
    "Bedroll 1,1": { collisionKind: "blocked", collision: true },
  });
  // With few blocked tiles in the pack, `opened` would be nearly empty and the test would prove
  // little.
  expect(solid.length).toBeGreaterThan(100);
  expect(kindsOf(withCurrentCollisionKinds(stored))).toEqual({
    ...kindsOf(stored),
    "Plank Bridge 1,1": "bridge",
  });
});

// The last case passes the checks for `id` and `tiles` and reaches the code for single tiles,
// which has to cope with null.
test.each([null, "tileset-interior", { id: "tileset-interior" }, { id: "tileset-interior", tiles: [null] }])(
  "returns invalid tilesets unchanged, for validation to report: %j",
  (stored) => expect(withCurrentCollisionKinds(stored)).toEqual(stored),
);
