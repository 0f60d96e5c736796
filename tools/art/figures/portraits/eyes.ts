/*
 * Draws a pair of eyes from one shape and one set of colours. Horizontal places are turned into a
 * share `u` of the half width, and curves over `u` give the lids. Those curves bound the white,
 * which in turn clips iris and pupil, and they also position crease, lash and bag. The parts are
 * painted from back to front, so the white must precede the iris, and the iris the pupil and
 * glints.
 */
import type { RampName } from "../../drawing/palette";
import type { Card } from "./card";
import { oval, type Shape } from "./shapes";

/** The shape of an eye. `lid` and `smile` are shares of its height, the other numbers are pixels. */
interface EyeShape {
  /**
   * Half the width, since the eye reaches from −1 to 1 in shares of it: 6.4 gives an eye 12.8
   * pixels wide.
   */
  readonly width: number;
  /**
   * The distance from the centre to the fully open upper lid. It also decides the size of the iris
   * and glints.
   */
  readonly height: number;
  /** How far the upper lid hangs down, and how far a smile raises the lower one. */
  readonly lid: number;
  readonly smile: number;
  /** How much higher the outer corner is than the inner one. */
  readonly slant: number;
  readonly hasBag?: boolean;
  readonly hasCrease?: boolean;
}

/**
 * `satisfies` checks the entries but keeps their literal keys, from which the type of the names is
 * derived.
 */
export const EYE_SHAPES = {
  /** Large, round eyes for young people. */
  bright: { width: 6.4, height: 7, lid: 0, smile: 0, slant: 0 },
  wide: { width: 6.2, height: 6.2, lid: -0.1, smile: 0, slant: -0.4, hasCrease: true },
  neutral: { width: 6, height: 5.4, lid: 0.12, smile: 0, slant: 0, hasCrease: true },
  sharp: { width: 6.6, height: 5.4, lid: 0.26, smile: 0.1, slant: 1.8 },
  gentle: { width: 6.4, height: 6.2, lid: 0.16, smile: 0.14, slant: -1.2 },
  narrow: { width: 6.2, height: 4.6, lid: 0.34, smile: 0.16, slant: 0.8, hasCrease: true },
  weary: { width: 6, height: 5, lid: 0.42, smile: 0, slant: -0.8, hasBag: true, hasCrease: true },
  merry: { width: 6, height: 4.4, lid: 0.16, smile: 0.55, slant: -1, hasBag: true },
  deep: { width: 5.4, height: 4.2, lid: 0.24, smile: 0.1, slant: -0.6, hasBag: true, hasCrease: true },
} as const satisfies Record<string, EyeShape>;

export type EyeShapeName = keyof typeof EYE_SHAPES;

interface EyeColors {
  readonly iris: RampName;
  readonly skin: RampName;
  readonly hasLashes: boolean;
}

const LIGHT_SPOT = { line: null, tone: 5 } as const;

