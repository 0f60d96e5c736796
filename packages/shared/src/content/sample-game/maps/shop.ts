/*
 * Defines Niko's shop: a room with a merchant who opens the store at once, and two props to read.
 * `buildShop` adds them to the shared room, and the recipe narrows that room with a wall on each
 * side. The store itself comes from `openNikosShop`, which the village's merchant uses too, so
 * both sell from one definition.
 */
import type { GameMap } from "../../../model/maps";
import { eventPage, mapEvent, themedProp, withSprite } from "../../event-builders";
import { type Furniture, furnishings, furnitureSprite } from "../writing/furnish";
import { openNikosShop } from "./field-supplies";
import { buildInterior, furnished, type House } from "./interior";
import type { SamplePlace } from "./sample-place";

function buildShop(): GameMap {
  // The exit leads to 19,8, which must stay equal to the pair in the arrivals table: there it
  // becomes 18,8, below the shop's relocated door.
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
      // Far enough to talk across the counter.
      interactionRange: 2.9,
    }),
    themedProp(
      "prop-shop-coop-crates",
      "Co-op Stock",
      4,
      9,
      "asset-prop-coop-crates",
      "Lamp oil, rope, lamp oil. One crate is marked “ORDER”, and nothing in it is.",
    ),
    withSprite(
      themedProp(
        "prop-shop-rations",
        "Community Rations",
        13,
        9,
        "asset-prop-public-rations",
        "“One each. Two if you’re going out there.”",
      ),
      furnitureSprite("ration-table"),
    ),
  );
  return map;
}

/**
 * `furnished` lays the floor over columns 1 to 16. The side walls then take column 1 and columns
 * 15 and 16, so furniture has columns 2 to 14.
 */
const FURNITURE: Furniture = {
  "tool-shelves": "2,3",
  "produce-bins": "5,3",
  "jar-rack": "7,3",
  "hanging-food": "10,2 12,2",
  "shop-front": "10,8",
  "relief-shelf": "4,6",
};

/** Shelves up to the ceiling, and a counter between Niko and his customers. */
const HOUSE = {
  partitions: [
    [1, 3, 1, 9],
    [15, 3, 2, 9],
  ],
  scenery: {
    "whole-round-rug": "8,9",
    "shop-counter": "10,4",
    barrel: "6,8 2,6",
    Clock: "9,2",
    "interior Detail 58": "2,10 2,11",
    "interior Detail 59": "14,6",
  },
  furniture: FURNITURE,
} as const satisfies House;

export const shop: SamplePlace = {
  build: buildShop,
  recipe: furnished(HOUSE),
  mood: {
    music: "shop",
    ambience: "hearth",
    ambienceVolume: 0.15,
    lighting: { ambientColor: "#ffcf7a", ambientOpacity: 0.06 },
  },
  extraEvents: () => furnishings("map-shop", FURNITURE),
};
