/*
 * Checks that a map's collision survives changes of its tileset's collision settings. One test
 * mixes such changes with painting at random and compares the collision with the tiles after each
 * round. Another follows two doorways on a small map, with plain and with packed cells. The last
 * changes the settings of tiles on shipped maps, saves and loads the maps, and then restores the
 * settings. The random numbers have fixed seeds, so a failure can be repeated.
 */
import { expect, it } from "vitest";
import { createProjectBundle } from "../content/new-project/new-project";
import { PACKS } from "../content/packs/registry";
import { createSampleProjectBundle } from "../content/sample-game/sample-game";
import { seededRandom } from "../fixtures/seeded-random";
import { createSmallProject } from "../fixtures/small-project";
import { type GameMap, MapSchema } from "../model/maps";
import { DEFAULT_PROJECT_OPTIONS } from "../model/project-options";
import type { CollisionKind, Tileset } from "../model/tilesets";
import { setMapCollisions, setMapTiles } from "./cell-edits";
import { updateCollisionForTiles } from "./collision-for-tiles";
import { updateCollisionForTileset } from "./collision-for-tileset";
import { createMap } from "./create-map";
import { plainTile } from "./plain-tiles";
import { isClosed, solidLayers } from "./tile-solidity";

const KINDS: CollisionKind[] = ["passable", "blocked", "bridge", "slow", "water"];
const TILES = 8;

it("tiles block their cell, whether they became solid before or after they were painted", () => {
  const below = seededRandom(5);
  let tileset: Tileset = {
    ...createSmallProject().tilesets[0]!,
    tiles: Array.from({ length: TILES }, (_, id) => plainTile(id)),
  };
  let map: GameMap = createMap("Island", 8, 8, tileset.id);
  for (let round = 0; round < 500; round += 1) {
    // Each branch passes the state before and after its change. The tileset is replaced after the
    // map is updated, so that the next round starts from settings that the map already follows.
    if (below(3) === 0) {
      const changed = below(TILES);
      const collisionKind = KINDS[below(KINDS.length)]!;
      const tiles = tileset.tiles.map((tile) => (tile.id === changed ? { ...tile, collisionKind } : tile));
      const after = { ...tileset, tiles };
      map = updateCollisionForTileset(map, tileset, after);
      tileset = after;
    } else {
      const layer = map.layers[below(map.layers.length)]!;
      const edit = { x: below(8), y: below(8), tileId: below(TILES) };
      map = updateCollisionForTiles(map, setMapTiles(map, layer.id, [edit]), tileset);
    }
    const layers = solidLayers(map, tileset);
    // No cell is marked by hand in this test, so the collision must equal what the tiles alone
    // demand, in whatever order painting and settings changed.
    expect(map.collision, `round ${round}`).toEqual(map.collision.map((_, cell) => isClosed(layers, cell)));
  }
  // Makes sure that the final map has both open and blocked cells. If all were alike, the
  // comparisons would prove little.
  expect(new Set(map.collision).size).toBe(2);
});

it("keeps a doorway open when its walls are solid again, unless another wall was painted there in the meantime", () => {
  const kindOf = (collisionKind: CollisionKind, assetId: string): Tileset => ({
    ...createSmallProject().tilesets[0]!,
    assetId,
    tiles: [0, 1].map((id) => ({ ...plainTile(id), collisionKind })),
  });
  const [walls, floors] = [kindOf("blocked", "asset-walls"), kindOf("passable", "asset-floors")];
  const map = createMap("Island", 8, 8, walls.id);
  // Opens cells 3 and 5 in the top row by hand, as doorways, and blocks the rest.
  map.collision = map.collision.map((_, cell) => cell !== 3 && cell !== 5);
  const floored = updateCollisionForTileset(map, walls, floors);
  expect(floored.collision).not.toContain(true);
  // A hidden mark remembers the tile it was recorded for. Painting cell 5 removes that tile, so
  // its mark no longer applies and the cell closes with the walls. Cell 3 keeps its tile and opens
  // again.
  const painted = setMapTiles(floored, map.layers[0]!.id, [{ x: 5, y: 0, tileId: 1 }]);
  expect(updateCollisionForTileset(painted, floors, walls).collision).toEqual(
    map.collision.map((_, cell) => cell !== 3),
  );

  // The host packs the cells of large maps.
  const packed = { ...map, collision: Uint8Array.from(map.collision, Number) as unknown as boolean[] };
  const packedFloors = updateCollisionForTileset(packed, walls, floors);
  expect(packedFloors.collision).not.toContain(1);
  // Nothing was painted in between, so both doorways return. Packed cells hold 0 and 1, which is
  // why the check above looks for 1 instead of true.
  expect(updateCollisionForTileset(packedFloors, floors, walls).collision).toEqual(packed.collision);
});

it("restores every shipped map after its tiles had other collision settings, even if the map was saved in between", () => {
  const below = seededRandom(11);
  const options = { ...DEFAULT_PROJECT_OPTIONS, developer: "Test", template: "blank" as const };
  const worlds = PACKS.map(({ id }) => createProjectBundle({ ...options, genrePackId: id }));
  for (const { maps, tilesets } of [createSampleProjectBundle(), ...worlds]) {
    for (const shipped of maps) {
      // These random marks play the part of collision set by hand. Some agree with the tiles and
      // some don't, and both kinds must survive.
      const marks = Array.from({ length: 40 }, () => ({
        x: below(shipped.width),
        y: below(shipped.height),
        blocked: below(2) === 0,
      }));
      const start = setMapCollisions(shipped, marks);
      const first = tilesets.find(({ id }) => id === start.tilesetId)!;
      // Lists each tile in use once, without the -1 of empty cells. Changing a tile that isn't on
      // the map would test nothing.
      const painted = [...new Set(start.layers.flatMap(({ data }) => data))].filter((id) => id >= 0);
      let [map, tileset] = [start, first];
      // Gives a tile another collision kind, or its shipped one if none is passed. The map and the
      // tileset are replaced together, since the next step needs the settings that the map last
      // followed.
      const setKind = (changed: number, kind?: CollisionKind) => {
        const kindOf = (id: number) => kind ?? first.tiles.find((tile) => tile.id === id)!.collisionKind;
        const tiles = tileset.tiles.map((tile) =>
          tile.id === changed ? { ...tile, collisionKind: kindOf(changed) } : tile,
        );
        const after = { ...tileset, tiles };
        [map, tileset] = [updateCollisionForTileset(map, tileset, after), after];
      };
      const chosen = Array.from({ length: 3 }, () => painted[below(painted.length)]!);
      // Going through the chosen tiles twice changes settings that were already changed, so hidden
      // marks must last through several updates.
      for (const tileId of [...chosen, ...chosen]) setKind(tileId, KINDS[below(KINDS.length)]!);
      // Marks that agree with the tiles for now exist just in hiddenMarks. This round trip fails
      // the test if saving or parsing loses them.
      map = MapSchema.parse(JSON.parse(JSON.stringify(map)));
      for (const tileId of chosen) setKind(tileId);
      // Finds the first cell that differs from the start, so that a failure shows one index
      // instead of two long lists. The result is -1 if all cells match.
      const other = start.collision.findIndex((mark, cell) => mark !== map.collision[cell]);
      expect(other, `a cell of ${start.name}`).toBe(-1);
    }
  }
});
