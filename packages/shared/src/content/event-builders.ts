import type { EventCommand } from "../model/commands";
import type { EventPage, MapEvent } from "../model/map-events";

/**
 * The default interaction range. It's longer than a diagonal step, so that players can open a door from a diagonal
 * cell.
 */
const ARMS_LENGTH = 1.5;

type PageOptions = Partial<
  Pick<
    EventPage,
    "name" | "conditions" | "trigger" | "priority" | "collision" | "spriteAssetId" | "animationAction"
  >
>;

type EventOptions = Partial<
  Pick<
    MapEvent,
    | "facing"
    | "movement"
    | "interactionRange"
    | "spriteAssetId"
    | "shadowAssetId"
    | "animationSetId"
    | "animationAction"
    | "spriteScale"
    | "light"
  >
>;

/** Creates an event page that reacts to interaction and blocks movement, unless its settings say otherwise. */
export function eventPage(
  id: string,
  commands: EventCommand[],
  { spriteAssetId, animationAction, ...options }: PageOptions = {},
): EventPage {
  return {
    id,
    name: options.name ?? "Default",
    conditions: options.conditions ?? [],
    trigger: options.trigger ?? "interaction",
    priority: options.priority ?? "same",
    collision: options.collision ?? true,
    commands,
    ...(spriteAssetId && { spriteAssetId }),
    ...(animationAction && { animationAction }),
  };
}

export function mapEvent(
  id: string,
  name: string,
  x: number,
  y: number,
  pages: EventPage[],
  options: EventOptions = {},
): MapEvent {
  const { spriteAssetId, shadowAssetId, animationSetId, animationAction, spriteScale, light } = options;
  return {
    id,
    name,
    x,
    y,
    facing: options.facing ?? "down",
    movement: options.movement ?? "stationary",
    interactionRange: options.interactionRange ?? ARMS_LENGTH,
    pages,
    ...(spriteAssetId && { spriteAssetId }),
    ...(shadowAssetId && { shadowAssetId }),
    ...(animationSetId && { animationSetId }),
    ...(animationAction && { animationAction }),
    ...(spriteScale && { spriteScale }),
    ...(light && { light }),
  };
}

/** Creates an object that shows one line of text. */
export function themedProp(
  id: string,
  name: string,
  x: number,
  y: number,
  assetId: string,
  description: string,
  collision = true,
): MapEvent {
  const page = eventPage(`${id}-page`, [{ type: "showText", speaker: "", text: description }], { collision });
  return mapEvent(id, name, x, y, [page], { spriteAssetId: assetId, animationAction: "idle" });
}

/** Returns the same object with a different sprite. */
export const withSprite = (
  event: MapEvent,
  look: Pick<EventPage, "spriteAssetId" | "animationAction">,
): MapEvent => ({
  ...event,
  pages: event.pages.map((page) => ({ ...page, ...look })),
});

/** Creates an object that shows one line of text and has a light. */
export const litProp = (
  id: string,
  name: string,
  x: number,
  y: number,
  assetId: string,
  description: string,
  light: NonNullable<MapEvent["light"]>,
): MapEvent => ({ ...themedProp(id, name, x, y, assetId, description), light });
