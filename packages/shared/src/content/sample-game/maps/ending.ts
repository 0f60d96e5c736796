import { DEFAULT_SAMPLE_TITLE } from "../../../model/engine";
import type { MapEvent } from "../../../model/map-events";
import type { GameMap } from "../../../model/maps";
import { eventPage, mapEvent, themedProp } from "../../event-builders";
import type { MapPainter } from "../../new-project/verdant/map-painter";
import { paintTreeLine } from "../../new-project/verdant/open-country";
import { cells } from "../../written-cells";
import { says, tells } from "../writing/commands";
import { ALL_AROUND, landmark } from "../writing/landmarks";
import { addBoundary, createVisualMap, paintRectangle } from "../writing/map-builders";
import { villager } from "../writing/people";
import { placeScenery } from "../writing/scenery";
import type { SamplePlace } from "./sample-place";

export const NIGHT = { color: "#1b2440", opacity: 0.55 };
const DAWN = { color: "#ffd7a0", opacity: 0.14 };

/** Switches to night while the screen is black, so that players only see the change to dawn. */
const dawn = (): MapEvent =>
  mapEvent(
    "event-ending",
    "Ending Scene",
    12,
    8,
    [
      eventPage(
        "page-ending",
        [
          // Disables saving: a game loaded in the middle of this scene would start in daylight.
          { type: "enableSave", enabled: false },
          { type: "fadeOut", durationMs: 500 },
          { type: "tintScreen", ...NIGHT, durationMs: 0 },
          { type: "setWeather", weather: "fog", intensity: 0.35, durationMs: 0 },
          { type: "fadeIn", durationMs: 900 },
          says(
            "Elder Sumi",
            "They lay down, all of them at once, like people who have finally been told that they may. What did you say to him?",
            "elder",
          ),
          { type: "setWeather", weather: "none", intensity: 0, durationMs: 3500 },
          // Tints change color immediately, so the night fades out completely before the dawn's color fades in.
          { type: "tintScreen", ...NIGHT, opacity: 0, durationMs: 2000 },
          { type: "wait", durationMs: 2000 },
          // Sets the tint again without a fade. While the browser tab is hidden, the fade above pauses, but the wait
          // continues.
          { type: "tintScreen", ...DAWN, opacity: 0, durationMs: 0 },
          { type: "tintScreen", ...DAWN, durationMs: 2000 },
          tells(
            `“${DEFAULT_SAMPLE_TITLE}” ends here. The sample adventure is complete. Stay for breakfast, then take it apart and build your own.`,
          ),
          { type: "setSelfSwitch", key: "A", value: true },
          { type: "enableSave", enabled: true },
        ],
        { trigger: "map-enter", collision: false },
      ),
      // After the scene has played, loading a save doesn't play it again.
      eventPage(
        "page-ending-seen",
        [says("Elder Sumi", "Sit down, Tobble. Tonight it’s somebody else’s turn. I’ve checked.", "elder")],
        { name: "After the scene", conditions: [{ type: "self-switch", key: "A", value: true }] },
      ),
    ],
    { spriteAssetId: "asset-sprite-elder", animationAction: "interact" },
  );

const chronicle = (): MapEvent =>
  mapEvent(
    "event-ending-chronicle",
    "Memorial Wall",
    15,
    8,
    [
      eventPage("page-ending-chronicle", [
        tells("There is a new line on the wall. The dust of it is still on the ground."),
        { type: "scrollMap", direction: "west", distance: 6, speed: 4, waitForCompletion: true },
        {
          type: "scrollingText",
          lines: [
            "THE GRAVEYARD WATCH",
            "",
            "Tobble came late, and stayed.",
            "Lyra counted them down again.",
            "Orin closed their eyes.",
            "",
            "Isko of Red Spring stood one night,",
            "and it lasted forty years.",
            "",
            "The next watch has two names on it.",
          ],
          speed: 1.4,
        },
      ]),
    ],
    { spriteAssetId: "asset-prop-memorial-wall", interactionRange: 1 },
  );

export function buildEnding(): GameMap {
  const map = createVisualMap(
    "map-ending",
    "Dawn at Tobble’s Village",
    24,
    16,
    "tileset-village",
    "cutscene",
    1,
  );
  addBoundary(map, 44);
  paintRectangle(map, "ground", 0, 7, 24, 3, 63);
  map.events = [
    dawn(),
    chronicle(),
    themedProp(
      "prop-ending-banner-left",
      "Repaired Banner",
      7,
      8,
      "asset-prop-red-banner",
      "A new star. You can tell who sewed it by the fingerprints.",
      false,
    ),
    themedProp(
      "prop-ending-rations",
      "Victory Meal",
      17,
      11,
      "asset-prop-public-rations",
      "Turnip soup. You have never smelled anything better.",
    ),
  ];
  return map;
}

const SCENERY = {
  fountain: "10,2",
  cherry: "2,5 18,5",
  flowers: "5,11 15,3 2,11 21,10",
  // These thickets block the cells behind the lowest trees, where a character would be hidden.
  "low-thicket": "0,13 5,13 10,13 15,13 19,13",
  "leaf-drift": "1,9 17,9",
  lantern: "6,4 17,4",
  "Village Bench": "8,5 15,5",
};

function paint(painter: MapPainter): void {
  const { width } = painter;
  painter.rect(0, 7, width, 3, "dirt");
  // No tile has edges to three grounds, so the road also fills the cell beside the corner of the paving.
  painter.rect(20, 10, 1, 1, "dirt");
  paintTreeLine(painter, 8);
  painter.rect(7, 5, 10, 7, "stone");
  // The paving for the meal extends beyond the square.
  painter.rect(16, 10, 4, 2, "stone");
  placeScenery(painter, SCENERY);
}

export const ending: SamplePlace = {
  build: buildEnding,
  recipe: { paint, closed: cells("14,7 15,7 16,7") },
  entering: [{ type: "enableSave", enabled: true }],
  mood: { music: "ending", backdrop: "village", ambience: "wind", ambienceVolume: 0.15 },
  extraEvents: () => [
    landmark(
      "ending-west-road",
      "Road Home",
      [1, 8],
      "Your bed is down this road, and breakfast isn’t. To explore Red Spring again, load an earlier save.",
      { interactionRange: ALL_AROUND },
    ),
    landmark(
      "ending-east-road",
      "Road to the Gate",
      [22, 8],
      "For once, nobody has to stand at the gate. To explore Red Spring again, load an earlier save.",
      { interactionRange: ALL_AROUND },
    ),
    villager(
      "ending-amara",
      "Amara",
      8,
      10,
      "villager-1",
      "My uncle went back up the hill by himself. He shut the gate behind him.",
      { facing: "up" },
    ),
    villager("ending-pip", "Pip", 14, 10, "child", "I counted again. None! I counted none!", {
      movement: "random",
    }),
    villager(
      "ending-niko",
      "Niko",
      19,
      11,
      "merchant",
      "Breakfast is free today. I’m not writing it down, and you didn’t see me not writing it down.",
      { facing: "left", portrait: "merchant" },
    ),
    villager(
      "ending-aya",
      "Aya",
      12,
      11,
      "healer",
      "You’re in one piece! Nobody is ever in one piece. Sit down.",
      { facing: "up", portrait: "healer" },
    ),
    villager(
      "ending-toma",
      "Toma",
      6,
      9,
      "farmer",
      "The turnips are back in. Most of them went by themselves, out of habit.",
      { facing: "right" },
    ),
  ],
};
