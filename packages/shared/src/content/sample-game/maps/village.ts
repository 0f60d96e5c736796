/*
 * Creates the village, the hub that the houses and the farmland road connect to. `buildVillage`
 * lays out a plain tile map and adds the story events; `paint` later draws the village's final
 * look over that layout. Positions therefore come in two kinds: the doors start at cells of the
 * first layout and `relocateVillageEvents` moves them by event id, while most people and props
 * take their final cells from `VILLAGE_CELLS` right away. A house's picture, door, arrival cell
 * and lane must agree.
 */
import type { MapEvent } from "../../../model/map-events";
import type { GameMap } from "../../../model/maps";
import { eventPage, mapEvent, themedProp, withSprite } from "../../event-builders";
import type { MapPainter } from "../../new-project/verdant/map-painter";
import { cells } from "../../written-cells";
import { createGraveSealQuest } from "../database/story-records";
import { goTo, playsSound, says, tells, turnOn } from "../writing/commands";
import { type Furniture, furnishings, furnitureCells, furnitureSprite } from "../writing/furnish";
import { ALL_AROUND, landmark } from "../writing/landmarks";
import {
  addBoundary,
  createBuilding,
  createVisualMap,
  paintRectangle,
  setTile,
} from "../writing/map-builders";
import { villager } from "../writing/people";
import { placeScenery } from "../writing/scenery";
import { elder } from "./elder";
import { openNikosShop } from "./field-supplies";
import { marchingOrder } from "./marching-order";
import type { SamplePlace } from "./sample-place";
import { VILLAGE_CELLS } from "./village-cells";

const FENCE = 44;

/** The map's first layout. `paint` below draws over it. */
function layOut(map: GameMap): void {
  addBoundary(map, FENCE);
  paintRectangle(map, "ground", 0, 12, 40, 4, 63);
  paintRectangle(map, "ground", 18, 0, 4, 28, 63);
  // Painted after the two roads, so the square covers their crossing: columns 10 to 29 in rows 9
  // to 19.
  paintRectangle(map, "ground", 10, 9, 20, 11, 2);
  // Each door in `buildVillage` is four cells right of and four below the first two numbers of its
  // building: 3,3 gives 7,7, and 27,19 gives 31,23. Move a building and its door together.
  createBuilding(map, 3, 3, 8, 8, 24);
  createBuilding(map, 15, 3, 9, 9, 25);
  createBuilding(map, 28, 3, 8, 10, 26);
  createBuilding(map, 4, 19, 9, 11, 27);
  createBuilding(map, 27, 19, 9, 12, 28);
  paintRectangle(map, "foreground", 17, 6, 2, 3, 53);
  // Marks the same six cells as the foreground tiles above, columns 17 and 18 in rows 6 to 8, as
  // region 1, which the roof setting below refers to. `regions` is a flat list by rows, so at a
  // width of 40 the cell 17,6 has index 257.
  for (let y = 6; y < 9; y++) for (const x of [17, 18]) map.regions[y * map.width + x] = 1;
  map.roofRegions = [{ regionId: 1, fadeOpacity: 0.3 }];
  const things: [tile: number, x: number, y: number, blocks: boolean][] = [
    [47, 20, 13, true],
    [59, 15, 11, true],
    [60, 25, 16, true],
    [58, 5, 8, false],
    [58, 9, 8, false],
    [58, 30, 8, false],
    [58, 34, 8, false],
    [54, 14, 21, false],
    [56, 23, 11, true],
    [57, 17, 16, true],
  ];
  // The table puts the tile first, but `setTile` expects it after the position.
  for (const [tile, x, y, blocks] of things) setTile(map, "details", x, y, tile, blocks);
}

/**
 * The key forms the event id, which must be in `VILLAGE_CELLS`, or the door stays at its first
 * position. Players arrive at 9,11, one cell above the exit at 9,12, so a house reached this way
 * needs its exit in column 9 and a free cell above it.
 */
const door = (key: string, name: string, [x, y]: [number, number], mapId: string): MapEvent =>
  withSprite(
    mapEvent(
      `event-${key}-door`,
      name,
      x,
      y,
      [
        eventPage(`page-${key}-door`, [
          ...(key === "home" ? [playsSound("door", 0.8)] : []),
          goTo(mapId, 9, 11),
        ]),
      ],
      { spriteAssetId: "asset-object-door", animationAction: "closed" },
    ),
    // Looks like the door in the house's picture, so that players don't see two different doors.
    furnitureSprite("house-door"),
  );

/**
 * Runs on entering the map while its switch is off. The last command turns the switch on, so
 * coming back from a house doesn't play the scene again.
 */
