/*
 * Builds pond pictures from a few ovals and a list of plants. The ovals are merged into one
 * outline function, contourPicture paints water and bank from it, and the plants are copied on top
 * in list order. Sizes are given in cells of 32 px, oval and plant positions in pixels.
 */
import { contourPicture, type Outline } from "../contour";
import { pond } from "../contour-styles";
import { water } from "../materials";
import type { Surface } from "../surface";
import { flowers, lily, reeds } from "./plants";
import { rock } from "./rocks";

/** Center and radii. Ponds are smooth unions of several ovals. */
type Oval = readonly [x: number, y: number, rx: number, ry: number];
/**
 * The function is called with the plant's index in its list as seed, so reordering a list also
 * changes how its plants look.
 */
type Plant = readonly [plant: (seed: number) => Surface, x: number, y: number];

function unionOf(ovals: readonly Oval[]): Outline {
  return (x, y) => {
    let closeness = 0;
    for (const [cx, cy, rx, ry] of ovals) {
      const distance = Math.hypot((x - cx) / rx, (y - cy) / ry);
      // Each oval adds a soft bump that falls with distance, so bumps of neighbouring ovals add up
      // and fill the notch between them.
      closeness += Math.exp(-(distance ** 2) * 1.6);
    }
    // Zero on the rim of a lone oval, negative inside (-28.8 at its centre), positive outside. A
    // point on two rims at once gives about -12.5, so the shore flows around the joint. The 1e-6
    // floor avoids log(0) and caps the result near 220.
    return -Math.log(Math.max(closeness, 1e-6) / Math.exp(-1.6)) * 18;
  };
}

function pondPicture(
  columns: number,
  rows: number,
  ovals: readonly Oval[],
  plants: readonly Plant[],
): Surface {
  const style = pond(null, water(), "turf");
  const picture = contourPicture(columns * 32, rows * 32, unionOf(ovals), style);
  plants.forEach(([plant, x, y], index) => {
    picture.blit(plant(index), x, y);
  });
  return picture;
}

/**
 * Even positions in the list pass true, odd ones false.
 */
const stone = (seed: number) => rock(seed % 2 === 0);

export const beanPond = () =>
  pondPicture(
    6,
    4,
    [
      [55, 61, 51, 29],
      [134, 72, 49, 40],
    ],
    [
      [lily, 56, 52],
      [reeds, 118, 64],
      [stone, 8, 64],
      [flowers, 0, 97],
    ],
  );

export const teardropPond = () =>
  pondPicture(
    5,
    5,
    [
      [84, 110, 52, 45],
      [63, 45, 29, 41],
    ],
    [
      [lily, 92, 84],
      [reeds, 40, 96],
      [stone, 98, 62],
    ],
  );

export const windingPond = () =>
  pondPicture(
    10,
    6,
    [
      [51, 65, 47, 32],
      [117, 73, 47, 38],
      [183, 119, 53, 39],
      [246, 115, 50, 44],
    ],
    [
      [lily, 112, 62],
      [reeds, 30, 40],
      [lily, 240, 116],
      [reeds, 262, 126],
      [stone, 196, 62],
      [stone, 134, 131],
      [flowers, 0, 128],
    ],
  );

export const covePond = () =>
  pondPicture(
    7,
    5,
    [
      [65, 69, 60, 34],
      [161, 61, 53, 43],
      [111, 113, 58, 41],
    ],
    [
      [reeds, 62, 40],
      [lily, 130, 76],
      [lily, 80, 100],
      [stone, 184, 64],
      [flowers, 194, 129],
    ],
  );
