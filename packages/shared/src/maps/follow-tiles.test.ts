/*
 * Checks that collision marks keep up with the tiles when the map and its tileset change in turn.
 * The first test mixes random tile edits with random tileset changes and compares every cell with
 * a fresh calculation after each round. The second starts from marks that differ from the tiles in
 * two cells and swaps the whole tileset.
 */
import { expect, it } from "vitest";
import { seededRandom } from "../fixtures/seeded-random";
import { createSmallProject } from "../fixtures/small-project";
import type { GameMap } from "../model/maps";
import type { CollisionKind, Tileset } from "../model/tilesets";
import { setMapTiles } from "./cell-edits";
import { createMap } from "./create-map";
import { followTiles } from "./follow-tiles";
import { markChangedCells } from "./mark-changed-cells";
import { plainTile } from "./plain-tiles";
import { isClosed, solidLayers } from "./solid-things";

const KINDS: CollisionKind[] = ["passable", "blocked", "bridge", "slow", "water"];
/**
 * Eight tiles on 64 cells per layer make it likely that one changed tile lies in several cells at
 * once.
 */
const TILES = 8;

it("cells are closed by what lies there, whether it was marked before it was painted or after", () => {
  // The seed is fixed, so a failing round number can be reproduced.
  const below = seededRandom(5);
  let tileset: Tileset = {
    ...createSmallProject().tilesets[0]!,
    tiles: Array.from({ length: TILES }, (_, id) => plainTile(id)),
  };
  let map: GameMap = createMap("Island", 8, 8, tileset.id);
  for (let round = 0; round < 500; round += 1) {
    if (below(3) === 0) {
      const changed = below(TILES);
      const collisionKind = KINDS[below(KINDS.length)]!;
      const tiles = tileset.tiles.map((tile) => (tile.id === changed ? { ...tile, collisionKind } : tile));
      const after = { ...tileset, tiles };
      // This needs both versions of the tileset, so the variable is replaced only afterwards. A
      // cell follows only if its mark agrees with the old tiles, which holds here because every
      // earlier round ended with matching marks.
      map = followTiles(map, tileset, after);
      tileset = after;
    } else {
      const layer = map.layers[below(map.layers.length)]!;
      const edit = { x: below(8), y: below(8), tileId: below(TILES) };
      map = markChangedCells(map, setMapTiles(map, layer.id, [edit]), tileset);
    }
    const layers = solidLayers(map, tileset);
    // One wrong mark would count as set by hand from then on and stay, so the check runs in every
    // round and names it.
    expect(map.collision, `round ${round}`).toEqual(map.collision.map((_, cell) => isClosed(layers, cell)));
  }
  // If all cells ended up open or all closed, the comparison above could pass without proving
  // much.
  expect(new Set(map.collision).size).toBe(2);
});

it("finds a door open once its walls are back, unless another wall was painted there meanwhile", () => {
  const kindOf = (collisionKind: CollisionKind, assetId: string): Tileset => ({
    ...createSmallProject().tilesets[0]!,
    assetId,
    tiles: [0, 1].map((id) => ({ ...plainTile(id), collisionKind })),
  });
  const [walls, floors] = [kindOf("blocked", "asset-walls"), kindOf("passable", "asset-floors")];
  const map = createMap("Island", 8, 8, walls.id);
  // Both tiles are blocked in the first tileset, so the open cells 3 and 5 contradict their tiles,
  // like marks made by hand.
  map.collision = map.collision.map((_, cell) => cell !== 3 && cell !== 5);
  const floored = followTiles(map, walls, floors);
  expect(floored.collision).not.toContain(true);
  const painted = setMapTiles(floored, map.layers[0]!.id, [{ x: 5, y: 0, tileId: 1 }]);
  expect(followTiles(painted, floors, walls).collision).toEqual(map.collision.map((_, cell) => cell !== 3));
});