const opening = (): MapEvent =>
  mapEvent("event-opening", "Opening Cutscene", 20, 17, [
    eventPage(
      "page-opening",
      [
        says(
          "Tobble",
          "That’s the alarm bell. Nobody rings the alarm bell. There’s a wasps’ nest in it.",
          "tobble",
        ),
        says(
          "Elder Sumi",
          "Tobble! The dead are in the turnips. I’m by the fountain, and I’m not getting any younger.",
          "elder",
        ),
        turnOn("switch-opening-seen"),
      ],
      {
        trigger: "map-enter",
        collision: false,
        conditions: [{ type: "switch", switchId: "switch-opening-seen", value: false }],
      },
    ),
  ]);

/**
 * The first page has no conditions and the second needs Lyra's switch, so the greeting changes
 * only if a later matching page wins. Keep the general page first. Both pages end in the same
 * shop.
 */
const merchant = (): MapEvent =>
  mapEvent(
    "event-merchant",
    "Merchant Niko",
    ...VILLAGE_CELLS["event-merchant"],
    [
      eventPage("page-merchant", [
        says(
          "Niko",
          "Commune prices, friend! I’d give it all away, but then somebody would have to write it down.",
          "merchant",
        ),
        openNikosShop(),
      ]),
      eventPage(
        "page-merchant-regular",
        [
          says(
            "Niko",
            "Back from the fields, with as many arms as before! You’re my favorite kind of customer.",
            "merchant",
          ),
          openNikosShop(),
        ],
        {
          name: "Lyra has joined",
          conditions: [{ type: "switch", switchId: "switch-lyra-recruited", value: true }],
        },
      ),
    ],
    { spriteAssetId: "asset-sprite-merchant", animationAction: "idle" },
  );

const healer = (): MapEvent =>
  mapEvent(
    "event-healer",
    "Healer Aya",
    ...VILLAGE_CELLS["event-healer"],
    [
      eventPage("page-healer", [
        says("Aya", "Hold still. There. Next time, come before the bleeding and not after it.", "healer"),
        { type: "restoreParty" },
      ]),
    ],
    { spriteAssetId: "asset-sprite-healer", animationAction: "idle" },
  );

/**
 * The pages go from general to specific. With both switches on, the second and third pages match,
 * and the key's page is meant to win by being last.
 */
const gateGuard = (): MapEvent => {
  // Puts the trip to the farmland after each text, so that a page can't forget to let the player
  // out.
  const letsOut = (text: string) => [says("Guard", text), goTo("map-farmland", 2, 14)];
  return mapEvent(
    "event-guard",
    "East Gate Guard",
    38,
    14,
    [
      eventPage(
        "page-farm-gate",
        letsOut(
          "The slow ones grab and the fast ones bite. Hold F to guard, or tap it just before the blow lands to parry.",
        ),
      ),
      eventPage(
        "page-farm-gate-lyra",
        letsOut(
          "Out again? Hold F, or tap it late. Lyra can do the counting, but she can’t do your ducking.",
        ),
        {
          name: "Lyra has joined",
          conditions: [{ type: "switch", switchId: "switch-lyra-recruited", value: true }],
        },
      ),
      eventPage(
        "page-farm-gate-key",
        letsOut(
          "I can smell the turnips from here: you’ve got the crypt key. If anybody answers down there, tell him that somebody still stands at the gate.",
        ),
        {
          name: "Key found",
          conditions: [{ type: "switch", switchId: "switch-farm-chest-open", value: true }],
        },
      ),
    ],
    { spriteAssetId: "asset-sprite-guard", animationAction: "idle", facing: "left" },
  );
};

/**
 * Saves to slot 0, after the message has been shown.
 */
const savePoint = (): MapEvent =>
  mapEvent(
    "event-village-save",
    "Village Save Point",
    ...VILLAGE_CELLS["event-village-save"],
    [
      eventPage("page-save", [
        tells("The crystal hums, and remembers where you stood."),
        { type: "saveGame", slot: 0 },
      ]),
    ],
    { spriteAssetId: "asset-object-save-point", animationAction: "active" },
  );

