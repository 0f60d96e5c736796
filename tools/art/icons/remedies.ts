/*
 * Draws icons of medicine and drinks, each on a fresh surface that is returned to the caller. The
 * usual order is body, outline, then labels, reflections and signs, which therefore lie inside the
 * silhouette without an edge of their own. Parts that should stand out from the body are outlined
 * on a second surface and blitted over it. Slanted objects are painted through a callback that
 * receives the position along and across the diagonal. A small column shader and a shared cross
 * pattern keep the containers alike.
 */
import type { Paint } from "../drawing/paints";
import { corners } from "../terrain/corners";
import type { Surface } from "../terrain/surface";
import { barStroke, diagonal, glint, newIcon, orb } from "./brushes";

/** Medicine and drinks: bottles, tins, tubes and syringes. */

const tube = (width: number) => (i: number) =>
  i < width * 0.2 ? 6 : i < width * 0.5 ? 4 : i < width * 0.8 ? 3 : 2;

/** A round bottle with a long neck and a stopper of glass, bound with metal. */
export function greatFlask(liquid: Paint, metal: Paint = "gold"): Surface {
  const icon = newIcon();
  icon.ball(16, 20, 12, 11, "steel", (a, b) => (a + b < -0.6 ? 6 : 4));
  // The liquid has smaller radii than the glass, which leaves a rim visible. Null above b -0.42
  // cuts it off near y 16, since 20 - 0.42 * 9.4 is about 16, and the flat ellipse that follows
  // sits at that height as its surface.
  icon.ball(16, 20, 10.4, 9.4, liquid, (_a, b, _c, lit) =>
    b < -0.42 ? null : lit > 0.7 ? 5 : lit > 0.2 ? 4 : lit > -0.3 ? 3 : 2,
  );
  icon.ball(16, 16, 9, 2.4, liquid, 5).rect(12, 5, 8, 6, "steel", (i) => (i < 2 ? 6 : i > 5 ? 2 : 4));
  icon.rect(10, 8, 12, 3, metal, (i, j) => (j === 2 ? 2 : i < 4 ? 6 : 4)).outline();
  icon.blit(newIcon().ball(16, 3.6, 3.6, 3.4, liquid, orb).outline(), 0, 0);
  // The band is drawn column by column to follow the round belly: it starts at y 24 at the sides
  // and at y 25 in the middle, from x 9 to 22. Math.max keeps the root real should the loop ever
  // reach further than 11 from 15.5.
  for (let x = 5; x < 27; x++)
    icon.rect(
      x,
      24 + Math.round(Math.sqrt(Math.max(0, 1 - ((x - 15.5) / 11) ** 2)) * 2) - 1,
      1,
      2,
      metal,
      x < 12 ? 5 : 3,
    );
  return icon.rect(9, 14, 2, 6, "steel", 6).rect(10, 21, 1, 1, "steel", 6);
}

/** A glass drop in a small stand. */
export function tear(liquid: Paint): Surface {
  const icon = newIcon();
  // Ball and triangle are joined before the outline, so the edge runs around one drop and not
  // between the two shapes.
  icon
    .ball(16, 19, 9, 9, liquid, orb)
    .poly(corners("16,1 24,15 8,15"), liquid, (x, y) => (x < 14 ? 5 : y < 9 ? 5 : x < 19 ? 4 : 3))
    .outline();
  // The stand follows the outline and covers the bottom of the drop, which would otherwise appear
  // in front of it.
  icon
    .rect(8, 27, 16, 4, "gold", (i, j) => (j === 3 ? 1 : i < 5 ? 6 : i < 11 ? 4 : 2))
    .line(7, 22, 9, 27, "gold", 5, 2)
    .line(24, 22, 22, 27, "gold", 3, 2);
  icon.stamp(13, 13, ["...6..", "..66..", ".6666.", ".66566", ".65556", "..666."], liquid);
  return glint(icon, 11, 16);
}

/** A tall bottle with a label. `sign` is printed on it. */
export function bottle(
  glass: Paint,
  cap: Paint,
  label: Paint,
  sign: readonly string[] = [],
  ink: Paint = "ruby",
): Surface {
  const icon = newIcon();
  icon.poly(
    corners("13,5 19,5 19,10 24,14 24,30 8,30 8,14 13,10"),
    glass,
    (x, y) => (x < 11 ? 6 : x < 15 ? 5 : x < 20 ? 4 : 2) - (y > 28 ? 1 : 0),
  );
  icon.rect(12, 1, 8, 5, cap, (i, j) => (j === 4 ? 1 : i < 3 ? 5 : i < 6 ? 4 : 2)).outline();
  icon.rect(9, 16, 14, 10, label, (i, j) => (j === 0 || i === 0 ? 6 : i > 10 ? 3 : 5));
  // The sign is centred on 16,21, the middle of the label; a pattern of six by six starts at
  // 13,18. Its width is read from the first row alone, so all rows need the same length. With no
  // sign the width counts as 0.
  return icon.stamp(16 - Math.ceil((sign[0]?.length ?? 0) / 2), 21 - Math.ceil(sign.length / 2), sign, ink);
}

