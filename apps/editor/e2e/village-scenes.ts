/*
 * Builds a whole project in memory: it takes a newly made bundle, replaces the events of its start
 * map and adds a second map behind a door. Small factories fill in the fields that pages and
 * events have in common, and callers override them where needed. Some events work together through
 * state: the merchant's first page unlocks his second with a self-switch, and the dusk event sets
 * the switch and the timer that the lamp waits for. The people, the lever, the dusk and the lamp
 * are module constants, so bundles from repeated calls share these objects, and changing one in
 * place changes it for all of them.
 */
import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import { createMap } from "@halvane/shared/maps/create-map";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { EventPage, MapEvent } from "@halvane/shared/model/map-events";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";

const HOUSE = "map-house";
const VILLAGE = "map-start";
/**
 * Has to be the same id in three places: the dusk event sets it, the lamp's conditions read it,
 * and the bundle's database declares it.
 */
const EVENING = "switch-evening";

/**
 * `changes` is spread last, so a field given there replaces the default as a whole. Pages without
 * an id of their own are all called "page-default", so a second page in the same event needs one,
 * as the merchant's shop page has.
 */
function page(commands: EventCommand[], changes: Partial<EventPage> = {}): EventPage {
  return {
    id: "page-default",
    name: "Page",
    conditions: [],
    trigger: "interaction",
    priority: "same",
    collision: true,
    commands,
    ...changes,
  };
}

/**
 * The id gets a prefix and the name doesn't: "rain" becomes the event "event-rain" with the name
 * "rain". Fields in `changes` win over everything, even the position.
 */
function event(
  id: string,
  x: number,
  y: number,
  pages: EventPage[],
  changes: Partial<MapEvent> = {},
): MapEvent {
  return {
    id: `event-${id}`,
    name: id,
    x,
    y,
    facing: "down",
    movement: "stationary",
    interactionRange: 1.25,
    pages,
    ...changes,
  };
}

/**
 * `x` and `y` are the door's place on its own map, while `mapId` and `to` say where the player
 * arrives. The page has no collision and lies below the player, so it can be walked onto and
 * reacts to touch.
 */
function door(id: string, x: number, y: number, mapId: string, to: { x: number; y: number }): MapEvent {
  const transfer: EventCommand = { type: "transferPlayer", mapId, ...to };
  return event(id, x, y, [
    page([transfer], { trigger: "player-touch", priority: "below", collision: false }),
  ]);
}

/**
 * `portrait` is only the end of an asset id: "elder" gives "asset-portrait-elder".
 */
const said = (speaker: string, text: string, portrait = "merchant"): EventCommand => ({
  type: "showText",
  speaker,
  text,
  portraitAssetId: `asset-portrait-${portrait}`,
});

/**
 * "Yes" sets self-switch A, the condition of the shop page. "No" leaves it unset, so the first
 * page stays the one to run at the next talk. That page sets the gold to 25 instead of adding it,
 * so repeated talks don't pile up money.
 */
const merchant = event(
  "merchant",
  8,
  13,
  [
    page([
      { type: "changeGold", operation: "set", amount: 25 },
      said(
        "Maro",
        "You look like somebody who has come a long way on these roads. Herbs against the journey?",
      ),
      {
        type: "showChoices",
        prompt: "Will you look at his goods?",
        choices: [
          { text: "Yes", commands: [{ type: "setSelfSwitch", key: "A", value: true }] },
          { text: "No", commands: [said("Maro", "Another time, then.")] },
        ],
      },
    ]),
    page(
      [
        said("Maro", "There you are again!"),
        { type: "openShop", title: "Maro's Herbs", itemIds: ["item-herb", "item-verdant-dagger"] },
      ],
      { id: "page-shop", conditions: [{ type: "self-switch", key: "A", value: true }] },
    ),
  ],
  { spriteAssetId: "asset-sprite-merchant" },
);

/** Gives the hero a name that the player types. */
const namesake = event(
  "namesake",
  16,
  10,
  [page([{ type: "nameInput", actorId: "actor-hero", maximumLength: 12 }])],
  { spriteAssetId: "asset-sprite-guard" },
);

