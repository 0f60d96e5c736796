import { someCommand } from "@halvane/shared/events/visit-commands";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import { cellUnder } from "../../core/cell-under";
import type { EventObject, GameWorld, RuntimeEventVisual } from "../../core/game-world";
import { recordsOf } from "../../core/project-records";
import { commandsOf, hasName, showsObject } from "../../systems/events/showing/event-appearance";
import type { GameScene } from "../game-scene";
import { currentMap } from "../places";

const FADE_MS = 200;
const OPACITY_SEEN_THROUGH = 0.3;

/**
 * Whether the event is a door: it has a door's picture, leads to another place, or blocks the way on one page and
 * opens it on another.
 */
export function isDoor(bundle: ProjectBundle, { pages }: MapEvent, assetId: string): boolean {
  if (canTurn(bundle, assetId)) return false;
  if (showsObject(assetId) && recordsOf(bundle).assets.get(assetId)?.tags.includes("door")) return true;
  const leads = someCommand(commandsOf(pages), ({ type }) => type === "transferPlayer");
  // Imported pictures have the role of characters by default, even pictures of doors. Unlike a person, a door has no
  // name.
  if (isUsedAsCharacter(bundle, assetId)) return leads && !hasName(pages);
  return leads || (pages.some(({ collision }) => collision) && pages.some(({ collision }) => !collision));
}

function isUsedAsCharacter(bundle: ProjectBundle, assetId: string): boolean {
  return recordsOf(bundle).assets.get(assetId)?.metadata.role === "sprite-sheet" && !showsObject(assetId);
}

/** Whether the picture has animations for several directions. People and creatures do, objects don't. */
function canTurn({ animations }: ProjectBundle, assetId: string): boolean {
  const own = animations.filter((clip) => clip.assetId === assetId || clip.ownerId === assetId);
  return new Set(own.map(({ direction }) => direction)).size > 1;
}

/**
 * Fades doors that cover a character. Only a door's foot blocks the way, so a character who comes from behind can
 * stand in its cell, completely hidden by its picture.
 */
export function fadeDoors(scene: GameScene, deltaMs: number): void {
  const { world, eventSystem } = scene;
  const map = currentMap(scene);
  for (const door of world.eventVisuals) {
    if (door.seenThrough === undefined) continue;
    // An event that speaks may be a person after all, so it stays opaque.
    const speaks = !showsObject(door.assetId ?? "") && eventSystem.runs.holdsPlay(door.event.id);
    const change = (!speaks && coversCharacter(world, map, door) ? deltaMs : -deltaMs) / FADE_MS;
    door.seenThrough = Math.min(Math.max(door.seenThrough + change, 0), 1);
    const opacity = door.object.alpha * (1 - door.seenThrough * (1 - OPACITY_SEEN_THROUGH));
    // Sets the opacity of the picture's corners, because events set `alpha` itself.
    door.object.setAlpha(opacity, opacity, opacity, opacity);
  }
}

function coversCharacter(world: GameWorld, map: GameMap, { event, pageIndex, object }: RuntimeEventVisual) {
  if (event.pages[pageIndex]?.priority === "below") return false;
  const cell = cellUnder(map, object);
  if (world.player && standsIn(map, cell, world.player)) return true;
  for (const follower of world.partyFollowers) if (standsIn(map, cell, follower.object)) return true;
  for (const foe of world.enemyVisuals) if (standsIn(map, cell, foe.object)) return true;
  for (const other of world.eventVisuals) {
    // An object at exactly the door's position belongs to the door.
    if (other.assetId && other.object.y < object.y && standsIn(map, cell, other.object)) return true;
  }
  return false;
}

const standsIn = (map: GameMap, cell: number, object: EventObject) =>
  object.visible && cellUnder(map, object) === cell;