/** The roster's last line changes once the player has signed it. */
const noticeBoard = (): MapEvent => {
  const board = themedProp(
    "prop-village-board",
    "Community Notice Board",
    ...VILLAGE_CELLS["prop-village-board"],
    "asset-prop-community-notice-board",
    "Watch roster. Gate: the guard. Fields: Lyra. Bell: nobody, see wasps. The last line, “Graveyard”, is crossed out in very old ink.",
  );
  // Matches only while the quest is active; in its other states this page doesn't apply. The id is
  // read from the quest's own record, so it can't differ from it.
  const signed = eventPage(
    "prop-village-board-signed",
    [
      tells(
        "Watch roster. The last line, “Graveyard”, has been written in again, with your name after it. The ink is still wet.",
      ),
    ],
    {
      name: "Signed up",
      conditions: [{ type: "quest", questId: createGraveSealQuest().id, state: "active" }],
    },
  );
  // Copies the board and puts the signed page last, because the board's own page comes first as
  // the general case.
  return { ...board, pages: [...board.pages, signed] };
};

const props = (): MapEvent[] => [
  themedProp(
    "prop-village-banner",
    "Solidarity Banner",
    ...VILLAGE_CELLS["prop-village-banner"],
    "asset-prop-red-banner",
    "“Nobody eats last.” The needlework is better than the soup.",
    false,
  ),
  noticeBoard(),
  themedProp(
    "prop-village-poster",
    "Worker Defense Poster",
    ...VILLAGE_CELLS["prop-village-poster"],
    "asset-prop-worker-poster",
    "“DEFEND THE DAWN!” Underneath, in pencil: “After breakfast. T.”",
    false,
  ),
  themedProp(
    "prop-village-aid",
    "Mutual-aid Station",
    ...VILLAGE_CELLS["prop-village-aid"],
    "asset-prop-mutual-aid-station",
    "“Take what you need. Write down what you took.” The list is empty, and the shelf is full.",
  ),
  themedProp(
    "prop-village-soup",
    "Community Soup Station",
    ...VILLAGE_CELLS["prop-village-soup"],
    "asset-prop-community-soup-table",
    "Turnip soup. Yesterday’s was turnip soup too, but younger.",
  ),
  themedProp(
    "prop-village-dummy",
    "Militia Training Dummy",
    ...VILLAGE_CELLS["prop-village-dummy"],
    "asset-prop-militia-dummy",
    "It has lost every fight so far, and turned up for the next.",
  ),
  themedProp(
    "prop-village-barricade",
    "Defense Barricade",
    ...VILLAGE_CELLS["prop-village-barricade"],
    "asset-prop-defense-barricade",
    "Sharpened logs, pointing outwards. That took two tries.",
  ),
  themedProp(
    "prop-village-workshop",
    "Community Workshop Rack",
    ...VILLAGE_CELLS["prop-village-workshop"],
    "asset-prop-workshop-rack",
    "Borrowed tools. All of them returned, most of them straight.",
  ),
  themedProp(
    "prop-village-memorial",
    "Defenders’ Memorial",
    ...VILLAGE_CELLS["prop-village-memorial"],
    "asset-prop-memorial-wall",
    "Those who defended Red Spring. The last line says only “Isko, on watch”. Nobody has carved how it ended.",
  ),
];

export function buildVillage(): GameMap {
  const map = createVisualMap("map-village", "Red Spring Commune", 40, 28, "tileset-village", "town");
  layOut(map);
  // Assigns the whole list, unlike the houses, which must keep the exit that is already in theirs.
  // The guard and the opening scene aren't in `VILLAGE_CELLS`, so they keep the positions written
  // here.
  map.events = [
    opening(),
    elder(),
    merchant(),
    healer(),
    gateGuard(),
    savePoint(),
    door("home", "Tobble’s Home Door", [7, 7], "map-home"),
    door("shop", "Shop Door", [19, 7], "map-shop"),
    door("healer", "Healer House Door", [32, 7], "map-healer"),
    door("forge", "Blacksmith Door", [8, 23], "map-forge"),
    door("meeting-hall", "People’s Hall Door", [31, 23], "map-meeting-hall"),
    ...props(),
  ];
  return map;
}

const neighbors = (): MapEvent[] => [
  villager(
    "amara",
    "Amara",
    22,
    16,
    "villager-1",
    "My uncle came home last night. We buried him in March. He’s being very polite about it.",
    { movement: "random" },
  ),
  villager(
    "rowan",
    "Rowan",
    14,
    23,
    "villager-2",
    "I teach the weapons class. Three quick cuts beat one brave one. Hold F to block a blow, tap it at the last moment to parry, and press R to be somewhere else.",
    { facing: "left" },
  ),
  villager(
    "pip",
    "Pip",
    17,
    17,
    "child",
    "I counted eleven dead people by the fields! Then one of them started counting me.",
    { movement: "random" },
  ),
];

