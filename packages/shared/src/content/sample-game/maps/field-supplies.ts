import type { EventCommand } from "../../../model/commands";

/** The shop that Niko runs at his stall and at his counter. */
export const openNikosShop = (): EventCommand => ({
  type: "openShop",
  title: "Niko’s Field Supplies",
  itemIds: [
    "item-healing-potion",
    "item-purifying-salts",
    "item-community-ration",
    "item-first-aid-kit",
    "item-village-sword",
    "item-guard-vest",
  ],
});
