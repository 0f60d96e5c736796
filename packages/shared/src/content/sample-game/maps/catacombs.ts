/*
 * Builds the crypt under the graveyard: its rooms, light, enemies, props and the way to the
 * Warden. `buildCatacombs` makes the map with its first layout and main events; the exported place
 * adds a recipe that repaints it, the cells to close, the mood and further events. The story runs
 * through one switch: the lever turns it on, and the seal then changes from a closed door to a
 * transfer into the arena. Many cells are written down several times, in the painting, the
 * scenery, the closed cells and the events, so moving something means changing all of them.
 */
import type { MapEvent } from "../../../model/map-events";
import type { GameMap } from "../../../model/maps";
import { eventPage, litProp, mapEvent, themedProp, withSprite } from "../../event-builders";
import type { MapPainter } from "../../new-project/verdant/map-painter";
import { cells } from "../../written-cells";
import { SEAL_SHEET } from "../furnishings/pictures";
import { gives, goTo, playsSound, tells, turnOn } from "../writing/commands";
import { type Furniture, furnishings, furnitureCells, furnitureSprite } from "../writing/furnish";
import { healingShrine, landmark } from "../writing/landmarks";
import { addBoundary, createVisualMap, paintRectangle, setTile } from "../writing/map-builders";
import { firstArrival, recruit } from "../writing/people";
import { roamingEnemy } from "../writing/roaming-enemy";
import { placeScenery } from "../writing/scenery";
import { mapExit } from "./map-exit";
import type { SamplePlace } from "./sample-place";

const WALL = 32;

/** The map's first layout. `paint` below draws over it. */
function layOut(map: GameMap): void {
  addBoundary(map, WALL);
  paintRectangle(map, "details", 13, 0, 2, 22, WALL, true);
  // This wall covers columns 28 and 29 from row 8 down to the bottom row, 8 + 22 = 30 being the
  // map's height.
  paintRectangle(map, "details", 28, 8, 2, 22, 33, true);
  // Overwrites row 23 of the wall just painted, so it has to come after it. In the other order the
  // wall would cover the gap again.
  paintRectangle(map, "details", 28, 23, 2, 1, -1, false);
  paintRectangle(map, "ground", 20, 0, 3, 30, 36, true);
  // Crosses the three columns of the ground strip painted above, at row 14.
  for (let x = 20; x < 23; x++) setTile(map, "details", x, 14, 48, false);
  for (const [x, y] of [
    [5, 6],
    [8, 20],
    [17, 5],
    [18, 25],
    [33, 5],
    [36, 22],
  ] as const) {
    // The column's parity picks the tile, for variety without a second list: (5, 6) gets 46 and
    // (8, 20) gets 35.
    setTile(map, "details", x, y, x % 2 === 1 ? 46 : 35, true);
  }
  for (const [x, y] of [
    [4, 2],
    [10, 2],
    [25, 2],
    [34, 2],
  ] as const) {
    setTile(map, "details", x, y, 39, true);
  }
  setTile(map, "details", 27, 14, 42, true);
}

/** A steady light, so that the crystal doesn't look like a flame. */
const CRYSTAL_LIGHT = { color: "#7fe6e0", radius: 2.5, intensity: 0.8, flicker: 0 };
/**
 * Has the torches' color, but reaches further and flickers more.
 */
const BRAZIER_LIGHT = { color: "#ffb35c", radius: 4, intensity: 1, flicker: 0.45 };
const TORCH_LIGHT = { color: "#ffb35c", radius: 3.5, intensity: 0.9, flicker: 0.3 };

/**
 * The camera moves to the seal before the switch goes on, so that the player sees it open. The
 * second wait, 2100 ms, outlasts the seal's opening clip of 8 frames at 150 ms, 1200 ms in total;
 * a shorter one could take the camera away too early. The target id must stay equal to the id in
 * `wardensSeal`. The same switch then selects the "Pulled" page, so the sequence isn't offered
 * again.
 */
const lever = (): MapEvent =>
  mapEvent("event-catacomb-lever", "Stone Lever", 25, 21, [
    eventPage("page-catacomb-lever", [
      tells("The lever groans. Far to the east, a chain runs, and something heavy remembers how to open."),
      { type: "setCameraTarget", target: { kind: "event", eventId: "event-boss-door" } },
      { type: "wait", durationMs: 900 },
      playsSound("door", 0.9),
      turnOn("switch-boss-door-open"),
      { type: "wait", durationMs: 2100 },
      { type: "setCameraTarget", target: { kind: "player" } },
    ]),
    eventPage(
      "page-catacomb-lever-pulled",
      [tells("It stays down. The chain has gone slack, and the seal in the east hall is open.")],
      { name: "Pulled", conditions: [{ type: "switch", switchId: "switch-boss-door-open", value: true }] },
    ),
  ]);