/** `side` is −1 for the far eye, which is on the left of the picture. */
function drawEye(card: Card, cx: number, cy: number, side: 1 | -1, shape: EyeShape, colors: EyeColors): void {
  const { height, lid, smile, slant, hasBag, hasCrease } = shape;
  const { iris, skin, hasLashes } = colors;
  // The far eye is narrowed to 84%, for instance from 6.4 to about 5.4, because the face is
  // turned.
  const width = side < 0 ? shape.width * 0.84 : shape.width;
  const across = (x: number) => (x - cx) / width;
  // `u * side` is 1 at the outer corner for both eyes, and y grows downwards. A slant of 1.8 lifts
  // the outer corner by 0.9 and lowers the inner one by 0.9.
  const lean = (u: number) => -slant * u * side * 0.5;
  const open = (u: number) => cy - height * (1 - 0.42 * u * u) + lean(u);
  // The larger y wins, so a lid can cover the open arch but not rise above it. For `weary`, the
  // middle moves from 5 to about 1.6 pixels above the centre; the negative lid of `wide` leaves
  // the arch as it is.
  const upper = (u: number) =>
    Math.max(open(u), cy - height * (1 - lid * 1.6) + height * 0.22 * u * u + lean(u));
  // A smile lifts the middle and flattens the curve: `merry` has its lowest point about 2 pixels
  // below the centre instead of 4.4.
  const lower = (u: number) => cy + height * (1 - smile - (0.75 - smile * 0.9) * u * u) + lean(u);
  const white: Shape = (x, y) => {
    const u = across(x);
    return Math.abs(u) < 1 && y > upper(u) && y < lower(u);
  };
  if (hasCrease) {
    const crease: Shape = (x, y) => {
      const u = across(x);
      // The crease keeps 1.4 pixels from the open arch and at least 4 from the actual lid, so it
      // stays separate from the lash.
      const top = Math.min(open(u), upper(u) - 2.6) - 1.4;
      return Math.abs(u) < 0.9 && y > top && y < top + 1;
    };
    card.shape(crease, skin, { line: null, tone: 2 });
  }
  card.shape(white, "cream", { line: null, tone: (x, y) => (y < upper(across(x)) + 2 ? 3 : 5) });
  const irisWidth = Math.min(width * 0.74, height > 5.8 ? 4.6 : 3.6);
  const irisX = cx - 0.6;
  // The height has a floor of 4.4, so in a low eye the lids cut the iris off and do not squash it.
  const disc = oval(irisX, cy + 0.2, irisWidth, Math.max(height, 4.4) * 1.02);
  const seen: Shape = (x, y) => disc(x, y) && white(x, y);
  card.shape(seen, iris, {
    line: null,
    tone: (x, y) => {
      if (Math.abs(x - irisX) > irisWidth - 1.05) return 0;
      const depth = (y - cy) / height;
      return depth < -0.3 ? 0 : depth < 0.12 ? 1 : depth < 0.5 ? 3 : 4;
    },
  });
  const pupil = oval(irisX, cy + 0.3, irisWidth * 0.42, height * 0.42);
  card.shape((x, y) => pupil(x, y) && white(x, y), iris, { line: null, tone: 0 });
  const glint = height > 5.6 ? 2.6 : 1.8;
  // A hanging lid pushes the glint down. It has to, as the glint is not clipped to the white.
  const glintTop = Math.max(cy - height * 0.62, upper(0) + 0.8);
  const glintLeft = irisX - irisWidth * 0.7;
  card.shape(
    (x, y) => x > glintLeft && x < glintLeft + glint && y > glintTop && y < glintTop + glint,
    "flash",
    LIGHT_SPOT,
  );
  if (height > 5)
    card.shape(oval(irisX + irisWidth * 0.4, cy + height * 0.46, 0.9, 0.9), "flash", { line: null, tone: 4 });

  const lash: Shape = (x, y) => {
    const u = across(x);
    const outer = u * side;
    if (outer < -1.06 || outer > 1.22) return false;
    const thickness = (outer > 0.2 ? 2.3 : 1.6) + (hasLashes ? 0.5 : 0);
    // Beyond the outer corner the line turns up with lashes and down without: at 1.2 that is 1
    // pixel up or 0.8 down.
    const edge = upper(u) + (outer > 1 ? (outer - 1) * (hasLashes ? -5 : 4) : 0);
    return y > edge - thickness * 0.8 && y < edge + thickness * 0.3;
  };
  card.shape(lash, "ink", { line: null, tone: 1 });
  if (hasLashes) {
    const tip = cx + side * width * 1.1;
    card.line(
      [
        [tip, upper(side) - 1],
        [tip + side * 2, upper(side) - 3.4],
      ],
      "ink",
      1,
    );
  }
  const under: Shape = (x, y) => Math.abs(across(x)) < 0.5 && Math.abs(y - lower(0) - 0.4) < 0.5;
  card.shape(under, skin, { line: null, tone: 1 });
  if (!hasBag) return;
  // The line lies 3 pixels below the lower lid in the middle and curves up towards its ends.
  const bag: Shape = (x, y) => {
    const u = across(x);
    return Math.abs(u) < 0.85 && Math.abs(y - lower(0) - 3 + u * u * 1.6) < 0.6;
  };
  card.shape(bag, skin, { line: null, tone: 2 });
}

export function drawEyes(card: Card, shape: EyeShape, colors: EyeColors): void {
  // Both eyes share one height, but their centres are not symmetrical about the picture, which
  // fits the narrower far eye.
  drawEye(card, 46.5, 64, -1, shape, colors);
  drawEye(card, 69, 64, 1, shape, colors);
}
