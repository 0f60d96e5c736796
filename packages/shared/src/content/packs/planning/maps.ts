/*
 * Builds a map in layers: an empty map, the drawing placed as one big stamp, then the rooms on
 * top. Each step takes the map from the step before and returns a new one with its own list of
 * problems. Doors of rooms are connected last, because that needs the ids their events got when
 * they were placed. Ambience, drawn doors and enemies depend on the spec alone and are appended at
 * the end.
 */
import { mapIndex } from "../../../maps/cells";
import { createMap } from "../../../maps/create-map";
import { addMapLayer } from "../../../maps/layers";
import { placeMapStamp } from "../../../maps/stamp-placement";
import type { MapEvent } from "../../../model/map-events";
import type { MapStamp } from "../../../model/map-stamps";
import type { GameMap } from "../../../model/maps";
import type { GenreDoorSpec, GenreFoeSpec, GenreMapSpec, GenreRoomPlacement } from "../world-specs";
import { ambienceEvent, doorEvent, doorPages, foeEvent } from "./map-events";
import { drawingWidth, planGenreStamp, tilesetProblems } from "./stamps";
import type { GenreTilesetPlan } from "./tilesets";

/**
 * The smallest width and height. Smaller drawings are reported, and their map is padded to this
 * size.
 */
const LEAST_SIDE = 4;
const AMBIENCE_VOLUME = 0.35;

export interface GenreMapPlan {
  spec: GenreMapSpec;
  map: GameMap;
  /** Errors in the drawing. */
  problems: string[];
}

/** Builds a map from its drawing and rooms. Skips faulty parts and reports them as problems. */
export function planGenreMap(
  spec: GenreMapSpec,
  plan: GenreTilesetPlan,
  stamps: ReadonlyMap<string, MapStamp>,
): GenreMapPlan {
  // The size as drawn, without padding, so that the message below can name it.
  const width = drawingWidth(spec.layout);
  const height = spec.layout.length;
  const terrain = placeTerrain(emptyMap(spec, plan, width, height), spec, plan);
  const rooms = placeRooms(terrain.map, spec, stamps);
  const drawn = drawnEvents(spec);
  const exits = roomExits(rooms.map, rooms.placed);
  // `exits.events` already holds the events of the terrain and rooms, with connected doors
  // replaced, so it takes the place of the map's own list.
  return {
    spec,
    map: { ...rooms.map, events: [...exits.events, ...drawn.events] },
    problems: [
      ...tilesetProblems(spec, plan),
      ...(width < LEAST_SIDE || height < LEAST_SIDE
        ? [`The drawing is ${width}x${height}; a map is at least ${LEAST_SIDE}x${LEAST_SIDE}.`]
        : []),
      ...terrain.problems,
      ...rooms.problems,
      ...drawn.problems,
      ...exits.problems,
    ],
  };
}

function emptyMap(
  spec: GenreMapSpec,
  { tileSize }: GenreTilesetPlan,
  width: number,
  height: number,
): GameMap {
  const size = { width: tileSize, height: tileSize };
  // A 3x2 drawing gets a 4x4 map.
  const sides = [Math.max(LEAST_SIDE, width), Math.max(LEAST_SIDE, height)] as const;
  const map = createMap(spec.name, ...sides, spec.tilesetId, spec.id, size);
  // The encounters are cloned so that changes to the map can't reach the spec.
  return addMapLayer(
    {
      ...map,
      template: spec.template,
      folder: spec.folder ?? "",
      backgroundColor: spec.backgroundColor ?? map.backgroundColor,
      encounterSteps: spec.encounterSteps ?? 0,
      encounters: structuredClone(spec.encounters ?? []),
      ...(spec.music && { musicAssetId: spec.music }),
      ...(spec.battleMusic && { battleMusicAssetId: spec.battleMusic }),
      ...(spec.battleBackground && { battleBackgroundAssetId: spec.battleBackground }),
      tags: ["genre-pack", ...(spec.tags ?? [])],
    },
    { id: "layer-foreground", name: "Foreground", role: "foreground" },
  );
}

/** Plans the drawing like a room of the map's size. */
function placeTerrain(map: GameMap, spec: GenreMapSpec, plan: GenreTilesetPlan) {
  const { id, name, tilesetId, layout, legend } = spec;
  const terrain = planGenreStamp({ id, name, category: "Map", tilesetId, layout, legend }, plan);
  // Refused if the spec names a tileset other than the plan's. The map then stays without terrain,
  // and planning goes on.
  const placement = placeMapStamp(map, terrain.stamp, 0, 0);
  return {
    map: placement.map,
    problems: [
      ...terrain.problems,
      ...(placement.refused ? ["The terrain could not be drawn onto its own map."] : []),
      ...(placement.clipped ? ["Part of the terrain fell outside the map."] : []),
    ],
  };
}

