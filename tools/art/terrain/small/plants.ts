/*
 * Draws plants, roots and treetops as map tiles and lists them in PLANTS, a table of drawing
 * functions by tile name. Nothing is painted until an entry is called. A picture made for one cell
 * starts from cell() and is built from back to front, since later calls paint over earlier ones.
 * Larger trees either go through small(), which trims and shrinks them, or keep their scale and
 * are cut down with crop().
 */
import type { Paint } from "../../drawing/paints";
import { contourTile, insetOutline } from "../contour";
import { pond } from "../contour-styles";
import { corners } from "../corners";
import { water } from "../materials";
import { flowerbox } from "../objects/facade";
import { foliage } from "../objects/foliage";
import { fern, root } from "../objects/ground-cover";
import { bush, flowers, reeds, tallgrass } from "../objects/plants";
import { box, drum } from "../objects/shapes";
import { deadtree, pine, tree } from "../objects/trees";
import { Surface } from "../surface";
import { TILE } from "../tile-size";
import { cell, type Draw, type SmallThings, small } from "./small-thing";

/** Base, height and bend of each stalk of a plant, from back to front. */
const STALKS = [
  [8, 14, -2],
  [23, 13, 2],
  [15, 19, 0],
  [11, 17, -3],
  [20, 18, 3],
  [6, 9, -3],
  [26, 9, 3],
  [16, 12, 1],
] as const;

/** A plant of single stalks, each with two leaves and a head. */
function stalks(ramp: Paint, head: readonly string[], headRamp: Paint): Surface {
  const result = cell();
  STALKS.forEach(([x, height, bend], index) => {
    // The feet step down through 23, 25, 27 and 29 and then start again at 23. The first stalk has
    // x 8, height 14 and bend -2, so it runs from (8, 23) to (6, 9).
    const foot = 23 + (index % 4) * 2;
    const [topX, topY] = [x + bend, foot - height];
    result.line(x, foot, topX, topY, ramp, index % 2 ? 3 : 4);
    result.line(x, foot - 4, x - 3, foot - 7, ramp, 4).line(x, foot - 6, x + 3, foot - 9, ramp, 2);
    // The first row of the head sets its width, so the head must have at least one row. A row of
    // three pixels starts one pixel left of the tip.
    result.stamp(topX - Math.floor(head[0]!.length / 2), topY - 2, head, headRamp);
  });
  return result.contact(17, 28, 11, 2);
}

/** A vine that continues in the next cell. */
function vines(): Surface {
  const result = cell();
  for (const [start, lift] of [
    [8, 0],
    [22, 2],
  ] as const) {
    for (let x = 0; x < TILE; x++) {
      // One full wave spans the cell, so the height at the right edge leads into the height at the
      // left edge of the next cell. The lift of 2 shifts the second vine by 16 pixels, so the two
      // do not run in parallel.
      const y = start + 4 * Math.sin(((x + lift * 8) / TILE) * 2 * Math.PI);
      result.rect(x, y, 1, 2, "leaf", (_, j) => (j ? 2 : 5));
      if (x % 5 === 2) result.stamp(x - 2, y - 4, [".54.", "5443", ".32."], "leaf");
      if (x % 5 === 4) result.stamp(x - 2, y + 2, [".54.", "4432", ".2.."], "leaf");
    }
  }
  return result;
}

function bramble(): Surface {
  const result = cell();
  for (const [x, radius, height] of [
    [10, 8, 17],
    [21, 9, 20],
    [16, 12, 12],
  ] as const) {
    for (let step = 0; step <= 24; step++) {
      // Half a turn in 24 steps makes an arch that starts and ends at y 27. The first one rises
      // from x 2 to its top at (10, 10) and comes down at x 18.
      const turn = (step / 24) * Math.PI;
      const [px, py] = [x - Math.cos(turn) * radius, 27 - Math.sin(turn) * height];
      result.rect(px, py, 2, 2, "bark", (i, j) => (i + j === 0 ? 4 : 2));
      // Thorns come at steps 1, 5, 9 and so on, and switch between the left and right side of the
      // stem.
      if (step % 4 === 1) result.put(px + (step % 8 === 1 ? -1 : 2), py - 1, "bone", 4);
      if (step % 6 === 3) result.stamp(px - 1, py + 1, [".4.", "432"], "leaf");
    }
  }
  for (const [x, y] of corners("6,12 18,9 25,14 12,18 21,20")) result.stamp(x, y, ["54", "32"], "ruby");
  return result.contact(17, 28, 13, 2);
}

/** An old trunk, open at its side, with a few green shoots. */
function hollowTree(): Surface {
  const result = cell();
  result.poly(corners("8,3 12,7 15,2 19,6 23,3 23,21 28,29 20,27 11,28 4,29 8,21"), "wood", (x) =>
    x < 11 ? 5 : x < 17 ? 4 : x < 21 ? 3 : 2,
  );
  for (const x of [10, 13, 21]) result.line(x, 9, x, 24, "wood", 2);
  result.ball(16, 16, 4.5, 7, "night", (a) => (a > 0.5 ? 2 : 0));
  // The outline comes before the shoots, so the leaves lie over the contour of the trunk and get
  // none of their own.
  result.outline();
  result.stamp(5, 4, [".454", "4443", ".32."], "leaf").stamp(21, 6, ["454.", "4443", ".32."], "leaf");
  return result.contact(18, 28, 12, 3);
}

/** Half of a treetop. Two tiles side by side form the whole. */
function crownHalf(left: number): Surface {
  // Both halves paint the same whole crown with the same values, so they meet at the cut. The
  // outline is made before the crop; otherwise a contour would run down the middle of the tree.
  const crown = new Surface(TILE * 2, TILE);
  foliage(
    crown,
    [
      [13, 19, 11],
      [51, 19, 11],
      [25, 13, 11],
      [39, 13, 11],
      [32, 20, 11],
    ],
    "leaf",
    4,
  );
  return crown.outline().crop(left, 0, TILE, TILE);
}

