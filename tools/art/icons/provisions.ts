/*
 * Draws icons of food, plants and glass samples by layering shapes from back to front. Each
 * drawing starts from an empty surface and shares nothing with other calls. An outline goes around
 * what a surface holds at that moment, so a part that needs its own edge is drawn and outlined
 * separately and then blitted, while details added after the outline stay without one. Shading
 * callbacks return a level, low for dark and high for light, or null to leave a pixel alone. Rect
 * passes them offsets from its corner, poly passes icon coordinates, and ball passes offsets
 * scaled by its radii.
 */
import type { Paint } from "../drawing/paints";
import { corners } from "../terrain/corners";
import type { Surface } from "../terrain/surface";
import { barStroke, diagonal, glint, newIcon, orb } from "./brushes";

/** Food and plants. */

/** A smoked ham on its bone, bound with string. */
export function driedMeat(meat: Paint): Surface {
  const icon = newIcon();
  diagonal(icon, barStroke("bone", 40, 55, 2));
  icon.ball(26, 3.6, 2.8, 2.8, "bone", 5).ball(28.5, 6, 2.8, 2.8, "bone", 4).outline();
  const ham = newIcon();
  diagonal(ham, (along, across) => {
    // Half a sine wave gives the width, and the power 0.7 pulls the bulge towards the low end:
    // half peaks at 13.5 near along 18 and falls to zero at 46. Below along 2 the power of a
    // negative number is NaN, but the range test yields null there.
    const half = Math.sin(Math.min(1, (along - 2) / 44) ** 0.7 * Math.PI) * 13.5;
    return along > 2 && along < 46 && Math.abs(across) < half
      ? [meat, across < -half * 0.45 ? 5 : across < half * 0.25 ? 4 : across < half * 0.7 ? 3 : 2]
      : null;
  });
  ham.outline();
  // Each string is a band that slants by 0.2 along for every step across. The solid test turns the
  // diagonal position back into a pixel, so along 20 and across 4 become x 12 and y 23. It keeps
  // the string on the meat, which therefore has to be painted first.
  for (const at of [14, 22, 30])
    diagonal(ham, (along, across) =>
      Math.abs(along - at - across * 0.2) < 1.2 &&
      Math.abs(across) < 11 &&
      ham.solid((along + across) >> 1, 31 - ((along - across) >> 1))
        ? ["cream", across < 0 ? 6 : 3]
        : null,
    );
  return icon.blit(ham, 0, 0);
}

/** Strips of dried meat in a twist of paper. */
export function jerky(meat: Paint): Surface {
  const icon = newIcon();
  // Every strip is outlined on its own surface before it is blitted; one shared outline would
  // merge the three into a single shape. The remainder by 9 makes slanting dark streaks: x 8 and y
  // 11 give 27, remainder 0, hence level 2.
  for (const [x, top, level] of [
    [7, 6, 4],
    [13, 2, 5],
    [19, 5, 3],
  ] as const) {
    icon.blit(
      newIcon()
        .poly(
          [
            [x, top + 2],
            [x + 3, top],
            [x + 6, top + 2],
            [x + 7, 22],
            [x, 22],
          ],
          meat,
          (px, py) => ((px * 2 + py) % 9 < 2 ? 2 : px < x + 2 ? 5 : level),
        )
        .outline(),
      0,
      0,
    );
  }
  // The paper comes after the strips and hides their lower ends, which stop at y 22. The red line
  // is last, so it crosses the paper without an edge.
  return icon
    .blit(
      newIcon()
        .poly(corners("3,16 29,14 26,30 7,30"), "sand", (x, y) =>
          y < 17 ? 6 : (x + y) % 11 < 2 ? 2 : x < 12 ? 5 : x < 21 ? 4 : 3,
        )
        .outline(),
      0,
      0,
    )
    .line(6, 23, 27, 22, "red", 4);
}

/** A round loaf with a cross cut into its crust. */
export function roundLoaf(crust: Paint): Surface {
  const icon = newIcon();
  icon
    .ball(16, 18, 14, 11, crust, (_a, _b, _c, lit) => (lit > 0.86 ? 5 : lit > 0.4 ? 4 : lit > -0.05 ? 3 : 2))
    .outline();
  // Each cut is a wide light stroke followed by a darker one shifted slightly to the side, which
  // reads as depth. Swapping the two would cover part of the shadow.
  icon
    .line(8, 14, 24, 20, "sand", 6, 2)
    .line(9, 16, 24, 22, "sand", 3)
    .line(20, 10, 11, 23, "sand", 6, 2)
    .line(22, 11, 13, 24, "sand", 3);
  for (const [x, y] of corners("12,10 17,9 7,18 19,25 25,16")) icon.rect(x, y, 2, 1, "sand", 5);
  return icon;
}