/**
 * Six by six pixels, where a dot leaves the pixel alone and the digit is a shade. The callers'
 * fixed positions rely on this size.
 */
export const CROSS = ["..33..", "..33..", "333333", "333333", "..33..", "..33.."];

/**
 * Draws a pill bottle with two loose pills in front. The label is two columns narrower than the
 * body, so a strip of plastic stays visible on both sides.
 */
export function pills(plastic: Paint): Surface {
  const icon = newIcon();
  icon
    .rect(7, 9, 14, 20, plastic, (i, j) => (j === 19 ? 1 : tube(14)(i)))
    .rect(6, 3, 16, 7, "bone", (i, j) => (j === 6 ? 1 : i % 3 === 2 ? 3 : i < 6 ? 6 : 5))
    .outline();
  icon
    .rect(8, 14, 12, 9, "bone", (i) => (i < 9 ? 6 : 4))
    .rect(10, 16, 8, 2, "blue", 3)
    .rect(10, 20, 6, 1, "blue", 2);
  // Each pill gets its own surface and outline, which separates it from the bottle where they
  // touch.
  for (const [x, y, paint] of [
    [23, 26, "ruby"],
    [26, 20, "bone"],
  ] as const) {
    icon.blit(
      newIcon()
        .ball(x, y, 3.6, 2.8, paint, (a) => (a < 0 ? 6 : 4))
        .outline(),
      0,
      0,
    );
  }
  return icon;
}

/**
 * Draws a spray can with mist leaving to the left. The mist is added after the outline, because an
 * edge around each droplet would turn it into a solid dot. Inside this function the parameter can
 * hides the function of that name.
 */
export function spray(can: Paint): Surface {
  const icon = newIcon();
  icon
    .rect(9, 11, 14, 19, can, (i, j) => (j === 18 ? 1 : tube(14)(i)))
    .poly(corners("11,11 13,7 19,7 21,11"), "steel", (x) => (x < 15 ? 6 : 3));
  icon.rect(13, 3, 6, 5, "bone", (i) => (i < 3 ? 6 : 3)).outline();
  icon.rect(10, 16, 12, 8, "bone", (i) => (i < 9 ? 6 : 4)).stamp(13, 17, CROSS, "ruby");
  for (const [x, y] of corners("9,4 6,2 6,6 3,4 2,1 2,7")) icon.rect(x, y, 2, 1, "cyan", 5);
  return icon;
}

/**
 * Draws a drink can with a jagged stripe. The lid is painted over the top of the body before the
 * outline, so both share one edge; the stripe and the dark opening come afterwards.
 */
export function can(paint: Paint, stripe: Paint): Surface {
  const icon = newIcon();
  icon.rect(8, 4, 16, 25, paint, (i, j) => (j === 24 ? 1 : tube(16)(i)));
  icon
    .ball(16, 4.5, 8, 2.8, "steel", (a, b) => (a + b < -0.3 ? 6 : Math.hypot(a, b) > 0.7 ? 3 : 4))
    .rect(9, 28, 14, 2, "steel", (i) => (i < 5 ? 5 : 2))
    .outline();
  icon.poly(corners("17,8 10,18 15,18 13,26 22,15 17,15 20,8"), stripe, (x, y) => (x + y < 28 ? 6 : 5));
  return icon.rect(15, 3, 3, 1, "night", 1);
}

/**
 * Builds a syringe along the diagonal from the thumb rest at 1 to the needle tip at 60. The needle
 * is added after the outline, which would make so thin a stroke look thick; it starts at 44,
 * inside the tip that ends at 45, so the two connect.
 */
