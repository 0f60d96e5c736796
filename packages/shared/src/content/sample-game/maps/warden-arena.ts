import type { EventCommand } from "../../../model/commands";
import type { MapEvent } from "../../../model/map-events";
import type { GameMap } from "../../../model/maps";
import { eventPage, mapEvent, themedProp, withSprite } from "../../event-builders";
import type { MapPainter } from "../../new-project/verdant/map-painter";
import { cells } from "../../written-cells";
import { createGraveSealQuest } from "../database/story-records";
import { RELIEVED_SHEET } from "../furnishings/pictures";
import { begins, fights, goTo, ifInParty, says, tells, turnOn } from "../writing/commands";
import { type Furniture, furnishings, furnitureCells, furnitureSprite } from "../writing/furnish";
import { addBoundary, createVisualMap, setTile } from "../writing/map-builders";
import { placeScenery } from "../writing/scenery";
import { NIGHT } from "./ending";
import type { SamplePlace } from "./sample-place";

/** The map's first layout. `paint` below draws over it. */
function layOut(map: GameMap): void {
  addBoundary(map, 37);
  setTile(map, "details", 14, 3, 38, true);
  setTile(map, "details", 12, 3, 42, true);
  setTile(map, "details", 16, 3, 42, true);
  setTile(map, "details", 14, 10, 45, false);
}

/**
 * Changes to night while the screen fades out. Otherwise the village would be in daylight for a moment before the
 * dawn.
 */
const toTheDawn = (): EventCommand[] => [
  { type: "tintScreen", ...NIGHT, durationMs: 250 },
  goTo("map-ending", 10, 9),
];

const warden = (): MapEvent =>
  mapEvent(
    "event-grave-warden",
    "The Grave Warden",
    18,
    10,
    [
      eventPage(
        "page-warden-intro",
        [
          says(
            "The Grave Warden",
            "Another dawn, and another liar who says he has come to relieve me. I have buried nine. Who goes there?",
            "grave-warden",
          ),
          says("Tobble", "Tobble, Red Spring. I’m on the roster. Sorry I’m late.", "tobble"),
          ifInParty("actor-nadia", [
            says(
              "Nadia",
              "And you’re Isko. It’s in my book. You were only ever down for one night.",
              "nadia",
            ),
          ]),
          // Starts the quest for players who arrive without having signed the roster.
          ...begins(createGraveSealQuest()),
          fights("separate-arena", "enemy-grave-warden"),
          // The Warden drops his sigil, and the quest's reward includes it again.
          { type: "removeItem", itemId: "item-warden-sigil", amount: 1 },
          { type: "completeQuest", questId: "quest-grave-seal" },
          turnOn("switch-warden-defeated"),
          // Places the party in front of the Warden before the screen fades in.
          { type: "setEventLocation", target: { kind: "player" }, x: 15, y: 11, direction: "east" },
          // Waits until the Warden is visible.
          { type: "wait", durationMs: 700 },
          tells(
            "The Warden looks at your name on the roster for a long time. Then he looks at the door. “Relieved,” he says, as if it were a word for something warm, and sits down.",
          ),
          // Waits until the Warden has sat down, even if the player reads fast.
          { type: "wait", durationMs: 1800 },
          ...toTheDawn(),
        ],
        { trigger: "automatic" },
      ),
    ],
    {
      spriteAssetId: "asset-sprite-grave_warden-idle",
      shadowAssetId: "asset-shadow-boss",
      animationSetId: "grave_warden",
      animationAction: "idle",
      spriteScale: 1,
      facing: "left",
    },
  );