/** A sandwich cut in half, so that its filling is visible. */
export function sandwich(crust: Paint): Surface {
  const icon = newIcon();
  icon.poly(corners("2,20 20,3 30,20 30,23 2,23"), "sand", (x, y) => (x + y < 24 ? 6 : x + y < 40 ? 5 : 4));
  icon.line(3, 19, 19, 4, crust, 4, 2).line(20, 4, 29, 19, crust, 2, 2).outline();
  // The layers are stacked without gaps from y 21 to 29, so changing one height means moving the
  // layers below it. They have their own surface to get an outline that separates them from the
  // bread.
  const filling = newIcon()
    .rect(2, 21, 28, 2, "clover", (i) => (i % 5 < 3 ? 5 : 3))
    .rect(3, 23, 26, 2, "ruby", (i) => (i % 7 < 5 ? 4 : 3));
  filling
    .rect(2, 25, 28, 2, "gold", (i) => (i % 9 === 0 ? 3 : 5))
    .rect(2, 27, 28, 3, "sand", (i, j) => (j === 2 ? 2 : i < 12 ? 5 : 4));
  icon.blit(filling.outline(), 0, 0);
  for (const [x, y] of corners("17,10 13,15 20,14 23,18 9,18")) icon.rect(x, y, 2, 1, "sand", 3);
  return icon;
}

/** A bar half out of its wrapper. */
export function bar(content: Paint, wrapper: Paint, foil: Paint = "steel"): Surface {
  const icon = newIcon();
  diagonal(icon, (along, across) => {
    if (along < 30 || along > 56 || Math.abs(across) > 9) return null;
    // Grooves start at along 30, 39 and 48, and one more runs down the middle, dividing the bar
    // into pieces.
    const seam = (along - 30) % 9 < 1.5 || Math.abs(across) < 1;
    return [content, seam ? 1 : across < -5 ? 5 : across < 3 ? 4 : 3];
  });
  icon.outline();
  const paper = newIcon();
  diagonal(paper, (along, across) => {
    // The remainder makes the torn edge jump between 33 and just under 38: across 0 gives 33,
    // across 1 gives 35. Adding 90 keeps the dividend positive down to across -10.5. The bar
    // starts at 30, below the lowest tear, so no gap can open between them.
    const tear = 33 + ((across * 7 + 90) % 5);
    if (along < 6 || along > tear || Math.abs(across) > 10.5) return null;
    return [along > tear - 4 || along < 9 ? foil : wrapper, across < -6 ? 6 : across < 3 ? 4 : 3];
  });
  paper.outline();
  diagonal(paper, (along, across) =>
    along > 15 && along < 27 && Math.abs(across) < 4 ? ["bone", across < 0 ? 6 : 5] : null,
  );
  return icon.blit(paper, 0, 0);
}

/** Pressed beans in the shape of a brick, half out of their foil. */
export function block(content: Paint, foil: Paint, label: Paint): Surface {
  const icon = newIcon();
  // Three faces meet at 16,17, and their levels 5, 4 and 2 alone make the solid look, with light
  // from the upper left.
  icon
    .poly(corners("16,3 30,10 16,17 2,10"), content, 5)
    .poly(corners("2,10 16,17 16,29 2,22"), content, 4)
    .poly(corners("30,10 16,17 16,29 30,22"), content, 2);
  icon.outline();
  for (const [x, y] of corners("9,9 15,6 20,10 14,12 24,9 5,13 11,16 20,17 26,13"))
    icon.rect(x, y, 2, 1, "rust", x < 17 ? 3 : 2);
  const wrapper = newIcon()
    .poly(corners("2,16 5,19 7,18 10,21 13,20 16,24 16,30 2,23"), foil, (x) => (x < 5 ? 6 : 5))
    .poly(corners("30,16 27,18 25,18 22,21 19,20 16,24 16,30 30,23"), foil, 3)
    .outline();
  wrapper.line(5, 22, 15, 27, label, 5, 2).line(17, 27, 28, 22, label, 3, 2);
  return icon.blit(wrapper, 0, 0);
}