export function syringe(liquid: Paint): Surface {
  const icon = newIcon();
  diagonal(icon, barStroke("steel", 13, 40, 5));
  diagonal(icon, barStroke("steel", 2, 13, 1.5));
  diagonal(icon, barStroke("steel", 1, 4, 6));
  diagonal(icon, barStroke("steel", 11, 14, 8));
  diagonal(icon, barStroke("steel", 40, 45, 2.5));
  icon.outline();
  diagonal(
    icon,
    barStroke("steel", 44, 60, 0.6, () => 1),
  );
  diagonal(
    icon,
    barStroke(liquid, 20, 39, 3.4, () => 0),
  );
  // Marks fall on multiples of 5 strictly between 20 and 38, so at 25, 30 and 35, and on one side
  // of the axis only.
  diagonal(icon, (along, across) =>
    along > 20 && along < 38 && along % 5 === 0 && across > 0 && across < 4 ? ["night", 1] : null,
  );
  return icon.stamp(27, 0, [".6.", "666", ".6."], liquid);
}

const SNOW = ["...6...", ".6.6.6.", "..666..", "6666666", "..666..", ".6.6.6.", "...6..."];

/** A pleated ice bag with a broad cap. */
export function iceBag(paint: Paint): Surface {
  const icon = newIcon();
  icon.poly(corners("11,8 21,8 28,15 4,15"), paint, (x) => (x % 4 === 0 ? 1 : x < 14 ? 5 : 3));
  // Multiplying a by the radius 13 gives back whole pixels, so folds appear 4, 8 and 12 pixels to
  // either side, in the upper part only. The test against 0.15 leaves out the middle, where 0
  // would also count as a multiple of 4.
  icon.ball(16, 20, 13, 9.5, paint, (a, b, _c, lit) =>
    Math.abs(a) > 0.15 && b < -0.35 && Math.round(a * 13) % 4 === 0
      ? 2
      : lit > 0.75
        ? 5
        : lit > 0.3
          ? 4
          : lit > 0
            ? 3
            : 2,
  );
  icon
    .rect(10, 2, 12, 6, "bone", (i, j) => (j === 0 ? 6 : j === 5 ? 2 : i % 3 === 2 ? 3 : i > 8 ? 4 : 5))
    .outline();
  return icon.stamp(12, 16, SNOW, "bone").stamp(5, 17, ["66", "6."], paint);
}

/** A roll of bandage with its loose end. */
export function dressing(cloth: Paint, mark: Paint): Surface {
  const icon = newIcon();
  // The top shows the wound layers as rings: the distance from the centre times 6 is rounded down,
  // and odd results are dark. At half the radius that gives 3, so level 3.
  icon
    .rect(6, 8, 15, 19, cloth, (i, j) => (j % 5 === 4 ? 3 : i < 4 ? 6 : i < 10 ? 5 : 4))
    .ball(13.5, 8, 7.5, 4, cloth, (a, b) => (Math.floor(Math.hypot(a, b) * 6) % 2 ? 3 : 6));
  icon
    .ball(13.5, 27, 7.5, 3, cloth, (_a, b) => (b < 0 ? null : 3))
    .poly(corners("20,13 28,16 30,28 22,27"), cloth, (x, y) => (x + y < 42 ? 6 : 4))
    .outline();
  return icon.stamp(9, 15, CROSS, mark);
}

/** A round tin of salve with its lid beside it. */
export function tin(paint: Paint, salve: Paint): Surface {
  const icon = newIcon();
  // The lid is drawn first, so the box overlaps it. The last argument of the stamp replaces the
  // pattern's 3 with bone at level 6, which makes the cross bright.
  icon
    .blit(
      newIcon()
        .ball(22, 9, 9, 7, paint, (a, b) =>
          Math.hypot(a, b) > 0.76 ? (a + b < 0 ? 6 : 2) : a + b < -0.2 ? 5 : 4,
        )
        .outline(),
      0,
      0,
    )
    .stamp(19, 6, CROSS, "bone", { 3: ["bone", 6] });
  const box = newIcon()
    .ball(13, 23, 11, 7, paint, (a) => (a < -0.4 ? 5 : a < 0.4 ? 3 : 2))
    .ball(13, 20, 11, 6.5, "steel", (a, b) => (a + b < 0 ? 6 : 4));
  // The salve comes after the outline and is smaller than the steel ellipse, so a metal rim
  // remains around it.
  box
    .outline()
    .ball(13, 20, 9, 5, salve, (a, b) => (a + b < -0.3 ? 6 : a + b < 0.5 ? 5 : 4))
    .stamp(10, 18, ["..33..", ".3..3.", "...3.."], salve);
  return icon.blit(box, 0, 0);
}

