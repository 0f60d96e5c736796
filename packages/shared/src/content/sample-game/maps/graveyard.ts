import type { MapEvent } from "../../../model/map-events";
import type { GameMap } from "../../../model/maps";
import { eventPage, mapEvent, themedProp, withSprite } from "../../event-builders";
import type { MapPainter } from "../../new-project/verdant/map-painter";
import { cells } from "../../written-cells";
import { fights, goTo, says, tells, turnOn } from "../writing/commands";
import { type Furniture, furnishings, furnitureCells, furnitureSprite } from "../writing/furnish";
import { landmark } from "../writing/landmarks";
import { addBoundary, createVisualMap, paintRectangle, setTile } from "../writing/map-builders";
import { marksOpened, openedPages } from "../writing/opened-once";
import { firstArrival } from "../writing/people";
import { roamingEnemy } from "../writing/roaming-enemy";
import { placeScenery } from "../writing/scenery";
import { mapExit } from "./map-exit";
import type { SamplePlace } from "./sample-place";

/** The map's first layout. `paint` below draws over it. */
function layOut(map: GameMap): void {
  addBoundary(map, 35);
  paintRectangle(map, "ground", 0, 12, 38, 4, 1);
  paintRectangle(map, "ground", 18, 4, 4, 22, 7);
  for (let y = 4; y <= 24; y += 4) {
    for (let x = 5; x <= 29; x += 6) setTile(map, "details", x, y, (x + y) % 3 === 0 ? 33 : 32, true);
  }
  paintRectangle(map, "details", 29, 4, 6, 5, 37, true);
  paintRectangle(map, "foreground", 28, 2, 8, 3, 38);
  setTile(map, "details", 32, 8, 39, true);
  setTile(map, "details", 20, 22, 46, true);
}

const graveCaller = (): MapEvent =>
  mapEvent(
    "event-commander",
    "Grave Caller",
    19,
    11,
    [
      eventPage(
        "page-commander",
        [
          says(
            "Grave Caller",
            "They don’t eat, they don’t sleep, and they never call a meeting. Best workers I ever had. Stand still, I’m hiring.",
          ),
          fights("separate-arena", "enemy-necromancer", "enemy-armored"),
          turnOn("switch-commander-defeated"),
        ],
        { trigger: "player-touch" },
      ),
    ],
    {
      spriteAssetId: "asset-sprite-grave_caller-idle",
      animationSetId: "grave_caller",
      animationAction: "idle",
    },
  );

const intoTheCatacombs = () => goTo("map-catacombs", 3, 15);

const cryptDoor = (): MapEvent =>
  mapEvent(
    "event-crypt-door",
    "Locked Crypt Door",
    32,
    7,
    [
      eventPage("page-crypt-locked", [
        {
          type: "conditional",
          condition: { type: "item", itemId: "item-catacomb-key", minimum: 1 },
          thenCommands: [
            ...marksOpened("switch-catacombs-unlocked"),
            tells("The key turns without a sound. Somebody has oiled this lock every night for forty years."),
            intoTheCatacombs(),
          ],
          elseCommands: [
            tells("Locked. A tag hangs from the handle: “Key is with Toma, in the fields. Ask nicely.”"),
          ],
        },
      ]),
      ...openedPages("page-crypt-open", "switch-catacombs-unlocked", [intoTheCatacombs()]),
    ],
    { spriteAssetId: "asset-object-door", animationAction: "closed" },
  );

export function buildGraveyard(): GameMap {
  const map = createVisualMap("map-graveyard", "Old Graveyard", 38, 28, "tileset-graveyard", "custom");
  layOut(map);
  map.events = [
    mapExit("graveyard-return", "Return to Forest", [1, 14], goTo("map-forest", 39, 15)),
    graveCaller(),
    cryptDoor(),
    themedProp(
      "prop-graveyard-memorial",
      "Lost Defenders’ Memorial",
      14,
      11,
      "asset-prop-memorial-wall",
      "“They held the gate.” The flowers are fresh. Nobody in the village remembers bringing any.",
    ),
    withSprite(
      themedProp(
        "prop-graveyard-poster",
        "Faded Defense Notice",
        8,
        12,
        "asset-prop-worker-poster",
        "“GRAVEYARD WATCH. One night only. You will be relieved at dawn. Sign here.” One signature, and forty years of rain.",
        false,
      ),
      furnitureSprite("faded-notice"),
    ),
  ];
  return map;
}