/** Radius and path of each lane. */
const LANES: readonly (readonly [radius: number, course: string])[] = [
  [1.6, "0,15 9,14 20,14 30,15 39,14"],
  [1, "6,14 6,11"],
  [1, "32,15 32,14"],
  [1.1, "12,15 13.5,20 13,24.5 9,25"],
  [1.1, "26,15 26,20 26,25 30,25"],
];

/**
 * Each house's door is two cells right of and four below the cell given here: the cottage at 4,6
 * has its door at 6,10, the apothecary at 30,9 has one at 32,13, and the forge at 7,20 has one at
 * 9,24. To move a house, also change its door in `VILLAGE_CELLS`, its arrival cell and its lane.
 */
const SCENERY = {
  "pond-bean": "33,2",
  "pond-cove": "0,22",
  cottage: "4,6 28,21",
  apothecary: "16,3 30,9",
  forge: "7,20",
  fountain: "18,10",
  "leaf-drift": "0,3 27,5 19,26 0,20 10,10",
  "moss-island": "10,3 34,7 29,0",
  "trail-verge": "0,11 25,11 6,17 34,18",
  ferns: "0,5 24,3 36,0 35,22",
  oak: "0,0 9,0 24,-1 -2,8 36,20 15,25 36,24",
  maple: "4,0 28,2 0,17 20,25",
  cypress: "13,1 22,1 38,6 23,19 15,18 3,26 34,25",
  cherry: "11,7 24,6 36,7",
  flowers: "2,12 10,11 14,8 28,12 9,17 33,20 5,18 38,10 31,6",
  rocks: "29,7 3,26",
  lantern: "14,10 25,14 11,16 31,16",
  cabbage: "17,21 19,21",
  pumpkins: "21,21 21,23",
  beans: "17,23 19,23",
  "log-barricade": "37,16",
  "market-produce": "21,7",
  barrel: "15,6 12,23 33,23",
  Sacks: "24,25",
  "Hay Bale": "1,10 2,10",
  Firewood: "6,21 9,10",
  "Village Bench": "15,16 22,18 35,6",
  "Flower Box": "33,13",
};

/** Blocks the road to the west. */
const FURNITURE: Furniture = { "spiked-logs": "0,14 0,16" };

/** Paints a road across the village, a paved square with the fountain, and lanes to the five doors. */
function paint(painter: MapPainter): void {
  // Lanes come first, so the paving below covers them where they meet the square. A course may use
  // fractions, such as 13.5,20, to bend between cells.
  for (const [radius, course] of LANES) painter.path(cells(course), radius, "dirt");
  // Earth around the paving, because tiles only blend two grounds.
  painter.oval(20, 14, 6.4, 5.9, "dirt");
  painter.rect(13, 16, 4, 3, "dirt");
  // One column wider on each side than the stone strip that follows: columns 16 to 20 here, 17 to
  // 19 there. That leaves an edge of earth along the path to the shop.
  painter.rect(16, 6, 5, 5, "dirt");
  // Has the same center as the earth oval but smaller radii, 5 by 4.5 inside 6.4 by 5.9, so a ring
  // of earth remains. In the opposite order, the earth would cover the stone.
  painter.oval(20, 14, 5, 4.5, "stone");
  // Paves three cells at each tip of the oval, since 20 minus 5 is 15 and 20 plus 5 is 25.
  for (const x of [15, 25]) painter.rect(x, 13, 1, 3, "stone");
  painter.rect(17, 6, 3, 5, "stone");
  // A field of columns 16 to 23 and rows 20 to 25, where the cabbages, pumpkins and beans are
  // placed.
  painter.rect(16, 20, 8, 6, "dirt");
  // Comes last, so that no ground is painted after the scenery.
  placeScenery(painter, SCENERY);
}

/**
 * No `lighting` is given, so `createPlace` keeps the light the map was created with.
 */
export const village: SamplePlace = {
  build: buildVillage,
  recipe: {
    paint,
    closed: [...furnitureCells(FURNITURE), ...cells("21,9 6,26 0,13 1,13 0,15 1,15 28,18 29,18 30,18")],
  },
  mood: {
    music: "town",
    battleMusic: "battle",
    backdrop: "village",
    ambience: "market",
    ambienceVolume: 0.12,
  },
  // The landmark at 1,14 explains the closed west road. The logs and the closed cells around it in
  // rows 13 and 15 belong to the same barrier, so change them together.
  extraEvents: () => [
    marchingOrder(),
    ...neighbors(),
    ...furnishings("map-village", FURNITURE),
    landmark(
      "village-west-road",
      "West Road",
      [1, 14],
      "The west road is closed. The dead all come from the east, so these logs haven’t lost a fight yet.",
      { interactionRange: ALL_AROUND },
    ),
  ],
};