/**
 * Restores the party before saving, so that the saved game holds the healed party. In the other
 * order, loading it would bring the wounds back.
 */
const savePoint = (): MapEvent =>
  mapEvent(
    "event-catacomb-save",
    "Catacomb Save Point",
    34,
    21,
    [
      eventPage("page-catacomb-save", [
        { type: "restoreParty" },
        { type: "saveGame", slot: 0 },
        tells("The crystal hums. For a moment nothing hurts, and the moment is written down."),
      ]),
    ],
    { spriteAssetId: "asset-object-save-point", animationAction: "active", light: CRYSTAL_LIGHT },
  );

/** Visible from far away, in the color of the hall behind the seal. */
const SEAL_LIGHT = { color: "#7dffb0", radius: 4, intensity: 0.9, flicker: 0.15 };

/**
 * The lever's switch decides between the two pages. "closed" and "opening" are both clips of the
 * seal's own sheet, and "opening" holds its last frame, so the seal stays visibly open while the
 * second page is active. A new action name here would need a clip of that name.
 */
const wardensSeal = (): MapEvent =>
  withSprite(
    mapEvent(
      "event-boss-door",
      "Grave Warden Seal",
      39,
      14,
      [
        eventPage("page-boss-door-closed", [
          tells(
            "No handle and no keyhole. A chain runs from the seal through the wall, back to the middle hall.",
          ),
        ]),
        eventPage(
          "page-boss-door-open",
          // Disables saving before the transfer. The hall's own event does the same, but starts only after the player
          // has arrived.
          [{ type: "enableSave", enabled: false }, goTo("map-warden-arena", 4, 10)],
          {
            name: "Open",
            animationAction: "opening",
            conditions: [{ type: "switch", switchId: "switch-boss-door-open", value: true }],
          },
        ),
      ],
      { spriteAssetId: "asset-object-door", animationAction: "closed", light: SEAL_LIGHT },
    ),
    { spriteAssetId: SEAL_SHEET },
  );

/**
 * The map is 42 by 30 cells, so columns run from 0 to 41 and rows from 0 to 29.
 */
export function buildCatacombs(): GameMap {
  const map = createVisualMap("map-catacombs", "Catacombs", 42, 30, "tileset-dungeon", "dungeon");
  layOut(map);
  // Sets the whole list at once, so events added to the map before this point would be lost. The
  // place's `extraEvents` are kept separately.
  map.events = [
    withSprite(
      litProp(
        "prop-catacombs-brazier-west",
        "Guttering Brazier",
        7,
        10,
        "asset-prop-memorial-wall",
        "A flame gutters under a wall of names. Somebody has kept it fed.",
        BRAZIER_LIGHT,
      ),
      furnitureSprite("name-niche"),
    ),
    withSprite(
      litProp(
        "prop-catacombs-brazier-east",
        "Guttering Brazier",
        34,
        10,
        "asset-prop-memorial-wall",
        "The last names on this wall are written in chalk, at the height of a tall man’s hand.",
        BRAZIER_LIGHT,
      ),
      furnitureSprite("name-niche"),
    ),
    mapExit("catacombs-return", "Catacomb Exit", [2, 15], goTo("map-graveyard", 31, 9)),
    recruit(8, 16, {
      key: "nadia",
      name: "Nadia",
      facing: "left",
      joins:
        "You’re warm! Sorry. After eleven days down here one checks. I came for a book, and I found his name in it. You’ll want somebody with you who can say it.",
      looksBack: "My reading light. I’ll want it back, and the shelf it stands next to.",
    }),
    lever(),
    roamingEnemy("armored-pack", "Armored Dead", 20, 14, {
      looks: "armored",
      enemyIds: ["enemy-armored", "enemy-crawler"],
    }),
    savePoint(),
    wardensSeal(),
    withSprite(
      themedProp(
        "prop-catacomb-archive",
        "Hidden Community Archive",
        26,
        24,
        "asset-prop-community-notice-board",
        "The watch book. “Isko. One night. To be relieved at dawn.” After that, forty years of the same line: “Nobody came. Staying.”",
      ),
      furnitureSprite("watch-book"),
    ),
    withSprite(
      themedProp(
        "prop-catacomb-aid",
        "Underground Aid Cache",
        37,
        23,
        "asset-prop-mutual-aid-station",
        "Supplies for the relief watch, sorted and dusted. Isko never touched them. They weren’t his.",
      ),
      furnitureSprite("relief-shelf"),
    ),
  ];
  return map;
}