const SCENERY = {
  pillar: "19,7",
  crypt: "31,5",
  gate: "4,10",
  grave: "8,4 10,4 12,4 14,6 9,8 24,3 26,3 28,3 15,17 17,17 21,17 23,17 25,17",
  "dead-tree": "1,2 15,0 34,9 8,17 31,22 21,0",
  "broken-wall": "5,25 13,25 9,0 27,0 23,25",
  lantern: "15,11 26,11",
  rocks: "3,23",
  flowers: "28,11",
  "leaf-drift": "1,6 30,18 5,22 22,3",
  "worn-stones": "4,17",
  "Tall Headstone": "3,6 3,9 3,21 7,21 9,21 30,17 32,17 30,20 32,20 24,7 26,7",
  "Grave Marker": "3,4 17,25 30,24 34,20 34,23 10,25 28,7 7,24",
  "Mossy Tomb": "16,20 23,20 29,25",
  "Stone Angel": "22,8 17,8 35,7 5,3 6,3",
  "Guardian Statue": "30,8 34,8 1,12 1,17",
  "Memorial Flowers": "14,12 11,6 24,19",
  Candles: "10,6 29,9 35,9 27,5 18,19",
  "Broken Monument": "20,3 33,14",
  "Corrupted Grave": "23,10 16,9",
  "graveyard Detail 57": "8,7 14,9 17,20 26,20 29,5 33,21 4,18 11,23",
  "graveyard Detail 55": "21,20 34,12",
};

/** Graves of the undead who are now on the farms. */
const FURNITURE: Furniture = { "open-grave": "11,10 19,19 17,5 5,22 34,18" };

/** Cells where an older wall replaces the fence. */
const WALLED: ReadonlySet<string> = new Set(
  cells("9,1 27,1 5,26 13,26 23,26").flatMap(([x, y]) => [0, 1, 2].map((step) => `${x + step},${y}`)),
);

/** An iron fence at the top and the bottom, low walls at the sides, and a gap for the road. */
function fence(painter: MapPainter): void {
  const { width, height } = painter;
  for (let x = 2; x < width - 2; x++) {
    for (const y of [1, height - 2]) if (!WALLED.has(`${x},${y}`)) painter.piece("Iron Fence", x, y);
  }
  for (let y = 1; y < height - 1; y++) {
    for (const x of [1, width - 2]) {
      if (x === 1 && y >= 12 && y <= 17) continue;
      painter.piece("graveyard Detail 61", x, y);
      painter.block(x, y);
    }
  }
  for (const x of [2, 3, 9, 10, 11]) painter.piece("Iron Fence", x, 12);
}

function paint(painter: MapPainter): void {
  painter.rect(0, 0, painter.width, painter.height, "dirt");
  for (const [x, y, rx, ry] of OVERGROWN) painter.oval(x, y, rx, ry, "grass");
  painter.path(cells("0,14 12,14 19,14 30,14 32,9"), 1.2, "stone");
  painter.path(cells("12,14 12,21 20,23 28,21 28,14"), 0.85, "stone");
  painter.path(cells("5.5,13 5.5,4"), 0.6, "stone");
  painter.oval(20, 12, 4.5, 3.8, "stone");
  // Corrects the painted paths: a notch at one bend, and a stub before the crypt.
  painter.rect(20, 22, 1, 1, "stone");
  painter.rect(33, 9, 1, 1, "dirt");
  fence(painter);
  placeScenery(painter, SCENERY);
}

/** Overgrown areas: center and radius. */
const OVERGROWN: readonly (readonly [number, number, number, number])[] = [
  [11.5, 6.5, 3.9, 3.9],
  [26.5, 5.5, 3.9, 2.9],
  [20.5, 18.5, 6.4, 1.9],
  [5.5, 21.5, 3.9, 2.9],
  [32.5, 19.5, 3.2, 3.9],
];

export const graveyard: SamplePlace = {
  build: buildGraveyard,
  // The paths have edges of bare earth.
  recipe: {
    paint,
    edges: { dirtStays: true, underneath: () => "dirt" },
    closed: [...furnitureCells(FURNITURE), ...cells("5,3 6,3 5,12 6,12 9,12 13,10 14,10 15,10")],
  },
  mood: {
    music: "sad",
    battleMusic: "battle",
    backdrop: "graveyard",
    ambience: "wind",
    ambienceVolume: 0.35,
    weather: { kind: "fog", intensity: 0.7 },
    lighting: { ambientColor: "#101a26", ambientOpacity: 0.18 },
  },
  extraEvents: () => [
    ...furnishings("map-graveyard", FURNITURE),
    landmark(
      "graveyard-gate",
      "Rusted Gate",
      [5, 12],
      "Rusted shut. The dead go round by the gap in the fence, and so can you.",
    ),
    landmark(
      "graveyard-angels",
      "Stone Angels",
      [5, 3],
      "Two angels, with a view of the gate. They were told that somebody would open it.",
    ),
    roamingEnemy("graveyard-early-shift", "Early Shift", 13, 18, {
      looks: "shambler",
      movement: "random",
      battleMode: "on-map",
      enemyIds: ["enemy-shambler", "enemy-crawler"],
    }),
    roamingEnemy("graveyard-late-shift", "Late Shift", 29, 14, {
      looks: "runner",
      movement: "patrol",
      battleMode: "on-map",
      enemyIds: ["enemy-runner", "enemy-runner", "enemy-crawler"],
    }),
    firstArrival("graveyard", {
      orin: [
        "Orin",
        "I know most of these names. I’d rather not fight anybody I’ve prescribed tea to. Let’s be quick.",
      ],
    }),
  ],
};
