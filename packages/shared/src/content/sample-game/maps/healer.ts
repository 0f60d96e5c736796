/*
 * Defines the healer's house as one record that `createPlace` turns into a finished map.
 * `buildHealer` takes the shared room with its exit and adds Aya, who restores the party, and two
 * props to read. The recipe paints the room and says which cells are blocked. One furniture table
 * feeds both the blocked cells and the furniture events, so the two can't drift apart.
 */
import type { GameMap } from "../../../model/maps";
import { eventPage, mapEvent, themedProp, withSprite } from "../../event-builders";
import { says } from "../writing/commands";
import { type Furniture, furnishings, furnitureSprite } from "../writing/furnish";
import { villager } from "../writing/people";
import { buildInterior, furnished, type House } from "./interior";
import type { SamplePlace } from "./sample-place";

function buildHealer(): GameMap {
  // 9 is the column of the exit, and 32,8 is the village cell it leads to. `relocateVillageEvents`
  // looks for exactly that pair and turns it into 32,14, just below the healer's door. With
  // another pair here, the redirect wouldn't match.
  const map = buildInterior("map-healer", "Aya’s Healing House", 9, 32, 8, 3, [
    [3, 3, 36],
    [3, 8, 36],
    [6, 3, 50],
    [6, 8, 50],
    [10, 2, 51],
  ]);
  // Appends to the list, because `buildInterior` has already put the exit in it.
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
    withSprite(
      themedProp(
        "prop-clinic-aid",
        "Clinic Aid Station",
        12,
        9,
        "asset-prop-mutual-aid-station",
        "Bandages, rolled by whoever had a hand free. Some of them are clearly Pip’s.",
      ),
      furnitureSprite("aid-counter"),
    ),
    withSprite(
      themedProp(
        "prop-clinic-poster",
        "Mutual-aid Chart",
        5,
        2,
        "asset-prop-worker-poster",
        "“If you can read this, you can carry one end of a stretcher.”",
        false,
      ),
      furnitureSprite("chart"),
    ),
  );
  return map;
}

const FURNITURE: Furniture = {
  "wash-stand": "2,3",
  "folding-screen": "3,7",
  "drying-herbs": "7,2 10,2",
  window: "3,2 9,2",
};

/** White walls, a tiled floor, and a screen between the beds. */
const HOUSE = {
  walls: "Plaster Wall",
  floors: [[1, 3, 5, 9, "Kitchen Floor"]],
  partitions: [
    [16, 3, 1, 9],
    [11, 5, 5, 3],
  ],
  scenery: {
    "whole-round-rug": "6,5",
    "clinic-bed": "3,3 3,8",
    "medicine-cabinet": "14,2",
    books: "12,2",
    barrel: "10,3",
    Chair: "5,9",
    "interior Detail 57": "1,11 15,10 6,11",
  },
  furniture: FURNITURE,
  closed: "4,3 4,2 5,2 6,2 12,3 13,3 14,3 15,3",
} as const satisfies House;

/**
 * `createPlace` merges this light over the map's own, so `followTimeOfDay` stays false as
 * `buildInterior` set it.
 */
export const healer: SamplePlace = {
  build: buildHealer,
  recipe: furnished(HOUSE),
  mood: {
    music: "inn",
    ambience: "wind",
    ambienceVolume: 0.12,
    lighting: { ambientColor: "#bfe8d0", ambientOpacity: 0.08 },
  },
  extraEvents: () => [
    ...furnishings("map-healer", FURNITURE),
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
