/*
 * Defines the meeting hall, where the party can recruit Mateo and read three props about the
 * commune. `buildMeetingHall` adds these to the shared room, and `extraEvents` adds the furniture
 * and one more villager. The layout and the event positions are written separately but describe
 * the same room, so moving a prop can also mean changing the closed cells.
 */
import type { GameMap } from "../../../model/maps";
import { themedProp, withSprite } from "../../event-builders";
import { type Furniture, furnishings, furnitureSprite } from "../writing/furnish";
import { recruit, villager } from "../writing/people";
import { buildInterior, furnished, type House } from "./interior";
import type { SamplePlace } from "./sample-place";

function buildMeetingHall(): GameMap {
  // Leaving by the exit in column 9 leads to 31,24, the cell below the hall's door in the first
  // village layout. `relocateVillageEvents` replaces it with 30,26, below the door's final cell at
  // 30,25.
  const map = buildInterior("map-meeting-hall", "Red Spring People’s Hall", 9, 31, 24, 1, [
    [8, 4, 37],
    [9, 4, 37],
    [10, 4, 37],
    [2, 3, 46],
    [15, 3, 46],
  ]);
  // The memorial at 14,9 stands right below the inner wall, which covers columns 13 to 16 in rows
  // 6 to 8. The banner at 9,2 and the board at 4,2 are on cells that the layout closes.
  map.events.push(
    recruit(7, 10, {
      key: "mateo",
      name: "Mateo",
      joins:
        "I’ve guarded this doorway for six years, and nobody has ever wanted it. Show me one that somebody wants.",
      looksBack: "The light can have my doorway. It stands straighter, and it doesn’t eat.",
    }),
    withSprite(
      themedProp(
        "prop-hall-banner",
        "People’s Hall Banner",
        9,
        2,
        "asset-prop-red-banner",
        "One star for the spring, one thread for everybody who has sewn on it.",
        false,
      ),
      furnitureSprite("wall-banner"),
    ),
    withSprite(
      themedProp(
        "prop-hall-board",
        "Community Planning Board",
        4,
        2,
        "asset-prop-community-notice-board",
        "“1. The dead. 2. The roof.” Somebody has swapped the numbers, and somebody has swapped them back.",
      ),
      furnitureSprite("planning-board"),
    ),
    withSprite(
      themedProp(
        "prop-hall-memorial",
        "Community Memorial",
        14,
        9,
        "asset-prop-memorial-wall",
        "Six founders and five dates. Beside the sixth name, Isko, it says: “Took the graveyard watch for one night.”",
      ),
      furnitureSprite("honor-tablet"),
    ),
  );
  return map;
}

/**
 * The banners at 7,2 and 11,2 flank the readable one at 9,2, which uses the same sprite. Keep the
 * distances equal if one of them moves.
 */
const FURNITURE: Furniture = {
  "wall-banner": "7,2 11,2",
  window: "6,2 12,2",
  bench: "4,7 4,9",
  stove: "1,3",
  lectern: "6,5",
};

/** Benches for the audience, and a table for the speakers. */
const HOUSE = {
  partitions: [[13, 6, 4, 3]],
  scenery: {
    "whole-red-rug": "8,6",
    "council-table": "8,3",
    books: "14,2",
    "aid-crate": "11,10",
    "interior Detail 57": "1,11 16,11",
  },
  furniture: FURNITURE,
  closed: "14,3 15,3 8,2 9,2 10,2 3,2 4,2 5,2",
} as const satisfies House;

export const meetingHall: SamplePlace = {
  build: buildMeetingHall,
  recipe: furnished(HOUSE),
  mood: {
    music: "town",
    ambience: "market",
    ambienceVolume: 0.12,
    lighting: { ambientColor: "#ffb45c", ambientOpacity: 0.08 },
  },
  extraEvents: () => [
    ...furnishings("map-meeting-hall", FURNITURE),
    villager(
      "bren",
      "Bren",
      10,
      7,
      "farmer",
      "The meeting has lasted since the bell. So far we’ve agreed that it’s loud.",
      { facing: "up" },
    ),
  ],
};