/** Reeds where the water begins. */
function pondEdge(): Surface {
  // A constant named water would hide the imported function that this same line calls, hence the
  // underscore.
  const water_ = contourTile(insetOutline(0b11111000, 8, 10), 0, pond(null, water(), "turf"));
  return water_.blit(reeds(1), 0, -2);
}

function flowerBox(): Surface {
  const result = cell();
  box(result, 2, 15, 28, 4, 11, "wood", { boards: 7 });
  result.outline();
  flowerbox(result, 3, 14, 28);
  flowerbox(result, 4, 17, 26);
  return result.rect(2, 19, 28, 1, "wood", 5).contact(17, 27, 15, 3);
}

function wreath(): Surface {
  const result = cell();
  for (let leaf = 0; leaf < 26; leaf++) {
    // Leaves 0 to 12 form the outer ring and 13 to 25 the inner one. A step is about 0.48 radians,
    // so the extra 0.24 puts the inner leaves in the gaps of the outer ring.
    const turn = (leaf / 13) * 2 * Math.PI + (leaf > 12 ? 0.24 : 0);
    const reach = leaf > 12 ? 8 : 11;
    const [x, y] = [16 + Math.cos(turn) * reach, 14 + Math.sin(turn) * reach * 0.9];
    result.stamp(x - 2, y - 1, leaf % 2 ? [".54.", "4432", ".21."] : ["454.", "4321", ".1.."], "leaf");
  }
  for (const [x, y, ramp] of [
    [7, 5, "bone"],
    [22, 8, "bone"],
    [4, 14, "violet"],
    [23, 18, "violet"],
    [14, 1, "violet"],
  ] as const) {
    result.stamp(x, y, [".55.", "5xx5", ".44."], ramp, { x: ["gold", 4] });
  }
  result.stamp(11, 20, ["444.444", "4343434", ".4.3.4.", "33...33", "3.....3"], "ruby");
  return result.contact(17, 26, 11, 2);
}

/**
 * This constant must stand above PLANTS, because the table calls it while it is being built.
 */
const roots =
  (ramp: Paint): Draw =>
  () => {
    const result = cell();
    root(result, -3, 7, 30, 2, ramp);
    root(result, 5, 16, 30, 5, ramp);
    root(result, -4, 25, 26, 1, ramp);
    return result.outline({ lit: 1, dark: 0 });
  };

function charredTree(): Surface {
  const result = deadtree(5, "asphalt");
  // These positions belong to the large tree, so the embers must be painted before small() shrinks
  // it.
  for (const [x, y] of corners("45,80 49,88 47,95 52,84 44,70")) result.rect(x, y, 3, 4, "fire", 3);
  return result;
}

export const PLANTS: SmallThings = {
  "Flower Patch": () => flowers(2, "pink"),
  Flowers: () => flowers(2, "gold"),
  "Tall Grass": () => tallgrass(3),
  Bush: () => bush(46),
  Mushrooms: () => mushrooms(),
  Reeds: () => reeds(1),
  "Dead Plants": () => stalks("straw", ["4.4", ".3."], "straw"),
  "Corrupted Plants": () => stalks("violet", [".65.", "6554", ".43."], "violet"),
  "Wild Herbs": () => stalks("leaf", ["5.5.5", ".555."], "gold"),
  Fern: () => {
    const result = cell();
    fern(result, 16, 27, 15);
    return result.contact(17, 28, 9, 2);
  },
  Vines: vines,
  Bramble: bramble,
  "Pond Edge": pondEdge,
  "Corrupted Roots": roots("violet"),
  "Foreground Roots": roots("wood"),
  "Flower Box": flowerBox,
  "Memorial Flowers": wreath,
  "Tree Trunk": small(() => tree(2)),
  "Tree Canopy Left": () => crownHalf(0),
  "Tree Canopy Right": () => crownHalf(TILE),
  "Pine Canopy": small(() => pine(1)),
  "Dense Canopy": () => tree(1).crop(64, 24, TILE, TILE),
  "Forest Canopy": () => tree(1).crop(64, 24, TILE, TILE),
  "Corrupted Canopy": () => tree(4, "violet").crop(56, 28, TILE, TILE),
  "Dead Tree": small(() => deadtree(3)),
  "Charred Tree": small(charredTree),
  "Corrupted Tree": small(() => tree(4, "violet")),
  "Hollow Tree": hollowTree,
  Stump: stump,
};

const MUSHROOM = ["..4444..", ".455444.", "45544443", ".33xx33.", "...xx...", "...xx..."];

export function mushrooms(cap: Paint = "ruby"): Surface {
  const result = cell();
  for (const [x, y, ramp] of [
    [4, 8, cap],
    [17, 13, "rust"],
    [9, 19, cap],
  ] as const) {
    // The x pixels of the stem stay bone, whatever ramp colours the cap.
    result.stamp(x, y, MUSHROOM, ramp, { x: ["bone", 5] });
  }
  return result.outline({ lit: 2, dark: 0 });
}

function stump(): Surface {
  const result = cell();
  drum(result, 16, 15, 10, 9, 4, "wood");
  // Rings on the cut wood: the distance from the middle, times 5 and rounded, is light when even
  // and dark when odd. At 0.4 it gives 2, so light; at the rim it gives 5, so dark.
  result.ball(16, 15, 10, 5, "bone", (a, b) => (Math.round(Math.hypot(a, b) * 5) % 2 ? 2 : 4));
  return result.outline().contact(18, 26, 12, 4);
}
