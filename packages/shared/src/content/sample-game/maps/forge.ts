import type { GameMap } from "../../../model/maps";
import { eventPage, mapEvent, themedProp } from "../../event-builders";
import { says } from "../writing/commands";
import { type Furniture, furnishings } from "../writing/furnish";
import { recruit } from "../writing/people";
import { buildInterior, furnished, type House } from "./interior";
import type { SamplePlace } from "./sample-place";

function buildForge(): GameMap {
  const map = buildInterior("map-forge", "Dain’s Workshop", 9, 8, 24, 5, [
    [2, 3, 52],
    [4, 3, 54],
    [6, 3, 40],
    [12, 3, 49],
    [15, 3, 50],
  ]);
  map.events.push(
    recruit(6, 6, {
      key: "rosa",
      name: "Rosa",
      facing: "left",
      joins:
        "You’re going out to the dead with a borrowed sword? No. You’re going with a borrowed sword and me.",
      looksBack: "I left a flame going. Dain always lets it go out, and then he writes a poem about it.",
    }),
    mapEvent(
      "event-blacksmith-dain",
      "Blacksmith Dain",
      12,
      6,
      [
        eventPage("page-blacksmith", [
          says("Dain", "Swords are by the wall and coats are on the stands. Courage you bring yourself."),
          {
            type: "openShop",
            title: "Dain’s Forge",
            itemIds: ["item-village-sword", "item-guard-vest"],
          },
        ]),
      ],
      { spriteAssetId: "asset-sprite-blacksmith", animationAction: "idle" },
    ),
    themedProp(
      "prop-forge-tools",
      "Shared Tool Rack",
      4,
      8,
      "asset-prop-workshop-rack",
      "Every tool has somebody’s initials on it, and somebody else’s after those.",
    ),
    themedProp(
      "prop-forge-armory",
      "Community Armory",
      13,
      9,
      "asset-prop-community-armory",
      "Swords for everybody, shields for whoever gets up first.",
    ),
  );
  return map;
}

const FURNITURE: Furniture = {
  "armor-stand": "9,3 10,3",
  "quenching-trough": "14,7",
  "coal-heap": "15,5",
  grindstone: "8,8",
  "work-bench": "3,10",
};

/** Stone floor and walls, because of the sparks. */
const HOUSE = {
  ground: "floor",
  walls: "Stone Wall",
  partitions: [[1, 5, 5, 3]],
  scenery: {
    "forge-hearth": "13,2",
    "tool-rack": "3,2",
    "weapon-rack": "6,2",
    barrel: "16,10 16,9",
    "crate-pile": "1,2",
  },
  furniture: FURNITURE,
  // Both ends of the shared rack.
  closed: "3,8 5,8",
} as const satisfies House;

export const forge: SamplePlace = {
  build: buildForge,
  recipe: furnished(HOUSE),
  mood: {
    music: "town",
    ambience: "machinery",
    ambienceVolume: 0.25,
    lighting: { ambientColor: "#ff7a2c", ambientOpacity: 0.14 },
  },
  extraEvents: () => furnishings("map-forge", FURNITURE),
};