/** The Warden after the battle: he reads, and sits down. */
const relievedWarden = (): MapEvent =>
  mapEvent(
    "event-warden-relieved",
    "The Relieved Warden",
    18,
    11,
    [
      eventPage(
        "page-warden-relieved",
        [tells("He is asleep. It is the first time in forty years."), ...toTheDawn()],
        {
          conditions: [{ type: "switch", switchId: "switch-warden-defeated", value: true }],
        },
      ),
    ],
    {
      spriteAssetId: RELIEVED_SHEET,
      shadowAssetId: "asset-shadow-boss",
      animationAction: "sit-down",
    },
  );

export function buildArena(): GameMap {
  const map = createVisualMap(
    "map-warden-arena",
    "Grave Warden Arena",
    28,
    20,
    "tileset-battle-arena",
    "battle-arena",
    5,
  );
  map.combatMode = "separate-arena";
  layOut(map);
  map.events = [
    warden(),
    withSprite(
      themedProp(
        "prop-arena-banner",
        "Fallen Solidarity Banner",
        8,
        13,
        "asset-prop-red-banner",
        "The first banner of Red Spring. Moths have had the star.",
        false,
      ),
      furnitureSprite("torn-banner"),
    ),
    withSprite(
      themedProp(
        "prop-arena-monument",
        "Corrupted Unity Monument",
        14,
        4,
        "asset-prop-memorial-wall",
        "“TOGETHER”, it says, in a room for one.",
      ),
      furnitureSprite("name-niche"),
    ),
    withSprite(
      themedProp(
        "prop-arena-barricade",
        "Ruined Defensive Emplacement",
        20,
        13,
        "asset-prop-defense-barricade",
        "Built to keep the dead in. It has done its best.",
      ),
      furnitureSprite("fallen-spears"),
    ),
  ];
  return map;
}

const SCENERY = {
  shrine: "13,2",
  pillar: "5,4 22,4 5,13 22,13",
  stairs: "2,8",
  lantern: "11,4 17,4",
  "Broken Column": "4,7 24,8",
  // One grave for each person who claimed to relieve him.
  "Grave Monument": "8,6 10,5 18,5 20,6 9,15 11,16 14,17 17,16 19,15",
  "Corruption Vent": "14,10 20,8 11,12 17,13",
  "Arena Torch": "6,8 22,9 7,16 21,15",
  "Foreground Rubble": "4,12 23,12",
};

const FURNITURE: Furniture = { "wall-crest": "11,2 17,2", "wall-chains": "10,2 18,2" };

function paint(painter: MapPainter): void {
  const { width, height } = painter;
  painter.rect(0, 0, width, height, "wall");
  painter.blockRect(0, 0, width, height);
  for (let y = 2; y < height - 2; y++) {
    for (let x = 2; x < width - 2; x++) {
      if (((x - 14) / 12) ** 2 + ((y - 10) / 8) ** 2 <= 1) painter.room(x, y, 1, 1);
    }
  }
  // Alcoves for the lower pillars.
  for (const x of [4, 21]) painter.room(x, 15, 4, 2);
  // Blocks the cell at the top of the hall that is hidden behind the monument.
  painter.rect(14, 2, 1, 1, "wall");
  painter.blockRect(14, 2, 1, 1);
  painter.oval(14, 10, 5, 4, "stone");
  painter.rect(9, 9, 11, 3, "stone");
  painter.rect(13, 6, 3, 9, "stone");
  placeScenery(painter, SCENERY);
}

export const wardenArena: SamplePlace = {
  build: buildArena,
  recipe: { paint, closed: [...cells("13,4 15,4"), ...furnitureCells(FURNITURE)] },
  // Disables saving: a save here could leave a player in a battle that they can neither win nor leave.
  entering: [{ type: "enableSave", enabled: false }],
  mood: {
    music: "tense",
    battleMusic: "boss",
    backdrop: "dungeon",
    ambience: "cavern",
    weather: { kind: "ash", intensity: 0.4 },
    lighting: { ambientColor: "#2a1030", ambientOpacity: 0.25 },
  },
  extraEvents: () => [relievedWarden(), ...furnishings("map-warden-arena", FURNITURE)],
};