/** A paper box with a wire handle, and chopsticks. */
export function takeaway(paint: Paint): Surface {
  const icon = newIcon();
  icon.line(20, 0, 14, 14, "wood", 5, 2).line(24, 1, 18, 14, "wood", 4, 2);
  for (const x of [9, 13, 17, 21]) icon.ball(x, 11, 3, 3, "gold", orb);
  icon.outline();
  // The box is blitted over the chopsticks and the gold balls, so both seem to stand in it. Its
  // front begins at y 12, above the lower ends of both.
  const box = newIcon()
    .poly(corners("4,12 28,12 25,30 7,30"), "bone", (x, y) => (y > 28 ? 2 : x < 10 ? 6 : x < 20 ? 5 : 3))
    .outline();
  box
    .ball(16, 21, 5.5, 5.5, paint, (a, b) => (a + b < 0 ? 5 : 4))
    .stamp(13, 18, ["..6...", "666666", "..6.6.", ".666..", "6..6.."], "bone");
  return icon.blit(box, 0, 0);
}

/** A tin with a ring pull and a plain label. */
export function tinned(paint: Paint): Surface {
  const icon = newIcon();
  // The bottom is rounded by an ellipse whose upper half returns null; without that it would paint
  // over the side of the tin.
  icon
    .rect(5, 9, 22, 18, "steel", (i, j) => (j === 17 ? 1 : i < 4 ? 6 : i < 11 ? 4 : i < 17 ? 3 : 2))
    .ball(16, 27, 11, 3.5, "steel", (a, b) => (b < 0 ? null : a < 0 ? 4 : 2));
  icon.ball(16, 9, 11, 4.5, "steel", (a, b) => (Math.hypot(a, b) > 0.8 ? 6 : a + b < 0 ? 5 : 4)).outline();
  icon.rect(6, 15, 20, 10, paint, (i, j) => (j === 0 ? 6 : i < 5 ? 5 : i < 13 ? 4 : 3));
  // Null inside half the radius leaves a hole through which the lid shows, turning the ellipse
  // into a ring.
  icon.ball(17, 9, 3.4, 1.8, "iron", (a, b) => (Math.hypot(a, b) > 0.5 ? 2 : null));
  return icon.rect(9, 18, 12, 1, "rust", 1).rect(9, 20, 8, 1, "rust", 1).rect(9, 22, 10, 1, "rust", 2);
}

/** Fruit in a jar with a cloth over its lid. */
export function preserves(cloth: Paint): Surface {
  const icon = newIcon();
  // The sum of the distances to the side and to the bottom drops three pixels from each lower
  // corner: i 1 with j 18 gives 1 and is left out, i 2 gives 2 and stays.
  icon.rect(6, 11, 20, 19, "plum", (i, j) =>
    Math.min(i, 19 - i) + (18 - j) < 2 ? null : i < 3 ? 5 : i > 15 ? 2 : 3,
  );
  for (const [x, y] of corners("11,16 19,15 13,23 21,22 16,19")) icon.ball(x, y, 3.4, 3.4, "plum", orb);
  icon.outline();
  icon.blit(
    newIcon()
      .poly(corners("8,2 24,2 29,11 26,10 23,13 19,10 15,13 11,10 7,13 3,11"), cloth, (x, y) =>
        (x + y) % 6 < 2 ? 3 : x < 14 ? 6 : 4,
      )
      .outline(),
    0,
    0,
  );
  return icon.rect(9, 9, 15, 2, "red", (i, j) => (j ? 2 : i < 6 ? 5 : 4)).rect(8, 15, 2, 9, "bone", 6);
}

/** A sealed tray with a label. */
export function tray(paint: Paint, light: Paint): Surface {
  const icon = newIcon();
  icon
    .rect(3, 8, 26, 20, "steel", (i, j) =>
      i % 3 === 0 && (j < 2 || j > 17) ? 3 : i + j < 12 ? 6 : i + j > 34 ? 3 : 4,
    )
    .outline();
  icon.rect(6, 12, 20, 9, paint, (i, j) => (j === 0 ? 6 : i < 8 ? 5 : 4)).rect(6, 22, 13, 2, light, 5);
  return icon
    .stamp(8, 14, ["1.1.111.1", "1.1.1.1.1", "111.1.1.1", "..1.111.1"], "panel")
    .rect(20, 14, 4, 5, "rust", 4);
}

