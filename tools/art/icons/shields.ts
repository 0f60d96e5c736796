import type { Paint } from "../drawing/paints";
import { corners } from "../terrain/corners";
import type { Surface } from "../terrain/surface";
import { barStroke, diagonal, glint, newIcon, orb } from "./brushes";

export function buckler(wood: Paint): Surface {
  const icon = newIcon();
  icon.ball(16, 16, 13.5, 13.5, "iron", (a, b) => (a + b < -0.3 ? 5 : a + b < 0.5 ? 4 : 2));
  icon.ball(16, 16, 11, 11, wood, (a, b) =>
    Math.floor(a * 11 + 22) % 5 === 0 ? 2 : a + b < -0.6 ? 5 : a + b < 0.4 ? 4 : 3,
  );
  icon.outline();
  icon.blit(newIcon().ball(16, 16, 4.6, 4.6, "iron", orb).outline(), 0, 0);
  for (const [x, y] of corners("15,3 15,27 3,15 27,15")) icon.rect(x, y, 2, 2, "gold", 5);
  return glint(icon, 14, 14);
}

/** A long shield that ends in a point. */
export function kite(metal: Paint, field: Paint = "ruby"): Surface {
  const icon = newIcon();
  const half = (y: number, inset: number) =>
    y < 10
      ? Math.sqrt(Math.max(0, 1 - ((10 - y) / (9 - inset)) ** 2)) * (11 - inset)
      : (11 - inset) * (1 - ((y - 10) / (21 - inset * 1.6)) ** 1.7);
  for (let y = 1; y < 31; y++) {
    const outer = Math.round(half(y, 0));
    const inner = Math.round(half(y, 2.5));
    for (let x = -outer; x < outer; x++)
      icon.put(16 + x, y, metal, x < -outer + 3 ? 6 : x < outer * 0.5 ? 4 : 2);
    for (let x = -inner; x < inner; x++) icon.put(16 + x, y, field, (x < 0 ? 4 : 3) + (y < 11 ? 1 : 0));
  }
  icon.outline();
  icon.rect(15, 4, 2, 22, metal, (i) => [6, 3][i]).rect(8, 10, 16, 2, metal, (_, j) => [6, 3][j]);
  return icon.blit(newIcon().ball(16, 11, 3.4, 3.4, metal, orb).outline(), 0, 0);
}

/** A tall transparent shield with a baton behind it. `mark` draws the band across it. */
export function riot(frame: Paint, glass: Paint, mark: (icon: Surface) => void): Surface {
  const icon = newIcon();
  diagonal(
    icon,
    barStroke("night", 1, 61, 2.5, (along) => (along > 46 ? 1 : 0)),
  );
  icon.outline();
  const shield = newIcon()
    .poly(corners("6,4 9,1 21,1 24,4 24,28 21,31 9,31 6,28"), frame, (x) => (x < 9 ? 6 : x < 20 ? 4 : 2))
    .outline();
  shield.rect(8, 3, 15, 26, glass, (i, j) =>
    Math.min(i, 14 - i) + Math.min(j, 25 - j) < 2
      ? null
      : (i + j) % 19 < 4
        ? 6
        : i > 11
          ? 3
          : i + j < 16
            ? 5
            : 4,
  );
  mark(shield);
  return icon.blit(shield, 0, 0);
}

/** White letters on a dark band. */
export const lettered = (icon: Surface): void => {
  icon.rect(7, 12, 17, 7, "navy", (_i, j) => (j === 0 ? 3 : 1));
  for (const x of [8, 11, 14, 17, 20]) icon.rect(x, 14, 2, 3, "bone", 6);
};

/** Diagonal warning stripes. */
export const striped = (icon: Surface): void => {
  icon.rect(7, 20, 17, 5, "gold", (i, j) => ((i + j) % 6 < 3 ? 5 : 0));
};

export function binLid(metal: Paint): Surface {
  const icon = newIcon();
  icon.ball(16, 16, 14, 13, metal, (a, b) => {
    const ring = Math.hypot(a, b);
    return (
      (ring > 0.86 ? 4 : ring > 0.78 ? 1 : ring > 0.5 ? 4 : ring > 0.43 ? 2 : 4) +
      (a + b < -0.4 ? 1 : a + b > 0.6 ? -1 : 0)
    );
  });
  icon.outline();
  icon
    .rect(11, 13, 11, 2, "night", 1)
    .rect(11, 15, 2, 3, "iron", 5)
    .rect(20, 15, 2, 3, "iron", 3)
    .rect(11, 17, 11, 2, "iron", (i, j) => (j ? 1 : i < 5 ? 6 : 4));
  return icon.stamp(4, 20, ["3..", ".33", "..3"], "rust");
}

export function carDoor(metal: Paint): Surface {
  const icon = newIcon();
  icon.poly(corners("12,2 27,2 29,13 29,28 5,30 3,14"), "rust", (x, y) =>
    y < 15 ? 4 : x < 9 ? 5 : x < 21 ? 4 : 2,
  );
  icon.outline();
  icon.poly(corners("13,5 25,5 26,12 7,13"), "navy", (x, y) => (x + y < 22 ? 5 : x + y < 25 ? 4 : 2));
  icon.rect(5, 19, 23, 2, metal, (i, j) => (j ? 2 : i < 8 ? 6 : 4)).rect(21, 16, 5, 2, metal, 6);
  icon.stamp(8, 23, ["22..2", ".2222", "..22."], "rust").line(10, 14, 8, 28, "rust", 2);
  return icon.line(19, 6, 17, 9, "bone", 6).line(17, 9, 20, 11, "bone", 6);
}

/** A road sign with a strap behind it: no entry. */
export function roadSign(metal: Paint): Surface {
  const icon = newIcon();
  icon
    .ball(16, 16, 14, 14, metal, (a, b) => (a + b < 0 ? 6 : 4))
    .ball(16, 16, 12.4, 12.4, "red", (a, b) => (a + b < -0.6 ? 5 : a + b < 0.5 ? 4 : 3));
  icon.outline();
  icon.rect(7, 13, 18, 6, "bone", (i, j) => (j > 4 || i > 14 ? 4 : 6));
  icon
    .stamp(21, 5, [".2.", "202", ".2."], "rust")
    .stamp(8, 22, [".22", "202", "22."], "rust")
    .line(20, 20, 24, 25, "rust", 1);
  return icon.rect(11, 15, 4, 1, "rust", 3);
}

/** A grip that projects an energy shield. */
export function deflector(light: Paint): Surface {
  const icon = newIcon();
  icon.poly(corners("16,1 30,8 30,23 16,31 2,23 2,8"), light, 1);
  icon.poly(corners("16,2 29,9 29,22 16,30 3,22 3,9"), light, (x, y) => (x + y < 34 ? 6 : 5));
  icon.poly(corners("16,4 27,10 27,21 16,28 5,21 5,10"), light, (x, y) =>
    x + y < 22 ? 4 : x + y < 38 ? 3 : 2,
  );
  for (const [x, y] of corners("9,9 20,9 15,15 9,21 20,21")) icon.stamp(x, y, [".5.", "5.5", ".5."], light);
  icon.line(7, 11, 13, 6, light, 6).line(6, 15, 6, 13, light, 6);
  return icon
    .blit(
      newIcon()
        .rect(12, 13, 8, 7, "panel", (i, j) => (i + j < 4 ? 5 : 3))
        .outline(),
      0,
      0,
    )
    .rect(15, 15, 2, 3, "gold", 6);
}
