import type { EventCommand } from "../../../model/commands";
import type { EventPage, MapEvent } from "../../../model/map-events";
import { eventPage, mapEvent } from "../../event-builders";
import type { GenreDoorSpec, GenreFoeSpec, MapPlace } from "../world-specs";

/**
 * The default interaction range. It's a little more than one cell, so that players don't have to stand exactly in
 * front of an event.
 */
export const REACH = 1.25;
/** The smallest interaction range that a record allows. */
const NO_REACH = 0.25;
const VICTORY_VOLUME = 0.8;

/** A message from a character, with their portrait if they have one. */
export const speechOf = (
  speaker: string,
  { text, portraitAssetId }: Pick<GenreFoeSpec, "text" | "portraitAssetId">,
): EventCommand[] =>
  text ? [{ type: "showText", speaker, text, ...(portraitAssetId && { portraitAssetId }) }] : [];

export const doorPages = (
  eventId: string,
  spriteAssetId: string | undefined,
  action: string,
  { mapId, x, y }: MapPlace,
  collision: boolean,
): EventPage[] => [
  {
    id: `${eventId}-page`,
    name: "Enter",
    conditions: [],
    ...(spriteAssetId && { spriteAssetId }),
    animationAction: action,
    trigger: "interaction",
    priority: "same",
    collision,
    commands: [{ type: "transferPlayer", mapId, x, y }],
  },
];

/** A door to another map. */
export const doorEvent = (door: GenreDoorSpec, eventId: string, x: number, y: number): MapEvent => ({
  id: eventId,
  name: door.name,
  x,
  y,
  spriteAssetId: door.spriteAssetId,
  facing: "down",
  movement: "stationary",
  interactionRange: door.reach ?? REACH,
  pages: doorPages(eventId, door.spriteAssetId, door.action ?? "closed", door.to, door.collision ?? true),
});

/** An enemy that stays on the map until it's defeated. */
export function foeEvent(foe: GenreFoeSpec, eventId: string, x: number, y: number): MapEvent {
  const { name, spriteAssetId, enemyIds, victoryAudioAssetId: fanfare } = foe;
  return {
    id: eventId,
    name,
    x,
    y,
    facing: "down",
    movement: "stationary",
    interactionRange: REACH,
    pages: [
      {
        id: `${eventId}-waiting`,
        name: "Waiting",
        conditions: [],
        spriteAssetId,
        animationAction: foe.action ?? "idle",
        trigger: "interaction",
        priority: "same",
        collision: true,
        commands: [
          ...speechOf(name, foe),
          { type: "startBattle", enemyIds: [...enemyIds], battleMode: "on-map" },
          ...(fanfare
            ? [
                {
                  type: "playMe" as const,
                  assetId: fanfare,
                  volume: VICTORY_VOLUME,
                  waitForCompletion: false,
                },
              ]
            : []),
          { type: "setSelfSwitch", key: "A", value: true },
          { type: "eraseEvent" },
        ],
      },
      {
        id: `${eventId}-defeated`,
        name: "Defeated",
        conditions: [{ type: "self-switch", key: "A", value: true }],
        trigger: "interaction",
        priority: "same",
        collision: false,
        commands: [],
      },
    ],
  };
}

/** An event that starts the map's ambient sound when the player arrives. */
export function ambienceEvent(mapId: string, assetId: string, volume: number): MapEvent {
  const id = `${mapId}-ambience`;
  const page = eventPage(
    `${id}-page`,
    [{ type: "playBgs", assetId, volume, pitch: 1, pan: 0, fadeInMs: 1200 }],
    { name: "On arrival", trigger: "map-enter", priority: "below", collision: false },
  );
  return mapEvent(id, "Ambience", 0, 0, [page], { interactionRange: NO_REACH });
}
