/*
 * Chooses the drawings for modern scenery, first for the pack as a whole and then for four of its
 * places. The place tables reuse piece ids for quite different things, so that a `bed` can be a
 * parked car and a `fridge` a café. Only the picture changes: size and position still come from
 * the piece's record, and `sceneryPictures` throws an error if a replacement is larger than the
 * piece's cells. Pieces that a place doesn't list keep the general drawing.
 */
import * as cars from "../../../terrain/objects/cars";
import * as doors from "../../../terrain/objects/doorways";
import { metalDrum } from "../../../terrain/objects/drums";
import * as home from "../../../terrain/objects/home";
import { cabinet, goods, rack } from "../../../terrain/objects/racks";
import * as units from "../../../terrain/objects/shop-units";
import * as street from "../../../terrain/objects/street-furniture";
import * as houses from "../../../terrain/objects/town-houses";
import { streetTree } from "../../../terrain/objects/trees";
import * as work from "../../../terrain/objects/workplace";
import type { SceneryLooks } from "../scenery-pictures";

/**
 * Doors are put together from a frame and a leaf. Only `shop-door` uses the piece's color for
 * both. The others have a frame in a fixed color, so a new color in the records changes just the
 * leaf.
 */
export const MODERN_SCENERY_LOOKS: SceneryLooks = {
  bench: street.parkBench,
  bin: street.litterBin,
  lamppost: street.streetLight,
  planter: street.streetPlanter,
  "street-sign": street.streetSign,
  "shop-door": (paint) => doors.doorway(doors.plainFrame(paint), doors.glassLeaves(paint)),
  roadworks: street.roadworks,
  bed: home.doubleBed,
  sofa: home.sofa,
  // The piece's paint goes to the rack, while the goods have their own list of colors. The seed is
  // a constant, so this call is the same on every run.
  bookcase: (paint) =>
    rack(
      paint,
      goods(["book", "book", "book", "book", "jar"], ["red", "blue", "gold", "leaf", "plum", "bone"]),
      { seed: 8 },
    ),
  counter: home.kitchenCounter,
  fridge: home.fridge,
  "pot-plant": (paint) => home.housePlant(paint, "rust"),
  television: home.television,
  "flat-door": (paint) => doors.doorway(doors.plainFrame("cream"), doors.paintedLeaf(paint)),
  desk: work.officeDesk,
  "office-chair": work.officeChair,
  "filing-cabinet": (paint) => cabinet(paint, 4, 1, 16),
  "water-cooler": work.waterCooler,
  "office-plant": (paint) => home.housePlant(paint, "bone"),
  "server-rack": work.serverRack,
  whiteboard: work.whiteboard,
  "office-door": (paint) => doors.doorway(doors.plainFrame("steel"), doors.pushBarLeaf(paint, "blue")),
  // Built like the bookcase, but with other goods, colors and seed.
  aisle: (paint) =>
    rack(paint, goods(["can", "box", "bottle", "box"], ["ruby", "gold", "leaf", "blue", "ember", "teal"]), {
      seed: 12,
    }),
  till: work.checkout,
  freezer: work.chestFreezer,
  produce: work.produceStand,
  trolley: work.trolley,
  column: work.precinctColumn,
  "price-sign": work.priceSign,
  "precinct-door": (paint) => doors.doorway(doors.plainFrame("steel"), doors.glassLeaves(paint, "ruby")),
  chainlink: street.chainLinkFence,
  dumpster: street.dumpster,
  "oil-drum": (paint) => metalDrum(paint, { label: "bone" }),
  "fly-tipping": street.dumpedRubbish,
  "concrete-pillar": street.carParkPillar,
  "security-light": street.floodlights,
  ramp: street.carRamp,
  "fire-door": (paint) => doors.doorway(doors.plainFrame("slab"), doors.pushBarLeaf(paint, "leaf")),
  "kitchen-worktop": home.kitchenWorktop,
  oven: home.oven,
  "dining-table": home.diningTable,
  "wall-cupboard": home.wallCupboard,
};

/** On the high street, doors are house fronts and furniture is in shop windows. */
export const NORTHGATE_STREET_LOOKS: SceneryLooks = {
  "shop-door": houses.bakery,
  "flat-door": houses.terracedHouse,
  "office-door": houses.officeBlock,
  "precinct-door": houses.precinctEntrance,
  "fire-door": houses.closedShop,
  whiteboard: houses.hotel,
  bookcase: houses.bookshop,
  fridge: houses.cafe,
  "filing-cabinet": houses.bank,
  aisle: houses.chemist,
  television: houses.cinema,
  "server-rack": houses.repairShop,
  "office-plant": streetTree,
};

/**
 * Indoors, the street pieces become furnishings. `fire-door` has a fixed color here and ignores
 * the one in the records, unlike the two pieces above it, which still receive their paint.
 */
export const NORTHGATE_FLAT_LOOKS: SceneryLooks = {
  lamppost: home.standardLamp,
  "street-sign": home.picturesAndTable,
  "fire-door": () => home.planedDoor("#6e8a7a"),
};

/** In the precinct, every door is a shop front. */
export const NORTHGATE_PRECINCT_LOOKS: SceneryLooks = {
  "shop-door": units.clothesShop,
  "flat-door": units.toyShop,
  "office-door": units.shoeShop,
  "precinct-door": units.sweetShop,
  "fire-door": units.emptyUnit,
};

/** In the car park, cars and parking bays replace furniture. */
export const NORTHGATE_BACKLOT_LOOKS: SceneryLooks = {
  // The vehicles have fixed colors, because the paint passed in belongs to the furniture they
  // replace. `bayLine` is listed by name and does receive the paint of the server rack.
  bed: () => cars.carInBay("blue"),
  sofa: () => cars.carFromSide("ruby"),
  counter: () => cars.van("bone"),
  "server-rack": cars.bayLine,
};
