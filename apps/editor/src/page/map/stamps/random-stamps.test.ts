import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { seededRandom } from "@halvane/shared/fixtures/seeded-random";
import { mapIndex } from "@halvane/shared/maps/cells";
import { createMap } from "@halvane/shared/maps/create-map";
import { layersFromBelow } from "@halvane/shared/maps/layers";
import { clampRegion } from "@halvane/shared/maps/regions";
import { markOf } from "@halvane/shared/maps/tile-marks";
import type { GameMap } from "@halvane/shared/model/maps";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";
import { expect, it } from "vitest";
import { deleteArea } from "./delete-area";
import { placeStampOnMap } from "./place-stamp-on-map";
import { isRoom, isSameArea, type PlacedStamp, tilesArea } from "./placed-stamps";

const SIDE = 18;
const PLACED_STAMPS = 40;

const options = { ...DEFAULT_PROJECT_OPTIONS, developer: "Test" };
const projects = [
  createProjectBundle(options),
  ...PACKS.map(({ id }) => createProjectBundle({ ...options, template: "blank", genrePackId: id })),
];
const sets = projects.flatMap(({ tilesets, mapStamps }) =>
  tilesets
    .map((tileset) => ({ tileset, stamps: mapStamps.filter(({ tilesetId }) => tilesetId === tileset.id) }))
    .filter(({ stamps }) => stamps.length > 0),
);

/** The tiles of a cell in drawing order. */
const stackAt = (map: GameMap, index: number): number[] =>
  layersFromBelow(map).flatMap(({ data }) => (data[index]! >= 0 ? data[index]! : []));

/** The stamp's tiles on the map, by the index of their cell. */
const tilesOf = (map: GameMap, { stamp, corner }: Pick<PlacedStamp, "stamp" | "corner">) =>
  new Map(
    stamp.cells.flatMap(({ x, y, ...tile }) => {
      const index = mapIndex(map, corner.x + x, corner.y + y);
      const blocks = stamp.collisionCells.some((cell) => cell.x === x && cell.y === y);
      return index < 0 ? [] : [[index, { ...tile, blocks }] as const];
    }),
  );

it.each(sets.map(({ tileset, stamps }) => [tileset.name, tileset, stamps] as const))(
  "%s: stamps placed at random look like their previews, and each can be deleted",
  (_, tileset, stamps) => {
    const random = seededRandom(stamps.length + tileset.tiles.length);
    const things = stamps.filter((stamp) => !isRoom(stamp));
    const [room] = stamps.filter(isRoom);
    const empty = createMap("Test", SIDE, SIDE, tileset.id);
    const bare = room ? placeStampOnMap(empty, room, { x: 2, y: 4 }, stamps, tileset).map : empty;
    const placed: {
      area: ReturnType<typeof clampRegion>;
      tiles: ReturnType<typeof tilesOf>;
      name: string;
    }[] = [];
    let map = bare;

    while (placed.length < PLACED_STAMPS) {
      const stamp = things[random(things.length)]!;
      const corner = { x: random(SIDE + 1) - 1, y: random(SIDE + 1) - 1 };
      const area = clampRegion(map, tilesArea({ stamp, corner }));
      // Of two stamps that fill the same area, only the upper one could be deleted.
      if (!area || placed.some((other) => isSameArea(other.area, area))) continue;
      const tiles = tilesOf(map, { stamp, corner });
      const before = map;
      map = placeStampOnMap(map, stamp, corner, stamps, tileset).map;

      const isInFront = new Map<string, Set<boolean>>();
      let [isVisible, isFootHidden] = [false, false];
      for (const [index, { tileId, layer }] of tiles) {
        const stack = stackAt(map, index);
        const depth = stack.indexOf(tileId);
        expect(stack.toSpliced(depth, 1), `tiles below ${stamp.name}`).toEqual(stackAt(before, index));
        if (depth === stack.length - 1) isVisible = true;
        else if (layer !== "foreground") isFootHidden = true;
        for (const [number, other] of placed.entries()) {
          const otherDepth = stack.indexOf(other.tiles.get(index)?.tileId ?? -1);
          const key = `${other.name} ${number}`;
          if (otherDepth >= 0) isInFront.set(key, (isInFront.get(key) ?? new Set()).add(depth > otherDepth));
        }
      }
      const partly = [...isInFront].filter(([, sides]) => sides.size > 1).map(([name]) => name);
      expect(partly, `only partly covered by ${stamp.name}`).toEqual([]);
      expect(isVisible, `${stamp.name} is visible`).toBe(true);
      if (![...isInFront.values()].every((sides) => sides.has(true))) expect(isFootHidden).toBe(true);
      placed.push({ area, tiles, name: stamp.name });
    }

    const isBridge = (tileId: number) => markOf(tileset.tiles.find(({ id }) => id === tileId)!) === "opens";
    const collisionWith = (others: typeof placed) =>
      bare.collision.map((wasBlocked, index) => {
        const tiles = others.flatMap((other) => other.tiles.get(index) ?? []);
        if (tiles.some(({ blocks }) => blocks)) return true;
        return wasBlocked && !tiles.some(({ tileId }) => isBridge(tileId));
      });
    expect(map.collision).toEqual(collisionWith(placed));
    for (const deleted of placed) {
      const left = deleteArea(map, deleted.area!, stamps, tileset);
      const others = map.collision.map((_, index) =>
        stackAt(map, index).filter((tileId) => tileId !== deleted.tiles.get(index)?.tileId),
      );
      expect(
        left.collision.map((_, index) => stackAt(left, index)),
        `${deleted.name} deleted`,
      ).toEqual(others);
      expect(left.collision, `collision without ${deleted.name}`).toEqual(
        collisionWith(placed.filter((other) => other !== deleted)),
      );
    }
  },
);