interface PlacedRoom {
  room: GenreRoomPlacement;
  /** Maps ids of the room's events to those on the map. Events outside the map are left out. */
  eventIds: ReadonlyMap<string, string>;
}

function placeRooms(
  bare: GameMap,
  { rooms = [], tilesetId }: GenreMapSpec,
  stamps: ReadonlyMap<string, MapStamp>,
) {
  // Replaced after each successful placement, so later rooms are drawn over earlier ones.
  let map = bare;
  const problems: string[] = [];
  const placed = rooms.map((room, index): PlacedRoom => {
    const { stampId, x, y } = room;
    // Returned for a room that can't be placed. With no event ids, `roomExits` reports each door
    // that the room was meant to connect.
    const nowhere = { room, eventIds: new Map<string, string>() };
    const stamp = stamps.get(stampId);
    if (!stamp) {
      problems.push(`Room ${index + 1} places "${stampId}", which this pack does not ship.`);
      return nowhere;
    }
    const placement = placeMapStamp(map, stamp, x, y);
    if (placement.refused) {
      problems.push(`Room "${stampId}" is built from tileset "${stamp.tilesetId}", not "${tilesetId}".`);
      return nowhere;
    }
    if (placement.clipped) problems.push(`Room "${stampId}" at ${x},${y} runs off the map.`);
    // Must keep the same events in the same order as the placement did, because the next lines
    // pair old and new ids by position. In a map of 8 rows, an event at y = 3 of a room placed at
    // y = 6 would be on row 9 and is left out.
    const onMap = stamp.events.filter((event) => mapIndex(map, x + event.x, y + event.y) >= 0);
    map = placement.map;
    // In a second copy of a room, `stamp-hut-room-door` can map to `stamp-hut-room-door-2`.
    return { room, eventIds: new Map(onMap.map(({ id }, place) => [id, placement.eventIds[place]!])) };
  });
  return { map, placed, problems };
}

/** Events that don't belong to a room: ambient sound, doors and enemies. */
function drawnEvents({
  id: mapId,
  layout,
  legend,
  ambience,
  ambienceVolume = AMBIENCE_VOLUME,
}: GenreMapSpec) {
  const events: MapEvent[] = ambience ? [ambienceEvent(mapId, ambience, ambienceVolume)] : [];
  const problems: string[] = [];
  // Ids of the legend become event ids directly, so each can be used once per map. The first
  // occurrence wins, reading row by row from the top left.
  const taken = new Set<string>();
  for (const [y, row] of layout.entries()) {
    for (const [x, character] of row.split("").entries()) {
      const entry = Object.hasOwn(legend, character) ? legend[character] : undefined;
      // One character can stand for a door and an enemy at once; both then get the same cell.
      for (const thing of [entry?.door, entry?.foe]) {
        if (!thing) continue;
        if (taken.has(thing.id)) {
          problems.push(`"${thing.id}" is drawn more than once.`);
          continue;
        }
        taken.add(thing.id);
        events.push(isDoor(thing) ? doorEvent(thing, thing.id, x, y) : foeEvent(thing, thing.id, x, y));
      }
    }
  }
  return { events, problems };
}

/**
 * Tells the two apart by `to`, the destination, so a foe spec must not get a field of that name.
 */
const isDoor = (thing: GenreDoorSpec | GenreFoeSpec): thing is GenreDoorSpec => "to" in thing;

/** Connects the chosen doors of rooms to other maps. */
function roomExits(map: GameMap, placed: readonly PlacedRoom[]) {
  const problems: string[] = [];
  // Replacement events by their id on the map.
  const exits = new Map<string, MapEvent>();
  for (const { room, eventIds } of placed) {
    for (const [roomEventId, { name, to }] of Object.entries(room.doors ?? {})) {
      // Undefined if the room wasn't placed or its event fell outside the map. No event matches
      // then, and the door is reported.
      const eventId = eventIds.get(roomEventId);
      const event = map.events.find(({ id }) => id === eventId);
      if (!event) {
        problems.push(`Room "${room.stampId}" has no event "${roomEventId}" to lead to "${to.mapId}".`);
        continue;
      }
      // Only the look of the first page survives. All pages give way to a single one that moves
      // the player, so the room event's earlier conditions and commands are gone.
      const [first] = event.pages;
      const sprite = first?.spriteAssetId ?? event.spriteAssetId;
      const pages = doorPages(event.id, sprite, first?.animationAction ?? "closed", to, true);
      exits.set(event.id, { ...event, name: name ?? event.name, pages });
    }
  }
  // Replaces events in place, so their order stays as it was.
  return { events: map.events.map((event) => exits.get(event.id) ?? event), problems };
}