/** A pale flower that opens at night. */
export function nightFlower(petal: Paint): Surface {
  const icon = newIcon();
  icon
    .line(16, 31, 16, 17, "pine", 3, 2)
    .poly(corners("16,28 6,27 4,20 13,23"), "pine", 4)
    .poly(corners("17,26 27,24 28,17 19,20"), "pine", 3)
    .outline();
  // The third number is added to the shade, so the lower petals are darker: a highlight of 6
  // becomes 4 at level -2. Later petals overlap earlier ones, and the gold centre must come last
  // to cover the place where they meet.
  for (const [x, y, level] of [
    [16, 4, 0],
    [8, 9, 0],
    [24, 9, -1],
    [11, 17, -1],
    [21, 17, -2],
  ] as const) {
    icon.blit(
      newIcon()
        .ball(x, y, 5, 5, petal, (_a, _b, _c, lit) => (lit > 0.8 ? 6 : lit > 0.3 ? 5 : 4) + level)
        .outline(),
      0,
      0,
    );
  }
  return icon.blit(newIcon().ball(16, 11.5, 3.4, 3.4, "gold", orb).outline(), 0, 0);
}

/** A young plant in a pot. */
export function potted(leaf: Paint, pot: Paint): Surface {
  const icon = newIcon();
  icon.line(16, 21, 16, 8, leaf, 2, 2);
  for (const [text, level] of [
    ["16,15 5,14 3,6 12,8", 4],
    ["17,13 27,12 30,4 20,6", 3],
    ["16,9 12,3 17,0 21,3", 5],
    ["16,20 7,21 4,15 12,16", 3],
    ["18,19 25,20 28,14 20,15", 2],
  ] as const) {
    icon.blit(
      newIcon()
        .poly(corners(text), leaf, (x, y) => level + ((x + y) % 7 === 0 ? -1 : 0))
        .outline(),
      0,
      0,
    );
  }
  // The pot is drawn last and hides the foot of the stem, which reaches y 21 while the pot starts
  // at y 20.
  return icon
    .blit(
      newIcon()
        .poly(corners("8,20 25,20 23,31 10,31"), pot, (x, y) => (y < 23 ? 5 : x < 13 ? 4 : x < 19 ? 3 : 2))
        .outline(),
      0,
      0,
    )
    .rect(9, 23, 15, 1, pot, 1);
}

/**
 * Draws a pulled-up plant whose stems all fan out from 9,21. The ball of dirt is painted over that
 * point to hide the joint, and a single outline then encloses stems and roots together.
 */
export function weeds(leaf: Paint): Surface {
  const icon = newIcon();
  for (const [x, y, level] of [
    [12, 4, 4],
    [18, 1, 5],
    [23, 5, 4],
    [28, 8, 5],
    [30, 15, 3],
  ] as const)
    icon.line(9, 21, x, y, leaf, level, 3);
  icon
    .ball(9, 22, 5, 4, "dirt", orb)
    .line(7, 24, 3, 30, "dirt", 3, 2)
    .line(9, 25, 10, 30, "dirt", 4, 2)
    .line(11, 24, 17, 29, "dirt", 2, 2)
    .outline();
  for (const [x, y] of corners("18,2 28,8")) icon.stamp(x - 1, y - 1, [".5.", "565", ".5."], "gold");
  return icon;
}

/** A white turnip with a darker top, slightly crooked. */
export function turnip(leaf: Paint): Surface {
  const icon = newIcon();
  // Column 16 is two levels darker and forms a rib. Only the middle leaf crosses it, going from 5
  // to 3 there.
  for (const [text, level] of [
    ["14,13 3,8 4,2 11,4", 3],
    ["18,13 29,9 29,3 21,4", 2],
    ["13,13 12,3 16,0 20,3 19,13", 5],
  ] as const)
    icon.blit(
      newIcon()
        .poly(corners(text), leaf, (x) => level - (x === 16 ? 2 : 0))
        .outline(),
      0,
      0,
    );
  const body = newIcon();
  body
    .ball(16, 18.5, 11.5, 8, "cream", orb)
    .poly(corners("9,23 23,23 17,28 19,31 15,31 13,27"), "cream", (x) => (x < 13 ? 5 : x < 17 ? 4 : 2));
  // This ellipse matches the cream one exactly, so the colour fits the body's edge. The sine makes
  // the lower border wavy, with b between -0.17 and 0.07, and null below it keeps the cream.
  body.ball(16, 18.5, 11.5, 8, "plum", (a, b, _c, light) =>
    b > -0.05 + Math.sin(a * 9) * 0.12 ? null : light > 0.8 ? 5 : light > 0.3 ? 4 : 3,
  );
  body.outline().line(9, 22, 13, 23, "cream", 2).line(18, 25, 22, 24, "cream", 1);
  return icon.blit(body, 0, 0);
}