/** Left, top, width and height of the three halls with their side chambers, and of the passage between them. */
const ROOMS: readonly (readonly [number, number, number, number])[] = [
  [1, 9, 12, 10],
  [4, 19, 8, 7],
  [12, 13, 18, 3],
  [16, 9, 10, 10],
  [17, 19, 12, 7],
  [30, 8, 11, 11],
  [31, 19, 9, 7],
];
/**
 * Each value lists cells as "x,y", separated by spaces; "pillar" stands at four of them. Several
 * entries belong to events and closed cells elsewhere in this file. The table at 5,23 goes with
 * the landmark at (6, 24) and the closed cells 5,24 to 7,24; the shrine at 19,9 goes with the
 * healing event at (20, 11) and the closed cells on both sides of it. "Lever" has the same cell as
 * the lever event.
 */
const SCENERY = {
  crypt: "1,11",
  stairs: "36,10",
  pillar: "16,8 24,8 30,7 30,15",
  "broken-wall": "18,24",
  table: "5,23",
  shrine: "19,9",
  "unlit-lantern": "3,7 10,7 5,19 10,19 39,17",
  Lever: "25,21",
  Coffin: "11,18 36,18",
  Statue: "12,10 17,19 28,19 38,14",
  Brazier: "25,21 5,10 9,10 32,10",
  "Corruption Crystal": "11,25 28,25 38,25",
  "dungeon Detail 53": "10,24 8,18",
  "dungeon Detail 61": "4,19 17,9",
};

/** Decorations on the fronts of walls. */
const FURNITURE: Furniture = {
  "wall-chains": "26,18 28,18",
  tomb: "1,18 16,18 20,18 24,18",
  "wall-crest": "2,8 12,8 24,8 37,7",
};

/**
 * Works from the outside in: everything becomes blocked wall, the rooms are cut out of it, stone
 * is laid on their floors, and some wall is put back. The order matters, because the first fill
 * would bury rooms painted before it. The first room, [1, 9, 12, 10], covers columns 1 to 12 and
 * rows 9 to 18.
 */
function paint(painter: MapPainter): void {
  painter.rect(0, 0, painter.width, painter.height, "wall");
  painter.blockRect(0, 0, painter.width, painter.height);
  for (const room of ROOMS) painter.room(...room);
  painter.rect(5, 12, 6, 4, "stone");
  painter.rect(18, 12, 6, 4, "stone");
  painter.rect(32, 12, 4, 5, "stone");
  painter.rect(36, 15, 4, 2, "stone");
  // Wall behind the carved names.
  painter.rect(6, 9, 3, 1, "wall");
  // Backs the niche at (34, 10), which is three cells wide and centered, so it spans columns 33 to
  // 35. This hall starts at row 8, one row higher than the western one, and so needs two rows of
  // wall where the other needs one.
  painter.rect(33, 8, 3, 2, "wall");
  // Only draws the wall. The same twelve cells, 36,20 to 39,22, are listed under `closed` in the
  // recipe, which keeps characters out of them.
  painter.rect(36, 20, 4, 3, "wall");
  // Wall around the Warden's seal.
  painter.rect(39, 8, 2, 6, "wall");
  // Rows 8 to 13 end directly above the seal at (39, 14). The cells to its left and right, 38,14
  // and 40,14, are closed in the recipe.
  painter.blockRect(39, 8, 2, 6);
  // Comes last, because the fills above would paint over scenery placed earlier.
  placeScenery(painter, SCENERY);
}

/** Supplies for the watch that never came to relieve the Warden. */
const reliefChest = (): MapEvent =>
  mapEvent(
    "event-catacomb-chest",
    "Relief Watch Chest",
    32,
    24,
    [
      eventPage("page-catacomb-chest", [
        playsSound("chest", 0.85),
        gives("item-first-aid-kit", 2),
        gives("item-purifying-salts", 2),
        { type: "setSelfSwitch", key: "A", value: true },
        tells("“FOR THE RELIEF.” That’s you. Two first-aid kits, and salts against the rot."),
      ]),
      eventPage("page-catacomb-chest-open", [tells("Empty. The relief has been.")], {
        name: "Open",
        animationAction: "opening",
        conditions: [{ type: "self-switch", key: "A", value: true }],
      }),
    ],
    { spriteAssetId: "asset-object-chest", animationAction: "closed" },
  );

