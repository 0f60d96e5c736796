/*
 * Paints rings, a card on a ribbon and a pair of plates on a chain. Rings start as a solid disc
 * whose middle is then cleared, and the signet ring reuses `band` and lays a plate over it. The
 * other two work from back to front, with overlapping parts outlined on their own surfaces before
 * they are copied in.
 */
import type { Paint } from "../drawing/paints";
import { corners } from "../terrain/corners";
import type { Surface } from "../terrain/surface";
import { glint, newIcon } from "./brushes";

/** A shiny ring. With `rough`, it is made of wire. */
export function band(
  metal: Paint,
  { rough = false, stripe }: { rough?: boolean; stripe?: Paint } = {},
): Surface {
  const icon = newIcon();
  // For wire, the angle around the centre is cut into sectors, and every other one is a level
  // darker. Adding 30 keeps the number positive, since the scaled angle goes down to about -18.8.
  icon.ball(
    16,
    16,
    12.5,
    11.5,
    metal,
    (a, b) =>
      (a + b < -0.8 ? 6 : a + b < 0.1 ? 4 : a + b < 0.8 ? 3 : 2) -
      (rough && Math.floor(Math.atan2(b, a) * 6 + 30) % 2 ? 1 : 0),
  );
  // The second ball repaints the inside in metal, so the stripe survives as a thin ring.
  if (stripe)
    icon.ball(16, 16, 11, 10, stripe, (a, b) => (a + b < 0 ? 5 : 3)).ball(16, 16, 9.6, 8.6, metal, 3);
  // Cuts the finger hole, measuring from pixel centres, hence the 0.5. The hole sits 0.6 lower
  // than the disc, which leaves the band thicker on top. In column 16, row 9 is cleared, while row
  // 8 has distance 1.09 and becomes the dark inner wall. This must precede `outline()`, or the
  // contour would ignore the hole.
  for (let y = 0; y < 32; y++) {
    for (let x = 0; x < 32; x++) {
      const distance = Math.hypot((x + 0.5 - 16) / 8.3, (y + 0.5 - 16.6) / 7.4);
      if (distance < 1) icon.clear(x, y);
      else if (distance < 1.13 && y < 16) icon.put(x, y, metal, 2);
    }
  }
  icon.outline();
  if (rough) icon.line(22, 4, 28, 2, metal, 4, 2).line(24, 6, 29, 7, metal, 2, 2);
  return glint(icon, 9, 8);
}

/** A ring with a flat face and a symbol, drawn by `sign`. */
export function signetRing(metal: Paint, face: Paint, sign: readonly string[]): Surface {
  // The ring moves down two rows to make room for the plate on top.
  const icon = newIcon().blit(band(metal), 0, 2);
  const plate = newIcon()
    .poly(corners("9,2 23,2 26,8 22,14 10,14 6,8"), metal, (x, y) => (x + y < 20 ? 6 : x + y < 29 ? 4 : 2))
    .outline();
  icon
    .blit(plate, 0, 0)
    .poly(corners("11,4 21,4 23,8 20,12 12,12 9,8"), face, (x, y) => (x + y < 24 ? 4 : 3));
  // Centres the sign on the face: a 5 by 5 sign starts at 13,6. The width comes from the first
  // row, so `sign` must not be empty and its rows should be equally long.
  return icon.stamp(16 - Math.ceil(sign[0]!.length / 2), 8 - Math.ceil(sign.length / 2) + 1, sign, metal);
}

/** A card on a ribbon, with a face on it. */
export function badge(card: Paint, ribbon: Paint, light?: Paint): Surface {
  const icon = newIcon();
  icon.poly(corners("8,0 12,0 17,10 15,12"), ribbon, 5).poly(corners("24,0 20,0 15,10 17,12"), ribbon, 3);
  icon.rect(14, 9, 4, 4, "steel", (i, j) => (i + j < 3 ? 6 : 3)).outline();
  // The card covers the lower part of the clip, which was outlined earlier.
  icon.blit(
    newIcon()
      .rect(5, 12, 22, 17, card, (i, j) => (j < 4 ? 3 : i > 17 ? 4 : 5))
      .outline(),
    0,
    0,
  );
  icon
    .rect(8, 18, 7, 8, "navy", (i, j) => (j === 0 || i === 0 ? 4 : 3))
    .ball(11.5, 21, 2, 2, "skin", 4)
    .rect(9, 23, 5, 3, ribbon, 4);
  for (const [y, width] of [
    [18, 8],
    [21, 6],
    [24, 7],
  ] as const)
    icon.rect(17, y, width, 1, card, 1);
  return light ? icon.rect(8, 14, 15, 1, light, 5) : icon;
}

/** Two stamped plates on a ball chain. */
export function tags(metal: Paint): Surface {
  const icon = newIcon();
  // Places 23 beads on a half ellipse hanging from both upper corners: step 0 lands at 4,1, step
  // 11 at 15,12 and step 22 at 26,1.
  for (let step = 0; step <= 22; step++) {
    const t = (step / 22) * Math.PI;
    icon.rect(
      Math.round(15 - Math.cos(t) * 11),
      Math.round(1 + Math.sin(t) * 11),
      2,
      2,
      "iron",
      step % 2 ? 5 : 2,
    );
  }
  const plate = (x: number, y: number, level: number) => {
    // `corner` adds the distances to the nearest side and the nearest end. Sums below 2 stay
    // empty, which takes three pixels off each corner.
    const one = newIcon().rect(x, y, 11, 16, metal, (i, j) => {
      const corner = Math.min(i, 10 - i) + Math.min(j, 15 - j);
      return corner < 2 ? null : (i + j < 8 ? 6 : i > 7 ? 3 : 4) - level;
    });
    icon.blit(one.outline(), 0, 0).rect(x + 5, y + 2, 2, 2, "night", 0);
    for (const row of [6, 8, 10]) icon.rect(x + 2, y + row, row === 8 ? 5 : 7, 1, metal, 1);
  };
  // The back plate comes first and a level darker, so the front one can overlap it.
  plate(16, 11, 1);
  plate(8, 13, 0);
  return icon;
}
