import { visitCommands } from "@halvane/shared/events/visit-commands";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { EventPage, MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import { cellUnder } from "../../core/cell-under";
import type { EventObject, GameWorld, RuntimeEventVisual } from "../../core/game-world";
import { recordsOf } from "../../core/project-records";
import { authoredBodyBox } from "../../visual/figures/entity-sprite";

const FADE_MS = 200;
const OPACITY_SEEN_THROUGH = 0.3;

/** A thing that lets people through: on one of its pages they can walk there, or it leads them elsewhere. */
export function isDoor(bundle: ProjectBundle, event: MapEvent, assetId: string): boolean {
  return event.pages.some((page) => !page.collision || leadsElsewhere(page)) && showsThing(bundle, assetId);
}

function leadsElsewhere({ commands }: EventPage): boolean {
  let leads = false;
  visitCommands(commands, ({ type }) => {
    leads ||= type === "transferPlayer";
  });
  return leads;
}

/**
 * People's clips give them a body, those of things don't. Clips that an author cuts always do, but he has said what he
 * uses the sheet as.
 */
function showsThing(bundle: ProjectBundle, assetId: string): boolean {
  const isObject = recordsOf(bundle).assets.get(assetId)?.metadata.role === "object";
  return isObject || !authoredBodyBox(bundle, assetId);
}

/**
 * A closed door stops people only at its foot, so whoever comes from behind stands in its cell, where it would hide
 * him whole.
 */
export function fadeClosedDoors(world: GameWorld, map: GameMap, deltaMs: number): void {
  for (const door of world.eventVisuals) {
    if (door.seenThrough === undefined) continue;
    const change = (hidesSomebody(world, map, door) ? deltaMs : -deltaMs) / FADE_MS;
    door.seenThrough = Math.min(Math.max(door.seenThrough + change, 0), 1);
    const opacity = door.object.alpha * (1 - door.seenThrough * (1 - OPACITY_SEEN_THROUGH));
    // Four corners leave `alpha` to the events that change it.
    door.object.setAlpha(opacity, opacity, opacity, opacity);
  }
}

function hidesSomebody(world: GameWorld, map: GameMap, { event, pageIndex, object }: RuntimeEventVisual) {
  const page = event.pages[pageIndex];
  if (!page?.collision || page.priority === "below") return false;
  const cell = cellUnder(map, object);
  if (world.player && standsIn(map, cell, world.player)) return true;
  for (const follower of world.partyFollowers) if (standsIn(map, cell, follower.object)) return true;
  for (const foe of world.enemyVisuals) if (standsIn(map, cell, foe.object)) return true;
  for (const other of world.eventVisuals) {
    // What stands on the door's very spot was put there with it.
    if (other.assetId && other.object.y < object.y && standsIn(map, cell, other.object)) return true;
  }
  return false;
}

const standsIn = (map: GameMap, cell: number, object: EventObject) =>
  object.visible && cellUnder(map, object) === cell;
