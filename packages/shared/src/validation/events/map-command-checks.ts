import { mapIndex } from "../../maps/cells";
import type { CommandOfType } from "../../model/commands";
import type { MoveTarget } from "../../model/event-values";
import type { GameMap } from "../../model/maps";
import { error, warning } from "../issue";
import { paintedRegions } from "../maps/painted-regions";
import { tileIdsOf } from "../maps/tile-ids";
import type { CommandPlace, MaybeIssue } from "./command-place";
import { transferTargets } from "./read-commands";

export function checkTransfer(
  { mapId, x, y }: CommandOfType<"transferPlayer">,
  at: CommandPlace,
): MaybeIssue {
  const target = at.project.records.maps.get(mapId);
  if (!target) {
    return error(
      `event-transfer:${at.scope}:${mapId}`,
      at.location,
      `Transfer target map "${mapId}" does not exist.`,
      "Choose an existing destination map.",
    );
  }
  if (x >= target.width || y >= target.height) {
    return error(
      `event-transfer-bounds:${at.scope}:${mapId}`,
      at.location,
      `Transfer destination (${x}, ${y}) is outside "${target.name}" (${target.width}x${target.height}).`,
      "Move the destination inside the target map bounds.",
    );
  }
  if (!target.collision[mapIndex(target, x, y)]) return undefined;
  return warning(
    `event-transfer-wall:${at.scope}:${mapId}`,
    at.location,
    `Transfer destination (${x}, ${y}) on "${target.name}" is blocked, so the player arrives on the nearest open cell.`,
    "Choose an open cell.",
  );
}

/**
 * Reports a problem only if it exists on every map where the command can run: the event's own map, and those to which
 * the page transfers the player.
 */
function onAnyMap(check: (map: GameMap) => MaybeIssue, place: CommandPlace): MaybeIssue {
  const issue = check(place.map);
  return issue && transferTargets(place).every(check) ? issue : undefined;
}

export function cellOutsideMap({ x, y }: { x: number; y: number }, at: CommandPlace): MaybeIssue {
  return onAnyMap((map) => {
    if (x < map.width && y < map.height) return undefined;
    return error(
      `event-place-bounds:${at.scope}`,
      at.location,
      `Tile (${x}, ${y}) is outside "${map.name}" (${map.width}x${map.height}).`,
      "Choose a tile inside the map bounds.",
    );
  }, at);
}

/** Tiles can only be changed on the current map. */
export function checkTileChange(command: CommandOfType<"changeMapTile">, at: CommandPlace): MaybeIssue {
  return onAnyMap((map) => tileChangeFault(command, map, at), at);
}

function tileChangeFault(
  { layerId, x, y, tileId }: CommandOfType<"changeMapTile">,
  map: GameMap,
  { project, scope, location }: CommandPlace,
): MaybeIssue {
  if (!map.layers.some((layer) => layer.id === layerId)) {
    return error(
      `event-tile-layer:${scope}:${layerId}`,
      location,
      `Layer "${layerId}" is not on this map.`,
      "Choose a layer of the map the event lives on. Tiles can only be changed on the current map.",
    );
  }
  if (x >= map.width || y >= map.height) {
    return error(
      `event-tile-bounds:${scope}`,
      location,
      `Tile (${x}, ${y}) is outside "${map.name}" (${map.width}x${map.height}).`,
      "Move the target cell inside the map bounds.",
    );
  }
  const tileset = project.records.tilesets.get(map.tilesetId);
  if (tileId < 0 || (tileset && tileIdsOf(tileset.tiles, project.memory).has(tileId))) return undefined;
  return error(
    `event-tile-id:${scope}:${tileId}`,
    location,
    `Tile ${tileId} is not in tileset "${map.tilesetId}".`,
    "Choose a tile from the tileset this map uses, or -1 to clear the cell.",
  );
}

export function regionNotPainted(
  { regionId }: CommandOfType<"lockCameraToRegion">,
  at: CommandPlace,
): MaybeIssue {
  if (regionId === 0) return undefined;
  return onAnyMap(({ name, regions }) => {
    if (at.project.memory.getOrCompute(paintedRegions, regions).has(regionId)) return undefined;
    return warning(
      `event-camera-region:${at.scope}:${regionId}`,
      at.location,
      `No tile on "${name}" is painted with region ${regionId}, so the camera moves over the whole map.`,
      "Paint the region, or choose another one.",
    );
  }, at);
}

/**
 * Reports an event on another map. The game looks for events only on the current map, and a command does nothing if
 * its event isn't there.
 */
export function eventElsewhere(eventId: string, place: CommandPlace): MaybeIssue {
  const { project, scope, location } = place;
  return onAnyMap(({ events }) => {
    if (project.memory.getOrCompute(idsOf, events).has(eventId)) return undefined;
    const home = project.maps.find((map) => project.memory.getOrCompute(idsOf, map.events).has(eventId));
    const event = home?.events.find(({ id }) => id === eventId);
    return warning(
      `event-elsewhere:${scope}:${eventId}`,
      location,
      `"${event?.name}" is on another map, "${home?.name}". Commands only reach events on the current map.`,
      "Choose an event on this map.",
    );
  }, place);
}

function idsOf(events: GameMap["events"]): ReadonlySet<string> {
  return new Set(events.map(({ id }) => id));
}

export function unknownMoveTarget(target: MoveTarget, at: CommandPlace): MaybeIssue {
  if (target.kind !== "event") return undefined;
  if (at.project.records.events.has(target.eventId)) return eventElsewhere(target.eventId, at);
  return error(
    `event-move-target:${at.scope}:${target.eventId}`,
    at.location,
    `Event "${target.eventId}" does not exist.`,
    "Choose an existing event or target this one.",
  );
}

export function unknownEvent(eventId: string | undefined, at: CommandPlace): MaybeIssue {
  if (!eventId) return undefined;
  if (at.project.records.events.has(eventId)) return eventElsewhere(eventId, at);
  return error(
    `event-target:${at.scope}:${eventId}`,
    at.location,
    `Event "${eventId}" does not exist.`,
    "Choose an existing event or leave it as this one.",
  );
}

export function checkMoveRoute(command: CommandOfType<"setMoveRoute">, at: CommandPlace): MaybeIssue {
  if (command.repeat && command.waitForCompletion) {
    return warning(
      `event-move-route-wait:${at.scope}`,
      at.location,
      'A repeating move route never finishes, so "wait for completion" is ignored.',
      "Turn off repeat, or turn off waiting.",
    );
  }
  const { assets } = at.project.records;
  if (command.steps.every((step) => step.type !== "graphic" || assets.has(step.assetId))) return undefined;
  return error(
    `event-move-route-graphic:${at.scope}`,
    at.location,
    "A move route sets a graphic to an asset that does not exist.",
    "Choose an existing sprite asset.",
  );
}
