/*
 * Defines the player's home: a bed that restores the party, pamphlets to read, and a chest that
 * gives its supplies once. `buildHome` creates the room with the bed and the pamphlets, while the
 * chest and the furniture come from `extraEvents`, which `createPlace` appends afterwards. The
 * recipe paints the same room and blocks the cells of walls and furniture.
 */
import type { MapEvent } from "../../../model/map-events";
import type { GameMap } from "../../../model/maps";
import { eventPage, mapEvent, themedProp, withSprite } from "../../event-builders";
import { gives, playsSound, tells } from "../writing/commands";
import { type Furniture, furnishings, furnitureSprite } from "../writing/furnish";
import { buildInterior, furnished, type House } from "./interior";
import type { SamplePlace } from "./sample-place";

function buildHome(): GameMap {
  // The id matters beyond its name: `buildInterior` picks the "house" template for exactly
  // "map-home", and "interior" for other ids. The exit leads to 7,8, which `relocateVillageEvents`
  // changes to 6,11, below the relocated front door.
  const map = buildInterior("map-home", "Tobble’s Home", 9, 7, 8, 0, [
    [3, 3, 36],
    [11, 7, 37],
    [2, 9, 46],
    [6, 2, 42],
    [9, 7, 48],
  ]);
  // The bed's event is at 4,4, one of the six cells that the layout closes for the bed (columns 3
  // and 4, rows 3 to 5). Players can't stand on it, so they must reach it from beside the bed.
  map.events.push(
    mapEvent(
      "event-home-bed",
      "Tobble’s Bed",
      4,
      4,
      [
        eventPage("page-home-bed", [
          { type: "restoreParty" },
          tells("You lie down for a moment. It turns into an hour, and the hour helps."),
        ]),
      ],
      // The bed can be used from its foot and from both sides.
      { interactionRange: 2.8 },
    ),
    withSprite(
      themedProp(
        "prop-home-pamphlets",
        "Community Pamphlets",
        6,
        9,
        "asset-prop-community-notice-board",
        "“Your Turn! Watches, Chores and Compost.” You have got as far as “Your”.",
      ),
      furnitureSprite("pamphlet-table"),
    ),
  );
  return map;
}

/** A chest that can be opened once, because it sets its own self-switch. */
const tobblesChest = (): MapEvent =>
  mapEvent(
    "event-home-chest",
    "Tobble’s Chest",
    6,
    3,
    [
      eventPage("page-home-chest", [
        playsSound("chest", 0.85),
        gives("item-community-ration", 3),
        gives("item-healing-potion", 2),
        { type: "setSelfSwitch", key: "A", value: true },
        tells("Three rations, two potions and a note in your own hand: “For emergencies. Not for Tuesdays.”"),
      ]),
      eventPage("page-home-chest-open", [tells("Empty. It was an emergency.")], {
        name: "Open",
        conditions: [{ type: "self-switch", key: "A", value: true }],
        animationAction: "opening",
      }),
    ],
    { spriteAssetId: "asset-object-chest", animationAction: "closed" },
  );

const FURNITURE: Furniture = {
  wardrobe: "1,3",
  "coat-hooks": "5,2",
  stove: "8,3",
  "wall-shelf": "10,2",
  window: "12,2 16,2",
  armchair: "15,6",
  "supper-table": "12,8",
};

/** A bedroom, a kitchen and a reading corner. */
const HOUSE = {
  partitions: [
    [7, 3, 1, 3],
    [1, 7, 4, 3],
  ],
  scenery: {
    "whole-red-rug": "10,6",
    bed: "3,3",
    fireplace: "13,1",
    books: "2,8",
    barrel: "16,10",
    "crate-pile": "14,9",
    Mirror: "7,5",
    "interior Detail 57": "1,11",
    "interior Detail 60": "6,11",
  },
  furniture: FURNITURE,
  closed: "3,3 4,3 3,4 4,4 3,5 4,5",
} as const satisfies House;

/**
 * `furnished` blocks every cell of a partition: [1, 7, 4, 3] covers columns 1 to 4 in rows 7 to 9.
 * No `ambienceVolume` is given, so the hearth plays at the default of 0.3.
 */
export const home: SamplePlace = {
  build: buildHome,
  recipe: furnished(HOUSE),
  mood: {
    music: "inn",
    ambience: "hearth",
    lighting: { ambientColor: "#ffb45c", ambientOpacity: 0.1 },
  },
  extraEvents: () => [tobblesChest(), ...furnishings("map-home", FURNITURE)],
};
