/*
 * Plans what a pack's world is made of: first its tilesets, then its rooms, then the maps that
 * place those rooms. packTilesetPlans must run first, since planPackWorld looks up each spec's
 * tileset in its result. Packs with an environment get extra passes that trim rooms, compose
 * scenery and retile terrain, while plans without scenery skip them.
 */
import { mapIndex } from "../../../maps/cells";
import { retileContourTerrain } from "../../../maps/terrain/contour-retiling";
import type { MapStamp } from "../../../model/map-stamps";
import type { GameMap } from "../../../model/maps";
import type { SlicedWork } from "../../../model/sliced-work";
import { PACK_ENVIRONMENTS, sceneryOn } from "../environments";
import type { GenrePack } from "../pack-record";
import { blockDeadEnds } from "./dead-ends";
import { type GenreEnvironmentPlan, planGenreEnvironment } from "./environment/plan-environment";
import { type GenreMapPlan, planGenreMap } from "./maps";
import { removeOuterFloor } from "./outer-floor";
import { composeGenreEnvironment } from "./scenery/compose-environment";
import { type GenreStampPlan, planGenreStamp } from "./stamps";
import { type GenreTilesetPlan, planGenreTileset } from "./tilesets";
import { trimRoom } from "./trim-room";

type TilesetPlan = GenreTilesetPlan | GenreEnvironmentPlan;
/** Tileset plans by tileset id, in the pack's order. */
export type TilesetPlans = ReadonlyMap<string, TilesetPlan>;

/** The rooms and maps of a pack, with the problems found in their drawings. */
interface PackWorld {
  rooms: GenreStampPlan[];
  /** The pack's own stamps, then the rooms, then the scenery of all tilesets. */
  stamps: MapStamp[];
  maps: GenreMapPlan[];
}

/**
 * The environment is matched by pack id and applies to all of the pack's tilesets. Without a
 * match, each gets the plain plan.
 */
export function packTilesetPlans(pack: GenrePack): TilesetPlans {
  const environment = PACK_ENVIRONMENTS.find(({ id }) => id === pack.id);
  return new Map(
    pack.tilesetSpecs.map((spec) => [
      spec.id,
      environment ? planGenreEnvironment(spec, sceneryOn(spec.id, environment)) : planGenreTileset(spec),
    ]),
  );
}

/** Plans all rooms and maps in slices. Skips specs whose tileset isn't in the pack. */
export function* planPackWorld(pack: GenrePack, tilesetPlans: TilesetPlans): SlicedWork<PackWorld> {
  const rooms: GenreStampPlan[] = [];
  for (const spec of pack.stampSpecs) {
    const plan = tilesetPlans.get(spec.tilesetId);
    if (plan) {
      const room = planGenreStamp(spec, plan);
      rooms.push(isEnvironment(plan) ? finishRoom(room, plan) : room);
    }
    // Yields for skipped specs too, so the number of slices depends only on the number of specs.
    yield;
  }
  // The pack's own stamps are cloned, so later changes to the result can't reach the pack record.
  const stamps = [
    ...structuredClone(pack.mapStamps),
    ...rooms.map(({ stamp }) => stamp),
    ...[...tilesetPlans.values()].flatMap((plan) => (isEnvironment(plan) ? plan.offeredStamps : [])),
  ];
  // Built once all rooms are finished, because maps find their rooms here by id. If two stamps
  // share an id, the later one in the list wins.
  const stampsById = new Map(stamps.map((stamp) => [stamp.id, stamp]));
  const maps: GenreMapPlan[] = [];
  for (const spec of pack.mapSpecs) {
    const plan = tilesetPlans.get(spec.tilesetId);
    if (plan) {
      const planned = planGenreMap(spec, plan, stampsById);
      maps.push({ ...planned, map: finishMap(planned.map, plan, pack.id) });
    }
    yield;
  }
  return { rooms, stamps, maps };
}

/**
 * The trim goes on first, so removeOuterFloor works on the room with its trim cells included.
 * Problems reported by trimRoom stay in the returned plan.
 */
function finishRoom(planned: GenreStampPlan, plan: GenreEnvironmentPlan): GenreStampPlan {
  const trimmed = trimRoom(planned, plan);
  return { ...trimmed, stamp: removeOuterFloor(trimmed.stamp, plan.tileset.tiles) };
}

/**
 * The sceneryStamps field alone tells the two plan types apart, so GenreTilesetPlan must not gain
 * a field of that name.
 */
const isEnvironment = (plan: TilesetPlan): plan is GenreEnvironmentPlan => "sceneryStamps" in plan;

function finishMap(map: GameMap, plan: TilesetPlan, packId: string): GameMap {
  if (!isEnvironment(plan)) return map;
  const drawn = composeGenreEnvironment(map, plan, packId);
  // Reads the collision of the composed map, so blockDeadEnds takes account of what the scenery
  // did to it.
  const isBlocked = (x: number, y: number) => drawn.collision[mapIndex(drawn, x, y)] === true;
  const composed = { ...drawn, events: blockDeadEnds(drawn.events, isBlocked) };
  // Each layer is retiled on the result of the one before. Starting again from composed would keep
  // only the last layer's changes.
  return composed.layers.reduce(
    (current, { id }) => retileContourTerrain(current, id, plan.tileset),
    composed,
  );
}
