import { type Cell, isSameCell } from "@halvane/shared/maps/cells";
import type { Point } from "@halvane/shared/model/identifiers";
import type { GameMap } from "@halvane/shared/model/maps";
import { cellOf } from "../../../core/cell-under";
import {
  type EventObject,
  entryBody,
  type GameWorld,
  type RuntimeEventVisual,
} from "../../../core/game-world";
import { type Box, occupiedGround } from "../../movement/action-motion";

export type EventWorld = Pick<GameWorld, "eventVisuals" | "moveRoutes" | "animations" | "commonEvents">;

export const SIDES: readonly Readonly<Point>[] = [
  { x: 0, y: -1 },
  { x: 1, y: 0 },
  { x: 0, y: 1 },
  { x: -1, y: 0 },
];

export function countSteps(from: Readonly<Cell>, to: Readonly<Cell>): number {
  return Math.abs(from.x - to.x) + Math.abs(from.y - to.y);
}

/** Whether the event has no picture: it is drawn on the map itself or invisible, so its cell counts as its body. */
export function isOnlyCell({ event, assetId }: RuntimeEventVisual): boolean {
  return assetId === undefined && event.movement === "stationary";
}

export function cellOfEvent(map: GameMap, { object }: RuntimeEventVisual): Cell {
  return cellOf(map, object);
}

/** Whether the event walks, by itself or on a move route. Turning on the spot doesn't count. */
export function walksAbout({ moveRoutes }: EventWorld, { event }: RuntimeEventVisual): boolean {
  const steps = moveRoutes.get(event.id)?.route.steps ?? [];
  return event.movement !== "stationary" || steps.some(({ type }) => type === "move" || type === "jump");
}

/** Whether a solid event that doesn't walk is on the cell, apart from `besides`. */
export function isTaken(
  map: GameMap,
  world: EventWorld,
  cell: Readonly<Cell>,
  besides?: RuntimeEventVisual,
): boolean {
  return world.eventVisuals.some(
    (visual) => visual !== besides && standsFirm(world, visual) && isSameCell(cellOfEvent(map, visual), cell),
  );
}

/** Returns the bodies of solid events, except `besides` and events that let the player pass. */
export function groundOfEvents({ eventVisuals }: EventWorld, besides?: EventObject): Box[] {
  return eventVisuals.flatMap(({ object }) =>
    object !== besides && object.active && !entryBody(object)?.checkCollision.none
      ? (occupiedGround(object) ?? [])
      : [],
  );
}

export function standsFirm(world: EventWorld, visual: RuntimeEventVisual): boolean {
  return entryBody(visual.object)?.enable === true && !walksAbout(world, visual);
}