/** Each torch lights a part of the way, so that players can always see where to go. */
const TORCHES: readonly (readonly [key: string, x: number, y: number, words: string])[] = [
  ["west", 14, 12, "A torch, trimmed this evening. The soot above it goes back forty years."],
  ["shrine", 18, 8, "It burns without a crackle. Down here even the torches keep the quiet."],
  ["archive", 27, 18, "Hung low, so that it lights the lever. Whoever put it up was careful with fingers."],
  ["east", 28, 12, "It has oil for one night more than it needs. It always has, in case the relief comes."],
];

/** The cells beside the torches stay blocked, because they are part of the wall. */
const besideTorches = TORCHES.flatMap(([, x, y]) => [[x - 1, y] as const, [x + 1, y] as const]);

/**
 * `animationAction` has to follow the spread to replace whatever `litProp` sets. Each torch's cell
 * also determines two closed cells: the one at (14, 12) closes 13,12 and 15,12 through
 * `besideTorches`, so a moved torch takes them along.
 */
const torches = (): MapEvent[] =>
  TORCHES.map(([key, x, y, words]) => ({
    ...litProp(`prop-catacomb-torch-${key}`, "Watch Torch", x, y, "asset-object-torch", words, TORCH_LIGHT),
    animationAction: "lit",
  }));

/**
 * The closed cells come from three sources: a written list for scenery and repainted walls, the
 * neighbors of the torches, and the furniture table. The last two are calculated, so only the
 * written list needs care when something moves. The light ignores the time of day, and at a
 * darkness of 0.94 the player depends on their own light and on the lamps.
 */
export const catacombs: SamplePlace = {
  build: buildCatacombs,
  recipe: {
    paint,
    closed: [
      ...cells(
        "19,11 21,11 5,10 9,10 32,10 28,19 5,24 6,24 7,24 38,14 40,14 6,9 7,9 8,9 33,8 34,8 35,8 33,9 34,9 35,9 36,20 37,20 38,20 39,20 36,21 37,21 38,21 39,21 36,22 37,22 38,22 39,22",
      ),
      ...besideTorches,
      ...furnitureCells(FURNITURE),
    ],
  },
  mood: {
    music: "dungeon",
    battleMusic: "battle",
    backdrop: "dungeon",
    ambience: "cavern",
    ambienceVolume: 0.4,
    lighting: {
      ambientColor: "#0b1018",
      ambientOpacity: 0.25,
      darkness: 0.94,
      playerLightRadius: 4.5,
      playerLightColor: "#ffe2b0",
      followTimeOfDay: false,
    },
  },
  // Creates new events on each call. The furniture comes from the same table as its closed cells
  // above, so a piece and the cells it blocks move together. The landmarks and the shrine have no
  // such link: their cells are matched to `SCENERY` by hand.
  extraEvents: () => [
    firstArrival("catacombs", {
      mateo: ["Mateo", "Now that is a doorway."],
      rosa: ["Rosa", "Good stonework. I almost don’t want to see what comes out of it."],
    }),
    roamingEnemy("catacomb-spitters", "Dripping Dark", 20, 22, {
      looks: "spitter",
      movement: "random",
      enemyIds: ["enemy-spitter", "enemy-crawler"],
    }),
    roamingEnemy("catacomb-guard", "Guard of Nobody", 33, 17, {
      looks: "armored",
      movement: "patrol",
      enemyIds: ["enemy-armored", "enemy-runner"],
    }),
    reliefChest(),
    ...furnishings("map-catacombs", FURNITURE),
    ...torches(),
    landmark(
      "catacomb-table",
      "Supper Table",
      [6, 24],
      "Scrubbed every evening. At one end, elbows have worn it hollow. Nobody has ever sat at the other.",
    ),
    healingShrine(
      "catacomb-shrine",
      "Buried Shrine",
      [20, 11],
      "It hums like the one in the forest. Down here, that sounds like company.",
    ),
    landmark(
      "catacomb-stairs",
      "Old Way Out",
      [37, 11],
      "The short way home, from before the rubble. There are no footprints on it.",
    ),
  ],
};
