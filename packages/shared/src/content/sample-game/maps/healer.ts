import type { GameMap } from "../../../model/maps";
import { says } from "../writing/commands";
import { eventPage, mapEvent, themedProp } from "../writing/event-builders";
import { villager } from "../writing/people";
import { buildInterior, furnished } from "./interior";
import type { SamplePlace } from "./sample-place";

function buildHealer(): GameMap {
  const map = buildInterior("map-healer", "Aya’s Healing House", 9, 32, 8, 3, [
    [3, 3, 36],
    [3, 8, 36],
    [6, 3, 50],
    [6, 8, 50],
    [10, 2, 51],
  ]);
  map.events.push(
    mapEvent(
      "event-healer-aya",
      "Healer Aya",
      8,
      6,
      [
        eventPage("page-healer-aya", [
          { type: "restoreParty" },
          says("Aya", "All mended. No, don’t thank me. Thank me by not coming back tonight.", "healer"),
        ]),
      ],
      { spriteAssetId: "asset-sprite-healer", animationAction: "idle" },
    ),
    themedProp(
      "prop-clinic-aid",
      "Clinic Aid Station",
      12,
      9,
      "asset-prop-mutual-aid-station",
      "Bandages, rolled by whoever had a hand free. Some of them are clearly Pip’s.",
    ),
    themedProp(
      "prop-clinic-poster",
      "Mutual-aid Chart",
      5,
      2,
      "asset-prop-worker-poster",
      "“If you can read this, you can carry one end of a stretcher.”",
      false,
    ),
  );
  return map;
}

export const healer: SamplePlace = {
  build: buildHealer,
  recipe: furnished(
    {
      "whole-round-rug": "9,7",
      "clinic-bed": "3,3 3,8",
      "medicine-cabinet": "14,2",
      table: "10,3",
      books: "8,2",
      barrel: "16,9",
      Candles: "2,6",
      "interior Detail 57": "1,3 16,6 6,10",
    },
    { closed: "4,3 4,2 5,2 6,2" },
  ),
  mood: {
    music: "inn",
    ambience: "wind",
    ambienceVolume: 0.12,
    lighting: { ambientColor: "#bfe8d0", ambientOpacity: 0.08 },
  },
  company: () => [
    villager(
      "survivor",
      "Wounded Farmhand",
      6,
      4,
      "survivor",
      "A medic carried me out of the forest and went straight back in. He said he’d left his patience there.",
      { facing: "left" },
    ),
  ],
};
