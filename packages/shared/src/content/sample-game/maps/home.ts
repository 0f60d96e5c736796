import type { MapEvent } from "../../../model/map-events";
import type { GameMap } from "../../../model/maps";
import { gives, hears, tells } from "../writing/commands";
import { eventPage, mapEvent, themedProp } from "../writing/event-builders";
import { buildInterior, furnished } from "./interior";
import type { SamplePlace } from "./sample-place";

function buildHome(): GameMap {
  const map = buildInterior("map-home", "Tobble’s Home", 9, 7, 8, 0, [
    [3, 3, 36],
    [11, 7, 37],
    [2, 9, 46],
    [6, 2, 42],
    [9, 7, 48],
  ]);
  map.events.push(
    mapEvent("event-home-bed", "Tobble’s Bed", 4, 4, [
      eventPage("page-home-bed", [
        { type: "restoreParty" },
        tells("You lie down for a moment. It turns into an hour, and the hour helps."),
      ]),
    ]),
    themedProp(
      "prop-home-pamphlets",
      "Community Pamphlets",
      6,
      9,
      "asset-prop-community-notice-board",
      "“Your Turn! Watches, Chores and Compost.” Tobble has got as far as “Your”.",
    ),
  );
  return map;
}

/** A chest that gives once: its own switch remembers. */
const tobblesChest = (): MapEvent =>
  mapEvent(
    "event-home-chest",
    "Tobble’s Chest",
    6,
    4,
    [
      eventPage("page-home-chest", [
        hears("chest", 0.85),
        gives("item-community-ration", 3),
        gives("item-healing-potion", 2),
        { type: "setSelfSwitch", key: "A", value: true },
        tells("Three rations, two potions and a note in your own hand: “For emergencies. Not for Tuesdays.”"),
      ]),
      eventPage("page-home-chest-open", [tells("Empty. It was an emergency.")], {
        conditions: [{ type: "self-switch", key: "A", value: true }],
        animationAction: "opening",
      }),
    ],
    { spriteAssetId: "asset-object-chest", animationAction: "closed" },
  );

export const home: SamplePlace = {
  build: buildHome,
  recipe: furnished(
    {
      "whole-round-rug": "8,6",
      bed: "3,3",
      fireplace: "13,1",
      table: "11,7",
      books: "2,8 10,2",
      barrel: "15,6",
      "crate-pile": "14,9",
      Mirror: "2,3",
      Candles: "7,3",
      "interior Detail 57": "5,3 15,4",
      Chair: "10,8 14,8",
    },
    { closed: "3,3 4,3 3,4 4,4 3,5 4,5" },
  ),
  mood: {
    music: "inn",
    ambience: "hearth",
    lighting: { ambientColor: "#ffb45c", ambientOpacity: 0.1 },
  },
  company: () => [tobblesChest()],
};
