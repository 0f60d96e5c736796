/*
 * Draws the neck, the ear and the face from a small set of measurements. `faceOutline` adds a
 * shape's differences to fixed points, `blob` rounds them, and `drawHead` picks a tone for each
 * pixel: 2 in shadow, 3 as the base, 4 where light falls. The neck has to be drawn before the
 * head, whose chin overlaps it.
 */
import type { RampName } from "../../drawing/palette";
import type { Card } from "./card";
import { blob, oval, type Place } from "./shapes";

/** Differences from the default oval head, in pixels on each side. */
interface HeadShape {
  readonly temple: number;
  /**
   * Scaled separately for each side: a cheek of 5 moves the left point from 37.5 to 34 and the
   * right one from 84 to 87.
   */
  readonly cheek: number;
  readonly jaw: number;
  readonly chin: number;
  /** Additional length below the mouth. */
  readonly length: number;
  /**
   * Adds a shadow below the right cheekbone.
   */
  readonly isHollow?: boolean;
}

export const HEAD_SHAPES = {
  oval: { temple: 0, cheek: 0, jaw: 0, chin: 0, length: 0 },
  heart: { temple: 0.6, cheek: 0.8, jaw: -1.2, chin: -2.4, length: 0 },
  round: { temple: 0.4, cheek: 1.8, jaw: 3.2, chin: 3.4, length: -1.6 },
  square: { temple: 0, cheek: 0.4, jaw: 4, chin: 5, length: 2 },
  long: { temple: -1, cheek: -1.4, jaw: 0.6, chin: 1, length: 4 },
  gaunt: { temple: 0, cheek: 0.6, jaw: -1.6, chin: 0.6, length: 4, isHollow: true },
  heavy: { temple: 0, cheek: 5, jaw: 10, chin: 12, length: 3.4 },
} as const satisfies Record<string, HeadShape>;

export type HeadShapeName = keyof typeof HEAD_SHAPES;

/** The face is turned slightly to the left, so the far cheek is narrower. */
const faceOutline = ({ temple, cheek, jaw, chin, length }: HeadShape): readonly Place[] => [
  [38 - temple, 40],
  [36 - temple, 54],
  [37.5 - cheek * 0.7, 67],
  [43 - jaw * 0.8, 78 + length * 0.4],
  [51 - chin * 0.8, 85.5 + length],
  [57, 88 + length],
  [64 + chin * 0.9, 86.5 + length],
  [76 + jaw, 79 + length * 0.5],
  [84 + cheek * 0.6, 69],
  [87 + temple, 54],
  [88 + temple, 36],
  [80, 21],
  [62, 15],
  [45, 22],
];

/**
 * `width` counts from the middle to one side, so 10 gives a neck from x 54.5 to 74.5.
 */
export function drawNeck(card: Card, skin: RampName, width: number): void {
  const [left, right] = [64.5 - width, 64.5 + width];
  const neck = blob([
    [left, 74],
    [left - 1, 106],
    [right + 1, 106],
    [right, 74],
  ]);
  // Shadow of the chin.
  card.shape(neck, skin, { tag: "neck", tone: (x, y) => (y < 97 + (x - 54) * 0.25 ? 2 : 3) });
}

/**
 * Has to come before the face, which covers the ear's inner edge. `length` is the vertical radius,
 * so 9 makes an ear 18 pixels high.
 */
function drawEar(card: Card, skin: RampName, length: number): void {
  card.shape(oval(88, 63, 4.6, length, 0.2), skin, { tag: "skin", tone: 3 });
  card.line(
    [
      [87, 59],
      [90, 61],
      [90, 65],
      [88, 68],
    ],
    skin,
    2,
  );
}

export function drawHead(card: Card, shape: HeadShape, skin: RampName, isOld: boolean, hasEar = true): void {
  if (hasEar) drawEar(card, skin, isOld ? 9 : 7.5);
  const { jaw, length, isHollow } = shape;
  // The side of the face and the underside of the jaw are in shadow.
  const isLit = oval(53, 55, 32 + jaw * 0.8, 31 + length);
  const isCheek = oval(38 - jaw * 0.5, 66, 6.5, 7);
  const isCrown = oval(52, 27, 9, 5, -0.5);
  card.shape(blob(faceOutline(shape)), skin, {
    tag: "skin",
    tone: (x, y) => {
      // Above y 55 the test uses y 55, so the shadow's edge runs straight up instead of curving in
      // over the forehead. On the default head it stays at x 85.
      if (x > 50 && !isLit(x, Math.max(y, 55))) return 2;
      // A wedge that narrows downwards by 1.2 pixels per row. At y 76 it ends at x 83.2, so 74,76
      // is dark.
      if (isHollow && x > 72 && y > 72 && x + (y - 72) * 1.2 < 88) return 2;
      return isCheek(x, y) || isCrown(x, y) ? 4 : 3;
    },
  });
}
