import type { GameMap } from "../../../model/maps";
import { eventPage, mapEvent, themedProp } from "../writing/event-builders";
import { openNikosShop } from "./field-supplies";
import { buildInterior, furnished } from "./interior";
import type { SamplePlace } from "./sample-place";

function buildShop(): GameMap {
  const map = buildInterior("map-shop", "Niko’s Supply Shop", 9, 19, 8, 1, [
    [10, 5, 43],
    [11, 5, 43],
    [3, 4, 47],
    [6, 2, 51],
    [14, 3, 42],
  ]);
  map.events.push(
    mapEvent("event-shop-niko", "Merchant Niko", 11, 7, [eventPage("page-shop-niko", [openNikosShop()])], {
      spriteAssetId: "asset-sprite-merchant",
      animationAction: "idle",
    }),
    themedProp(
      "prop-shop-coop-crates",
      "Co-op Stock",
      4,
      9,
      "asset-prop-coop-crates",
      "Lamp oil, rope, lamp oil. One crate is marked “ORDER”, and nothing in it is.",
    ),
    themedProp(
      "prop-shop-rations",
      "Community Rations",
      13,
      9,
      "asset-prop-public-rations",
      "“One each. Two if you’re going out there.”",
    ),
  );
  return map;
}

export const shop: SamplePlace = {
  build: buildShop,
  recipe: furnished({
    "whole-round-rug": "8,8",
    "shop-counter": "10,4",
    "market-produce": "3,3",
    barrel: "6,8 2,6 15,6",
    "crate-pile": "14,2",
    books: "7,2",
    Clock: "9,3",
    "interior Detail 58": "1,10 2,10",
    "interior Detail 59": "16,10",
  }),
  mood: {
    music: "shop",
    ambience: "hearth",
    ambienceVolume: 0.15,
    lighting: { ambientColor: "#ffcf7a", ambientOpacity: 0.06 },
  },
};
