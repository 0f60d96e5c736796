import type { GameMap } from "../../../model/maps";
import { themedProp } from "../writing/event-builders";
import { recruit, villager } from "../writing/people";
import { buildInterior, furnished } from "./interior";
import type { SamplePlace } from "./sample-place";

function buildMeetingHall(): GameMap {
  const map = buildInterior("map-meeting-hall", "Red Spring People’s Hall", 9, 31, 24, 1, [
    [8, 4, 37],
    [9, 4, 37],
    [10, 4, 37],
    [2, 3, 46],
    [15, 3, 46],
  ]);
  map.events.push(
    recruit(7, 10, {
      key: "mateo",
      name: "Mateo",
      joins:
        "I’ve guarded this doorway for six years, and nobody has ever wanted it. Show me one that somebody wants.",
      looksBack: "The light can have my doorway. It stands straighter, and it doesn’t eat.",
    }),
    themedProp(
      "prop-hall-banner",
      "People’s Hall Banner",
      9,
      2,
      "asset-prop-red-banner",
      "One star for the spring, one thread for everybody who has sewn on it.",
      false,
    ),
    themedProp(
      "prop-hall-board",
      "Community Planning Board",
      4,
      5,
      "asset-prop-community-notice-board",
      "“1. The dead. 2. The roof.” Somebody has swapped the numbers, and somebody has swapped them back.",
    ),
    themedProp(
      "prop-hall-memorial",
      "Community Memorial",
      14,
      9,
      "asset-prop-memorial-wall",
      "Six founders and five dates. Beside the sixth name, Isko, it says: “Took the graveyard watch for one night.”",
    ),
  );
  return map;
}

export const meetingHall: SamplePlace = {
  build: buildMeetingHall,
  recipe: furnished(
    {
      "whole-red-rug": "8,6",
      "council-table": "8,3",
      books: "2,8 14,2 1,2",
      "aid-crate": "12,10",
      barrel: "16,6",
      Candles: "6,3 13,3",
      "interior Detail 57": "1,5 16,3",
    },
    { closed: "8,2 9,2 10,2" },
  ),
  mood: {
    music: "town",
    ambience: "market",
    ambienceVolume: 0.12,
    lighting: { ambientColor: "#ffb45c", ambientOpacity: 0.08 },
  },
  company: () => [
    villager(
      "bren",
      "Bren",
      12,
      6,
      "farmer",
      "The meeting has lasted since the bell. So far we’ve agreed that it’s loud.",
      { facing: "up" },
    ),
  ],
};