/** A squeezed tube with gel at its opening. */
export function gelTube(paint: Paint, gel: Paint): Surface {
  const icon = newIcon();
  diagonal(icon, (along, across) => {
    if (along < 5 || along > 42) return null;
    // The tube keeps a half width of 10 up to along 30 and then narrows by 0.35 a step, to 5.8 at
    // 42, where the nozzle begins. The shading limits scale with half, so the highlight narrows
    // too.
    const half = 10 - Math.max(0, along - 30) * 0.35;
    return Math.abs(across) <= half
      ? [along < 9 ? "steel" : paint, across < -half * 0.4 ? 6 : across < half * 0.3 ? 5 : 3]
      : null;
  });
  diagonal(
    icon,
    barStroke("steel", 42, 49, 4, (along) => (along % 3 === 0 ? -2 : 0)),
  );
  icon.outline();
  diagonal(icon, (along, across) =>
    along > 14 && along < 28 && Math.abs(across) < 6 ? [gel, across < 0 ? 4 : 3] : null,
  );
  icon.stamp(7, 18, ["..66..", "..66..", "666666", "666666", "..66..", "..66.."], "bone");
  return icon.blit(newIcon().ball(26.5, 5, 4, 4, gel, orb).outline(), 0, 0);
}

/** A steaming, sparkling dark drink in a tin mug. */
export function darkTea(mug: Paint): Surface {
  const icon = newIcon();
  // Null within 0.55 of the centre opens the handle. Its left side disappears behind the cup,
  // which is blitted later.
  icon.ball(25, 20, 6, 6, mug, (a, b) => (Math.hypot(a, b) > 0.55 ? (a < 0.3 ? 4 : 2) : null)).outline();
  const cup = newIcon()
    .poly(corners("3,13 24,13 23,29 21,31 6,31 4,29"), mug, (x) => (x < 7 ? 6 : x < 14 ? 5 : x < 19 ? 4 : 2))
    .ball(13.5, 13, 10.5, 4, mug, (a, b) => (a + b < 0 ? 6 : 4))
    .outline();
  cup.ball(13.5, 13.4, 8.4, 2.8, "umber", (a, b) => (a + b < -0.5 ? 3 : 1));
  for (const [x, y] of corners("9,13 14,12 17,14")) cup.rect(x, y, 2, 1, "fire", 5);
  cup.rect(4, 27, 19, 1, "blue", 3).stamp(16, 19, ["22", "12"], "rust");
  icon.blit(cup, 0, 0);
  // The steam goes on last and without an outline, so it stays thin.
  return icon
    .stamp(7, 1, ["..5", ".5.", "5..", ".5.", "..5", ".5."], "steel")
    .stamp(15, 0, [".5..", "..5.", "...5", "..5.", ".5..", "..5.", "..5."], "steel");
}

/** A hard case with a handle and a sign on its lid. */
export function kit(paint: Paint, sign: Paint, light?: Paint): Surface {
  const icon = newIcon();
  // Leaving out the inner part of the first rect makes a handle open at the bottom, where the case
  // closes it. In the case, corner adds the distances to the nearest side and the nearest top or
  // bottom edge; sums below 2 are dropped, which rounds all four corners by three pixels.
  icon
    .rect(11, 3, 10, 5, "panel", (i, j) => (j > 1 && i > 1 && i < 8 ? null : 4))
    .rect(2, 7, 28, 22, paint, (i, j) => {
      const corner = Math.min(i, 27 - i) + Math.min(j, 21 - j);
      return corner < 2 ? null : j === 9 ? 1 : j < 9 ? (i < 8 ? 6 : 5) : i < 5 ? 5 : i > 21 ? 2 : 4;
    });
  icon.outline();
  icon.ball(16, 18, 6.5, 6.5, "bone", (a, b) => (a + b < 0.4 ? 6 : 4)).stamp(13, 15, CROSS, sign);
  for (const x of [5, 24]) icon.rect(x, 15, 3, 4, "steel", (_, j) => (j < 2 ? 6 : 3));
  // The strip of light is drawn only when a paint is given.
  return light ? icon.rect(5, 25, 22, 1, light, 5) : icon;
}

