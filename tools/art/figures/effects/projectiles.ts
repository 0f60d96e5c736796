/*
 * Draws single pictures: projectiles, and the shadows on the ground under characters. Projectiles
 * are lists of painters for one square cell, combined by `paintCell` and then given an outline.
 * Shadows are computed pixel by pixel from a flattened distance that `shadowLevel` turns into a
 * ramp level. Both tables hold functions, so a picture is drawn only when its entry is called.
 */
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { createImage } from "@halvane/shared/pixels/image-buffer";
import { withOutline } from "../../drawing/outline";
import { INK, RAMPS, type RampName } from "../../drawing/palette";
import { setPixel } from "../../drawing/picture";
import { shadowLevel } from "../../drawing/shadow";
import { type CellPainter, disc, paintCell, sparkle } from "./strip";

const SIZE = 32;

/** Projectiles are drawn pointing east. The game rotates them. */
const arrow = (burns: boolean): ImageBuffer => {
  const shaft: CellPainter = (x, y) =>
    x > -12 && x < 9 && Math.abs(y) < 1 ? ["leather", y < 0 ? 4 : 2] : undefined;
  const feathers: CellPainter = (x, y) => {
    // Moves the feathers back as they leave the shaft: they span -13 to -6 on the axis, but -16.3
    // to -9.3 at 3 above or below it.
    const back = x + Math.abs(y) * 1.1;
    return back > -13 && back < -6 && Math.abs(y) < 4
      ? [burns ? "ember" : "scarlet", y < 0 ? 4 : 2]
      : undefined;
  };
  // A triangle that narrows to its tip at 14.6. At x = 8 it reaches 3.63 to each side.
  const head: CellPainter = (x, y) =>
    x > 7 && Math.abs(y) < (14.6 - x) * 0.55 ? ["steel", y < 0 ? 4 : 2] : undefined;
  // Three flames, from the large outer one to the bright core. Scaling x by about 0.6 stretches
  // them along the flight, and the sine moves the outer edge between 3.9 and 6.1 to make it
  // ragged.
  const flames: CellPainter[] = burns
    ? [
        (x, y) =>
          x > -2 && Math.hypot((x - 8) * 0.55, y) < 5 + Math.sin(x * 1.7) * 1.1 && x < 15
            ? ["ember", 3]
            : undefined,
        (x, y) => (x > 2 && Math.hypot((x - 9) * 0.6, y) < 3.4 ? ["flame", 1] : undefined),
        (x, y) => (Math.hypot((x - 10) * 0.6, y) < 1.9 ? ["flame", 5] : undefined),
      ]
    : [];
  return withOutline(paintCell(SIZE, [shaft, feathers, head, ...flames]), burns ? RAMPS.ember[0] : INK);
};

/** A ball of light with a tail of sparks. */
const orb = (ramp: RampName, heart: RampName, extra: readonly CellPainter[] = []): ImageBuffer => {
  // The tail widens from nothing at -14 to about 6 where it meets the ball, and the sine makes it
  // waver.
  const tail: CellPainter = (x, y) =>
    x < 5 && x > -14 && Math.abs(y - Math.sin(x * 0.7) * 0.9) < (x + 14) * 0.32
      ? [ramp, x < -6 ? 2 : 3]
      : undefined;
  // Each smaller, lighter disc moves further up and left, which makes the flat discs look like a
  // ball lit from there.
  return withOutline(
    paintCell(SIZE, [
      tail,
      disc(5, 0, 7.4, [ramp, 3]),
      disc(4.4, -0.8, 5.6, [ramp, 4]),
      disc(4, -1.4, 3.2, [heart, 5]),
      ...extra,
    ]),
    RAMPS[ramp][0],
  );
};

export const PROJECTILES = {
  "projectile-magic-bolt": () =>
    orb("glow", "flash", [sparkle(-9, -6, 4, ["glow", 4]), sparkle(-4, 8, 4, ["glow", 5])]),
  "projectile-healing-orb": () =>
    orb("wisp", "flash", [sparkle(4, 0, 8, ["wisp", 5]), sparkle(-8, 7, 4, ["flame", 4])]),
  "projectile-corruption": () =>
    orb("plum", "wisp", [
      disc(7.6, 2.6, 1.8, ["obsidian", 1]),
      disc(1.6, 3.6, 1.3, ["obsidian", 1]),
      disc(-11, 4, 1.4, ["plum", 2]),
    ]),
  "projectile-arrow": () => arrow(false),
  "projectile-fire-arrow": () => arrow(true),
};

/**
 * The game draws the shadows of characters with this opacity. These pictures are darker to compensate, so that the
 * shadows match those of trees and houses.
 */
const GAME_OPACITY = 0.82;

/** Draws a shadow that is slightly wider than the feet and shifted to the right, away from the light. */
function shadow(width: number, height: number, radius: number): ImageBuffer {
  const image = createImage(width, height);
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      // Subtracting 0.5 from x, where y adds it, moves the shadow one pixel to the right. Dividing
      // by 0.42 flattens it, so a radius of 17 reaches only 7.14 up and down. The last division
      // makes the edge 1, as `shadowLevel` expects.
      const distance = Math.hypot(x - 0.5 - width / 2, (y + 0.5 - height / 2) / 0.42) / radius;
      const level = shadowLevel(distance);
      if (level === undefined) continue;
      const [red, green, blue, alpha] = RAMPS.shadow[level]!;
      // The alpha in the ramp must not exceed 209, because 210 / 0.82 already rounds to 256, more
      // than a byte holds.
      setPixel(image, x, y, [red, green, blue, Math.round(alpha / GAME_OPACITY)]);
    }
  }
  return image;
}

export const SHADOWS = {
  "shadow-character": () => shadow(48, 24, 17),
  "shadow-boss": () => shadow(96, 40, 34),
};
