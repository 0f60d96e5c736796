import type { MapEvent } from "../../../model/map-events";
import type { GameMap } from "../../../model/maps";
import type { MapPainter } from "../../new-project/verdant/map-painter";
import { fights, goTo, says, tells, turnOn } from "../writing/commands";
import { eventPage, mapEvent, themedProp } from "../writing/event-builders";
import { addBoundary, createVisualMap, paintRectangle, setTile } from "../writing/map-builders";
import { firstArrival } from "../writing/people";
import { prowler } from "../writing/prowler";
import { cells, dress } from "../writing/scenery";
import type { SamplePlace } from "./sample-place";
import { wayOut } from "./way-out";

/** The plan that the graves were first drawn on; the recipe below paints over it. */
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
            turnOn("switch-catacombs-unlocked"),
            tells("The key turns without a sound. Somebody has oiled this lock every night for forty years."),
            intoTheCatacombs(),
          ],
          elseCommands: [
            tells("Locked. A tag hangs from the handle: “Key is with Toma, in the fields. Ask nicely.”"),
          ],
        },
      ]),
      eventPage("page-crypt-open", [intoTheCatacombs()], {
        animationAction: "opening",
        conditions: [{ type: "switch", switchId: "switch-catacombs-unlocked", value: true }],
      }),
    ],
    { spriteAssetId: "asset-object-door", animationAction: "closed" },
  );

export function buildGraveyard(): GameMap {
  const map = createVisualMap("map-graveyard", "Old Graveyard", 38, 28, "tileset-graveyard", "custom");
  layOut(map);
  map.events = [
    wayOut("graveyard-return", "Return to Forest", [1, 14], goTo("map-forest", 39, 15)),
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
    themedProp(
      "prop-graveyard-poster",
      "Faded Defense Notice",
      8,
      12,
      "asset-prop-worker-poster",
      "“GRAVEYARD WATCH. One night only. You will be relieved at dawn. Sign here.” One signature, and forty years of rain.",
      false,
    ),
  ];
  return map;
}

const SCENERY = {
  pillar: "19,7",
  crypt: "31,5",
  gate: "4,10",
  grave: "10,9 13,9 10,5 13,5 16,4 25,4 28,8 25,17 22,18 16,17 19,18 32,18 35,18",
  "dead-tree": "1,2 6,3 34,10 7,18 31,22 21,0",
  "broken-wall": "1,20 14,25 27,1 34,2 24,25",
  lantern: "15,11 26,11",
  rocks: "3,24",
  flowers: "29,11",
  "Tall Headstone": "8,7 24,7 35,15 5,20 9,22 33,25 17,2 22,21",
  "Grave Marker": "5,7 7,5 27,6 34,20 36,21 11,25 12,2 25,23 30,25 3,17 16,21",
  "Mossy Tomb": "15,19 24,19 3,7 29,17 7,25",
  "Stone Angel": "22,8 17,8 36,8",
  "Guardian Statue": "30,9 34,9",
  "Memorial Flowers": "14,12 11,6 23,18",
  Candles: "29,8 35,9 26,5 20,19",
  "Broken Monument": "19,3 34,16 20,25",
  "Corrupted Grave": "23,9 16,9 28,4 18,17",
  "Iron Fence": "1,12 2,12 3,12",
  "Broken Fence": "10,12 11,12 13,16 14,16 25,16 26,16 36,13",
};

function paint(painter: MapPainter): void {
  painter.rect(0, 0, painter.width, painter.height, "dirt");
  painter.path(cells("0,14 12,14 19,14 30,14 32,9"), 1.2, "stone");
  painter.path(cells("12,14 12,21 20,23 28,21 28,14"), 0.85, "stone");
  painter.oval(20, 12, 4.5, 3.8, "stone");
  for (let x = 2; x < painter.width - 1; x++) for (const y of [1, 26]) painter.piece("Iron Fence", x, y);
  dress(painter, SCENERY);
}

export const graveyard: SamplePlace = {
  build: buildGraveyard,
  // Nothing grows here: the paths end in bare earth.
  recipe: { paint, edges: { dirtStays: true, underneath: () => "dirt" } },
  mood: {
    music: "sad",
    battleMusic: "battle",
    backdrop: "graveyard",
    ambience: "wind",
    ambienceVolume: 0.35,
    weather: { kind: "fog", intensity: 0.7 },
    lighting: { ambientColor: "#101a26", ambientOpacity: 0.18 },
  },
  company: () => [
    prowler("graveyard-early-shift", "Early Shift", 13, 18, {
      looks: "shambler",
      movement: "random",
      battleMode: "on-map",
      enemyIds: ["enemy-shambler", "enemy-crawler"],
    }),
    prowler("graveyard-late-shift", "Late Shift", 29, 14, {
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
