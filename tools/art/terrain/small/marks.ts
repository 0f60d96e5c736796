/*
 * Draws marks that lie flat on the ground and offers them in a table from name to drawing
 * function. Apart from the stream, which is cropped from the water material, each drawing starts
 * with a new cell and adds layers, where later shapes cover earlier ones. The grating is also
 * exported by itself, because a ground tile lays it over stone.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../corners";
import { water } from "../materials";
import type { Surface } from "../surface";
import { TILE } from "../tile-size";
import { cell, type Draw, face, type SmallThings } from "./small-thing";

/** Flat objects: marks on the ground, stains, fog and gratings. */

/** A ring on the ground with a symbol, for spawn points and similar places. */
const groundMark =
  (ramp: Paint, sign: readonly string[], rings = 1): Draw =>
  () => {
    const result = cell();
    // The callback gets the offset from the centre divided by the radii, so 1 is the rim.
    // Returning null leaves the pixel empty, which makes rings out of a filled ellipse.
    result.ball(16, 16, 15, 12, ramp, (a, b) => {
      const distance = Math.hypot(a, b);
      return distance > 0.87 || (rings > 1 && distance > 0.65 && distance < 0.74) ? 4 : null;
    });
    for (const [x, y] of corners("15,2 15,27 0,15 30,15")) result.rect(x, y, 2, 3, ramp, 6);
    // Centres the sign by its first row and its row count, so rows must be equally wide. The
    // shield, 7 by 8, starts at 13,12.
    return result.stamp(16 - Math.floor(sign[0]!.length / 2), 16 - Math.floor(sign.length / 2), sign, ramp);
  };

const SHIELD = ["5555555", "5446445", "5446445", "5666665", "5446445", ".54645.", "..545..", "...5..."];
const SWORDS = ["6.....6", "56...65", ".56.65.", "..565..", ".45554.", "4.5.5.4", ".4...4."];
const SKULL = [".55555.", "5555555", "5115115", "5115115", "5551555", ".55555.", ".5.5.5."];
const CAMERA = ["..555...", "55555555", "5544.555", "554..455", "554..455", "55544555", "55555555"];
const CUP = ["5555555", "5566655", ".56665.", "..565..", "...5...", "...5...", "..555.."];

/** A pool of spilled liquid with a lighter surface. */
function stain(): Surface {
  const result = cell();
  for (const [x, y, rx, ry] of [
    [15, 16, 11, 7],
    [8, 21, 6, 4],
    [23, 11, 6, 4],
    [26, 22, 3, 2],
    [5, 9, 2.5, 2],
  ] as const) {
    // Later blobs draw their dark rim over earlier ones, so the order of the list shows.
    result.ball(x, y, rx, ry, "violet", (a, b) => (Math.hypot(a, b) > 0.82 ? 1 : a + b < -0.6 ? 4 : 2));
  }
  for (const [x, y] of corners("12,14 18,18 8,20 22,11")) result.stamp(x, y, [".5.", "5.4", ".4."], "violet");
  return result;
}

/** A crack that glows from below. */
function vent(): Surface {
  const result = cell();
  // The dark shape comes first and is larger, so it stays visible as a rim around the glow.
  result.poly(corners("3,20 9,14 13,16 18,9 24,10 29,5 26,13 21,15 18,21 12,21 7,26"), "night", 0);
  result.poly(corners("6,20 10,17 14,18 18,12 23,12 20,14 17,19 11,20 7,23"), "violet", (x, y) =>
    y < x / -3 + 21 ? 5 : 4,
  );
  for (const [x, y] of corners("10,9 17,3 24,1 6,12"))
    result.stamp(x, y, [".4.", "46.", ".5.", "..4"], "violet");
  for (const [x, y] of corners("2,24 13,23 27,14")) result.stamp(x, y, ["54.", "432"], "stone");
  return result;
}

/** Thin fog. Every second pixel is empty, so that the ground is visible. */
function fog(): Surface {
  const result = cell();
  for (const [x, y, width, height] of [
    [6, 5, 9, 2],
    [22, 9, 8, 1.5],
    [13, 16, 11, 2.5],
    [28, 20, 7, 1.5],
    [7, 26, 8, 2],
  ] as const) {
    // Starts on a whole number even for a height of 1.5, because the parity tests below need
    // integers.
    for (let j = -Math.ceil(height); j <= height; j++) {
      for (let i = -width; i <= width; i++) {
        const thin = Math.hypot(i / width, j / height);
        if (thin > 1 || (x + i + y + j) % 2 || (thin > 0.7 && j % 2)) continue;
        // Fog that passes an edge returns on the opposite side, so neighbouring tiles join. Adding
        // TILE first keeps the remainder from being negative.
        result.put((x + i + TILE) % TILE, (y + j + TILE) % TILE, "steel", j < 0 ? 5 : 4);
      }
    }
  }
  return result;
}

export function grate(): Surface {
  const result = cell().rect(3, 3, 26, 26, "steel", 1).rect(5, 5, 22, 22, "night", 0);
  // Bars stand at x = 6, 11, 16 and 21. Each is one row longer than the opening at both ends, so
  // it meets the frame.
  for (let x = 6; x < 26; x += 5) result.rect(x, 4, 2, 24, "steel", (i) => (i ? 2 : 4));
  return result;
}

function plate(): Surface {
  const result = cell().rect(4, 5, 24, 22, "slab", (i, j) =>
    i === 0 || j === 0 ? 1 : i === 23 || j === 21 ? 5 : 2,
  );
  face(result, 7, 8, 18, 16, "stone", 4);
  return result.stamp(13, 13, ["2...2", ".2.2.", "..2..", ".2.2.", "2...2"], "stone");
}

export const MARKS: SmallThings = {
  "Party Spawn": groundMark("cyan", SHIELD),
  "Enemy Spawn": groundMark("ruby", SWORDS),
  "Boss Spawn": groundMark("ruby", SKULL, 2),
  "Camera Marker": groundMark("gold", CAMERA),
  "Victory Marker": groundMark("gold", CUP, 2),
  "Corruption Stain": stain,
  "Corruption Vent": vent,
  "Fog Overlay": fog,
  Grate: grate,
  "Pressure Plate": plate,
  Stream: () => water(0).crop(0, 0, TILE, TILE),
};