/**
 * Doesn't use `said` for its text, because that would add a portrait to a line that nobody speaks.
 */
const rainLever = event("rain", 4, 13, [
  page([
    { type: "setWeather", weather: "rain", intensity: 0.8, durationMs: 800 },
    { type: "showText", speaker: "", text: "Clouds gather." },
  ]),
]);

/** A scene with the camera, two people and a picture. */
const scene = event(
  "elder",
  11,
  13,
  [
    page([
      { type: "scrollMap", direction: "east", distance: 5, speed: 10, waitForCompletion: true },
      {
        type: "setMoveRoute",
        target: { kind: "this-event" },
        steps: [
          { type: "move", direction: "east", distance: 2 },
          { type: "turn", direction: "west" },
        ],
        repeat: false,
        skipIfBlocked: true,
        waitForCompletion: false,
      },
      {
        type: "setMoveRoute",
        target: { kind: "player" },
        steps: [
          { type: "move", direction: "south", distance: 1 },
          { type: "turn", direction: "east" },
        ],
        repeat: false,
        skipIfBlocked: true,
        waitForCompletion: true,
      },
      {
        type: "showPicture",
        pictureId: "elder",
        assetId: "asset-portrait-elder",
        x: 0.8,
        y: 0.4,
        anchorX: 0.5,
        anchorY: 0.5,
        scale: 1,
        opacity: 1,
      },
      said("Elder", "Beyond these trees lies the old mill.", "elder"),
      { type: "erasePicture", pictureId: "elder" },
    ]),
  ],
  { spriteAssetId: "asset-sprite-elder" },
);

/** The evening comes while the player walks, and the lamp appears once it is dark. */
const dusk = event("dusk", 0, 0, [
  page(
    [
      { type: "setSwitch", switchId: EVENING, value: true },
      { type: "setTimeOfDay", time: 0.95, durationMs: 2000 },
      { type: "startTimer", seconds: 2 },
    ],
    { trigger: "map-enter", priority: "below", collision: false },
  ),
]);
/**
 * Needs both conditions. The timer alone isn't enough, because none is running before dusk either.
 * The switch alone isn't enough, because dusk sets it at the start, while the light takes 2000 ms
 * to change. The timer of 2 seconds covers just that time.
 */
const lamp = event(
  "lamp",
  7,
  11,
  [
    page([], {
      conditions: [
        { type: "switch", switchId: EVENING, value: true },
        { type: "timer", running: false },
      ],
    }),
  ],
  { spriteAssetId: "asset-object-torch", light: { color: "#ffb45c", radius: 4, intensity: 1, flicker: 0.3 } },
);

/** The starter map with people, a house, a scene, rain and an evening. */
export function createVillageWithScenes(): ProjectBundle {
  const bundle = createProjectBundle({
    ...DEFAULT_PROJECT_OPTIONS,
    projectName: "Village",
    gameTitle: "Village",
  });
  // The new project must contain a map with this id, otherwise the next line throws.
  const village = bundle.maps.find(({ id }) => id === VILLAGE)!;
  village.events = [
    merchant,
    namesake,
    rainLever,
    scene,
    dusk,
    lamp,
    door("house-door", 2, 10, HOUSE, { x: 5, y: 6 }),
    event("deleted-item", 12, 11, [page([{ type: "giveItem", itemId: "item-deleted", amount: 1 }])], {
      spriteAssetId: "asset-object-chest",
    }),
  ];
  const house = createMap("House", 12, 9, "tileset-interior", HOUSE, { width: 32, height: 32 });
  // Leads to (3, 10), the tile beside the house door at (2, 10). Arriving on the door itself would
  // put the player on a tile that reacts to touch.
  house.events = [door("way-out", 5, 8, VILLAGE, { x: 3, y: 10 })];
  bundle.maps.push(house);
  // Starts as false, so the lamp stays away until the dusk event has run.
  bundle.database.switches.push({ id: EVENING, name: "Evening", description: "", defaultValue: false });
  bundle.manifest.settings.display.dayNight.enabled = true;
  return bundle;
}