/** A canister between two caps, with a window that shows its contents. */
export function canister(metal: Paint, liquid: Paint): Surface {
  const icon = newIcon();
  // Every sixth row is one level darker, which gives the liquid faint bands. The caps are painted
  // over both ends, so the liquid may reach under them.
  icon.rect(8, 7, 16, 18, liquid, (i, j) => (i < 3 ? 6 : i < 8 ? 5 : i < 13 ? 4 : 3) - (j % 6 === 5 ? 1 : 0));
  for (const y of [3, 23]) icon.rect(6, y, 20, 6, metal, (i, j) => (j === 0 ? 6 : j === 5 ? 1 : tube(20)(i)));
  icon.rect(12, 0, 8, 4, "panel", (i) => (i < 3 ? 5 : 3)).outline();
  icon.rect(9, 9, 2, 13, "steel", 6);
  for (const [x, y] of corners("15,12 18,16 14,19 19,20")) icon.rect(x, y, 2, 2, liquid, 6);
  return icon.rect(8, 25, 5, 2, "night", 1).rect(20, 25, 3, 2, "gold", 5);
}

/** A pistol-shaped injector with a glass cartridge. */
export function injector(metal: Paint, liquid: Paint): Surface {
  const icon = newIcon();
  icon
    .poly(corners("14,15 21,15 24,29 17,29"), "panel", (x) => (x < 19 ? 4 : 2))
    .rect(8, 5, 20, 12, metal, (i, j) => (j < 2 ? 6 : j > 9 ? 2 : i < 7 ? 5 : 4))
    .rect(5, 8, 4, 6, metal, (_i, j) => (j < 2 ? 5 : 3))
    .rect(1, 10, 5, 1, "steel", 6)
    .rect(26, 7, 4, 8, "panel", (i) => (i < 2 ? 4 : 2))
    .outline();
  // The cartridge has its own outline, so it looks set into the body and not painted on.
  icon.blit(
    newIcon()
      .rect(11, 8, 13, 6, liquid, (i, j) => (j < 2 ? 6 : i > 9 || j > 4 ? 3 : 5))
      .outline(),
    0,
    0,
  );
  return icon.rect(13, 19, 2, 4, "night", 2).rect(1, 13, 2, 3, liquid, (_i, j) => (j ? 5 : 6));
}

/** A flask with a wide base, a waxed cork and a tag on a string. */
export function brew(liquid: Paint): Surface {
  const icon = newIcon();
  icon.poly(corners("13,8 19,8 19,13 28,27 26,30 6,30 4,27 13,13"), "steel", (x) => (x < 14 ? 6 : 4));
  // The liquid follows the flask's slope but stays inside it, leaving glass visible all around.
  // Its top rows at y 18 and 19 get level 6 and read as the surface.
  icon.poly(corners("12,18 20,18 26,27 25,29 7,29 6,27"), liquid, (x, y) =>
    y < 20 ? 6 : x < 11 ? 5 : x < 18 ? 4 : x < 22 ? 3 : 2,
  );
  icon
    .rect(12, 6, 8, 3, "steel", (i) => (i < 3 ? 6 : 3))
    .rect(13, 1, 6, 6, "wood", (i) => (i < 2 ? 5 : i > 3 ? 2 : 4))
    .rect(12, 1, 8, 2, "red", (i) => (i < 3 ? 5 : 3))
    .outline();
  icon.rect(12, 11, 8, 1, "rust", 3).line(19, 11, 23, 15, "rust", 4);
  icon.blit(
    newIcon()
      .poly(corners("21,13 28,15 26,22 20,20"), "sand", (x) => (x < 23 ? 6 : 4))
      .outline(),
    0,
    0,
  );
  for (const [x, y] of corners("10,25 15,22 17,27")) icon.rect(x, y, 2, 2, liquid, 6);
  return icon;
}

/** Three glass vials in a holder. */
export function vial(liquid: Paint): Surface {
  const icon = newIcon();
  for (const [x, level] of [
    [5, 1],
    [13, 0],
    [21, -1],
  ] as const) {
    // Only negative levels count in the middle columns, so the first two vials get 4 there and the
    // third gets 3.
    const glass = newIcon().rect(x, 4, 7, 24, liquid, (i, j) =>
      j < 7 ? (i < 2 ? 6 : 5) : i < 2 ? 5 : i < 5 ? 4 + Math.min(0, level) : 2,
    );
    glass
      .rect(x, 2, 7, 5, "rust", (i, j) => (j === 4 ? 1 : i < 3 ? 5 : 3))
      .outline()
      .rect(x + 1, 8, 5, 3, "steel", 5);
    icon.blit(glass, 0, 0);
  }
  // The holder is blitted last, across all three vials, so they appear to stand behind its front.
  return icon.blit(
    newIcon()
      .rect(2, 16, 28, 7, "wood", (i, j) => (j === 0 ? 6 : j === 6 ? 1 : i % 9 === 8 ? 2 : i < 12 ? 4 : 3))
      .outline(),
    0,
    0,
  );
}