/** Glowing mushrooms. */
export function fungus(cap: Paint, stalk: Paint = "bone"): Surface {
  const icon = newIcon();
  for (const [x, y, size, level] of [
    [23, 15, 6, 0],
    [8, 20, 5, 0],
    [15, 9, 9, 0],
  ] as const) {
    // The stalk takes its shade from a list of four, one for each column, so its width and the
    // list have to change together. The height 30 - y puts every foot on the same ground.
    const one = newIcon().rect(x - 2, y, 4, 30 - y, stalk, (i) => [6, 5, 4, 2][i]);
    one
      .ball(x, y + 2, size, size, cap, (a, b, _c, lit) =>
        b > 0.18 ? null : lit > 0.8 ? 6 : lit > 0.4 ? 5 : lit > 0 ? 4 : a > 0 ? 3 : 4,
      )
      .outline();
    // Spots too far from the middle are skipped on small caps: size 5 keeps one, size 6 two and
    // size 9 all three.
    for (const [dx, dy] of corners("-3,-3 2,-4 4,-1"))
      if (Math.abs(dx) < size - 2) one.rect(x + dx, y + dy, 2, 2, stalk, 6);
    // Here level is the vertical shift of the blit, not a shade, and it is 0 for all three
    // mushrooms.
    icon.blit(one, 0, level);
  }
  return icon;
}

/**
 * Draws a glass tube and lets the caller fill it. The callback paints straight onto the icon after
 * the dark background and before caps and glass, so its drawing stays behind the reflections, and
 * the caps cover whatever reaches the ends.
 */
export function sample(glass: Paint, content: (icon: Surface) => void): Surface {
  const icon = newIcon();
  icon.rect(9, 6, 14, 20, "navy", (i, j) => (i < 3 ? 3 : j > 14 ? 1 : 2));
  content(icon);
  const caps = newIcon();
  for (const y of [2, 25])
    caps.rect(7, y, 18, 5, "steel", (i, j) => (j === 0 ? 6 : j === 4 ? 1 : i < 6 ? 5 : i < 12 ? 4 : 2));
  icon
    .blit(caps.outline(), 0, 0)
    .line(8, 7, 8, 24, glass, 4)
    .line(23, 7, 23, 24, glass, 2)
    .line(10, 9, 10, 20, "steel", 6);
  return icon.rect(14, 27, 4, 1, glass, 6);
}

/**
 * Takes the paint first and returns a function of the shape that sample expects as content. It
 * draws on the surface it is given and creates none.
 */
export const sprig = (leaf: Paint) => (icon: Surface) => {
  icon.line(16, 24, 16, 10, leaf, 3, 1);
  for (const [x, y] of corners("12,18 17,15 12,12 17,20")) icon.stamp(x, y, [".55.", "5544", ".44."], leaf);
  icon.stamp(15, 8, [".5", "55", "54"], leaf);
};

/**
 * Works like sprig, as content for sample. The glint comes last so that the ball and the specks
 * cannot cover it.
 */
export const spores = (paint: Paint) => (icon: Surface) => {
  icon.ball(16, 18, 5, 5, paint, orb);
  for (const [x, y] of corners("12,10 19,9 15,12 20,13 12,23 20,22")) icon.rect(x, y, 2, 2, paint, 5);
  glint(icon, 14, 16);
};

/** Cut stalks, tied together. */
export function bunch(leaf: Paint): Surface {
  const icon = newIcon();
  for (const [text, level] of [
    ["13,22 3,13 2,5 11,11", 3],
    ["19,22 29,13 30,5 21,11", 2],
    ["14,20 8,8 12,1 17,9", 5],
    ["18,20 24,8 21,1 16,9", 4],
  ] as const) {
    const blade = newIcon().poly(corners(text), leaf, level).outline();
    icon.blit(blade, 0, 0);
  }
  // These ribs go on after all the blades are in place, so they also run over the outlines between
  // blades.
  icon
    .line(12, 8, 15, 19, leaf, 2)
    .line(20, 8, 17, 19, leaf, 1)
    .line(5, 9, 13, 20, leaf, 1)
    .line(27, 9, 19, 20, leaf, 1);
  // Every third column is dark, which splits one shape into separate stalks. The string is drawn
  // afterwards and covers the seam between stalks and blades.
  icon.blit(
    newIcon()
      .poly(corners("12,19 20,19 23,31 9,31"), leaf, (x) => (x % 3 === 0 ? 1 : x < 16 ? 4 : 3))
      .outline(),
    0,
    0,
  );
  return icon
    .rect(11, 20, 11, 3, "sand", (i, j) => (j === 2 ? 2 : i < 4 ? 6 : 4))
    .line(21, 22, 25, 26, "sand", 5);
}
