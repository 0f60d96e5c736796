/*
 * Paints item icons by stacking flat shapes on a fresh surface from `newIcon()`, with no state
 * kept between calls. A shape takes a paint and a level, or a callback that picks the level per
 * pixel and returns null to paint nothing there; lower levels are darker. Later shapes cover
 * earlier ones, so the big masses come first, then `outline()`, then small details that must not
 * get a contour of their own. Rectangle callbacks receive offsets from the rectangle's corner,
 * while polygon callbacks receive icon coordinates.
 */
import type { Paint } from "../drawing/paints";
import { corners } from "../terrain/corners";
import type { Surface } from "../terrain/surface";
import { diagonal, glint, newIcon, orb } from "./brushes";

/** Food, loot, papers and tools. */

export function ore(stone: Paint, vein: Paint): Surface {
  const icon = newIcon();
  // The whole rock goes down at level 4, then two facets repaint its top (6) and right side (3).
  // They share the corner 17,14, so the untouched part of the first polygon becomes the third,
  // front-left facet.
  icon.poly(corners("3,20 6,8 17,2 27,8 30,20 23,29 9,29"), stone, 4);
  icon.poly(corners("6,8 17,2 27,8 17,14"), stone, 6).poly(corners("27,8 30,20 23,29 17,14"), stone, 3);
  icon.outline();
  for (const [x, y] of [
    [6, 13],
    [14, 17],
    [17, 6],
    [9, 23],
    [22, 19],
  ] as const) {
    // In a stamp the digits are levels and the dots let the stone show through. Stamping after the
    // outline keeps the veins inside the rock free of dark borders.
    icon.stamp(x, y, [".555.", "56654", "55543", ".432."], vein);
  }
  return icon;
}

export function bone(): Surface {
  const icon = newIcon();
  // `along` grows from the lower left to the upper right, and `across` is the signed distance from
  // that axis. At across -2 the shaft gets 6, at 0 it gets 5 and at 3 it gets 3, which makes it
  // look round.
  diagonal(icon, (along, across) =>
    along > 14 && along < 48 && Math.abs(across) <= 3 ? ["bone", across < -1 ? 6 : across < 2 ? 5 : 3] : null,
  );
  for (const [x, y] of [
    [6, 22],
    [10, 26],
    [22, 6],
    [26, 10],
  ] as const)
    icon.ball(x, y, 4, 4, "bone", orb);
  // Outlining last gives shaft and knobs one common contour; doing it before the knobs would draw
  // a line between them.
  return icon.outline();
}

/** A purse with a drawstring, and coins beside it. */
export function pouch(cloth: Paint): Surface {
  const icon = newIcon();
  // The neck is drawn before the belly, whose ball and band then cover its lower edge.
  icon.poly(corners("6,3 11,5 15,2 19,5 24,3 20,11 10,11"), cloth, (x) => (x < 12 ? 5 : x < 18 ? 4 : 2));
  icon.ball(15, 20, 12, 10.5, cloth, orb).rect(9, 10, 12, 3, cloth, (i) => (i < 4 ? 5 : i < 9 ? 4 : 2));
  icon.outline();
  // Folds above and below the string.
  icon.line(12, 6, 13, 10, cloth, 2).line(18, 6, 17, 10, cloth, 1);
  icon.line(12, 14, 9, 19, cloth, 2).line(15, 14, 15, 18, cloth, 2).line(18, 14, 21, 19, cloth, 1);
  // The string fills rows 11 and 12. The folds above stop at row 10 and those below start at row
  // 14, so neither runs into it.
  icon.rect(9, 11, 12, 2, "ruby", (i, j) => (j ? 2 : i < 6 ? 5 : 4));
  for (const [x, y] of [
    [27, 27],
    [21, 28],
  ] as const) {
    // The coins come after `outline()`, so their rim beyond 0.78 of the radius is painted at level
    // 0 to act as a border.
    icon.ball(x, y, 4.5, 3.6, "gold", (a, b) =>
      Math.hypot(a, b) > 0.78 ? 0 : a + b < -0.3 ? 6 : a + b < 0.5 ? 4 : 3,
    );
  }
  return icon;
}

export function lantern(): Surface {
  const icon = newIcon();
  // The null centre keeps the handle hollow. Its lower end disappears under the top plate, which
  // starts at row 9.
  icon.ball(16, 6, 5, 4, "steel", (a, b) => (Math.hypot(a, b) > 0.6 ? 4 : null));
  // The level is looked up by row, so each list needs as many entries as its rectangle has rows:
  // three for the top plate, four for the base.
  icon
    .rect(9, 9, 14, 3, "steel", (_, j) => [6, 4, 2][j])
    .rect(8, 26, 16, 4, "steel", (_, j) => [6, 4, 3, 1][j]);
  icon.rect(10, 12, 12, 14, "gold", (i, j) => (i === 0 || i === 11 ? 3 : j < 3 ? 4 : 5));
  icon.outline();
  return icon.stamp(13, 15, ["..5..", ".55..", ".565.", "56665", "56665", ".555."], "fire");
}

export function torchIcon(): Surface {
  const icon = newIcon();
  // The handle widens towards the flame: the half width is 2.2 at along 4 and 3.5 at along 30.
  diagonal(icon, (along, across) =>
    along > 3 && along < 34 && Math.abs(across) <= 2 + along * 0.05 ? ["wood", across < 0 ? 5 : 3] : null,
  );
  icon.outline();
  // The flame is built from large and dark to small and bright, so the order matters: a later dark
  // layer would bury the core. It follows the outline and so has no hard edge.
  icon.ball(21, 10, 8, 8, "fire", 2).poly(corners("14,8 22,0 29,9"), "fire", 2);
  return icon
    .ball(21, 11, 5.5, 5.5, "fire", 4)
    .poly(corners("17,9 22,3 25,10"), "fire", 4)
    .ball(21, 12, 3, 3, "fire", 5);
}

export function box(lid: Paint, body: Paint, mark: Paint): Surface {
  const icon = newIcon();
  // The tests run in order, so the left edge stays at 5 even in the bottom row (j 16), where the
  // middle drops to 1 and the right edge stays at 2.
  icon.rect(4, 11, 24, 17, body, (i, j) => (i < 2 ? 5 : i > 20 ? 2 : j === 16 ? 1 : 4));
  // The lid overhangs the body by one pixel on both sides and hides its top two rows. The handle
  // leaves a gap four pixels wide and two high for the grip.
  icon
    .rect(3, 7, 26, 6, lid, (_, j) => [6, 5, 4, 4, 3, 1][j])
    .rect(12, 3, 8, 4, "steel", (i, j) => (j < 2 || i < 2 || i > 5 ? 4 : null));
  icon.outline();
  return icon.rect(14, 14, 4, 12, mark, 4).rect(10, 18, 12, 4, mark, 4);
}

/** A ration: a paper bag with a loaf, an apple and vegetables. */
export function ration(): Surface {
  const icon = newIcon();
  // The loaf is centred on across -4, beside the diagonal. The remainder of `along` by 9 puts a
  // bright cut at 27, 36, 45 and 54.
  diagonal(icon, (along, across) =>
    along > 26 && along < 58 && Math.abs(across + 4) < 5
      ? ["rust", along % 9 < 2 ? 6 : across < -5 ? 5 : 3]
      : null,
  );
  icon
    .poly(corners("8,16 5,6 8,2 12,8 13,16"), "leaf", 4)
    .poly(corners("12,16 12,5 15,2 17,8 15,16"), "leaf", 5)
    .outline();
  // The apple is outlined on its own surface before being copied in, which keeps a dark edge
  // between it and the leaves behind.
  icon.blit(newIcon().ball(22, 13, 5.4, 5, "ruby", orb).outline(), 0, 0).rect(22, 6, 1, 3, "oak", 3);
  // Copied in last, the bag hides the lower ends of the food. Its dark corner follows a slanted
  // edge: at 21,28 the sum is 2 + 28 = 30, above 29, so the level is 2.
  const bag = newIcon().poly(corners("5,14 27,14 25,30 7,30"), "straw", (x, y) =>
    y < 16 ? 6 : (x - 16) * 0.4 + y > 29 ? 2 : x < 11 ? 5 : x < 20 ? 4 : 3,
  );
  icon.blit(bag.outline(), 0, 0);
  return icon.stamp(12, 19, ["5.5.5.5", ".55555.", "5.555.5", ".55555.", "..555..", "...5..."], "red", {
    5: ["red", 3],
  });
}

/** A plate with cheese, a drumstick and vegetables. */
export function meal(): Surface {
  const icon = newIcon();
  // The blue plate sits one row lower and is slightly taller than the bone one, so a blue edge
  // remains visible below it.
  icon
    .ball(16, 23, 14.5, 7.5, "blue", (a, b) => (a + b < 0 ? 5 : 3))
    .ball(16, 22, 14.5, 7, "bone", (a, b) =>
      Math.hypot(a, b) > 0.8 ? (a + b < 0 ? 6 : 5) : a + b < -0.3 ? 5 : 4,
    );
  icon.outline();
  const cheese = newIcon().poly(corners("15,21 27,10 29,22 17,25"), "gold", (x, y) =>
    x + y < 40 ? 6 : y > 19 ? 4 : 5,
  );
  const leg = newIcon()
    .line(11, 12, 6, 5, "bone", 5, 3)
    .ball(6, 4, 2.6, 2.6, "bone", 6)
    .ball(12, 17, 6.6, 6.6, "rust", orb);
  // Cheese and drumstick carry their own contours, and the drumstick is copied second so that it
  // lies in front.
  icon.blit(cheese.outline(), 0, 0).blit(leg.outline(), 0, 0);
  icon.rect(22, 17, 2, 2, "gold", 2).rect(26, 19, 1, 2, "gold", 2).rect(20, 21, 1, 1, "gold", 2);
  return icon.stamp(14, 25, [".5.5.5", "545454", ".4.4.."], "leaf");
}

export function paper(tint: Paint, seal: Paint, lines = 5): Surface {
  const icon = newIcon();
  icon.poly(corners("6,4 23,2 27,27 10,30"), tint, (x, y) => (x < 9 ? 6 : y > 25 ? 4 : 5));
  icon.outline();
  for (let line = 0; line < lines; line++)
    icon.line(10 + line * 0.5, 8 + line * 3, 20 + line * 0.4 - (line % 2) * 4, 7 + line * 3, tint, 1);
  return icon.ball(21, 23, 3.6, 3.6, seal, orb);
}

export function letter(): Surface {
  const icon = newIcon();
  icon.rect(3, 8, 26, 18, "bone", (i, j) => (i === 0 || j === 0 ? 6 : i > 22 || j > 14 ? 4 : 5));
  icon.outline();
  // Both flap creases end near 16,18, where the seal drawn next covers the gap between them.
  icon.line(4, 9, 15, 18, "bone", 2).line(28, 9, 17, 18, "bone", 2);
  return icon
    .ball(16, 18, 4.4, 4.4, "ruby", orb)
    .stamp(14, 16, ["5.5", ".5.", "5.5"], "ruby", { 5: ["ruby", 1] });
}

export function card(tint: Paint): Surface {
  const icon = newIcon();
  icon.rect(3, 7, 26, 18, tint, (i, j) => (j < 5 ? 5 : i > 22 ? 3 : 4));
  icon.outline();
  icon.rect(6, 14, 7, 8, "bone", (_, j) => (j < 4 ? 5 : 3)).ball(9.5, 17, 2, 2, "rust", 4);
  for (const y of [14, 17, 20]) icon.rect(15, y, y === 17 ? 8 : 11, 1, tint, 1);
  return icon;
}

export function cloth(tint: Paint): Surface {
  const icon = newIcon();
  // The fold test comes first, so creases also cross the bright corner: 10,10 gives 30 % 15 = 0
  // and level 3, while 10,8 gives 11 and falls through to 5.
  icon.poly(corners("4,4 27,6 25,15 29,22 21,20 18,28 12,21 5,26 7,14"), tint, (x, y) =>
    (x + y * 2) % 15 < 5 ? 3 : x + y < 22 ? 5 : 4,
  );
  icon.outline();
  return icon.stamp(11, 10, ["...5....", "..555...", "5555555.", ".55555..", ".55.55.."], "gold");
}

export function token(metal: Paint, mark: Paint): Surface {
  const icon = newIcon();
  icon.ball(16, 17, 12, 12, metal, (a, b) => (a + b < -0.7 ? 6 : a + b < 0.3 ? 4 : 2));
  // The inner disc reverses the shading of the outer one, brighter at the lower right, so the face
  // looks sunken.
  icon.ball(16, 16, 9, 9, metal, (a, b) => (a + b > 0.8 ? 5 : 3));
  icon.outline();
  return icon.stamp(
    11,
    11,
    ["..55.55..", ".5555555.", ".5555555.", "..55555..", "...555...", "....5...."],
    mark,
  );
}

/** An open sack, full to the brim. */
export function grainSack(): Surface {
  const icon = newIcon();
  // The edge between levels 4 and 3 leans with the sack: it lies at x 20 in row 12 but at x 14 in
  // row 27.
  icon.poly(corners("6,12 26,12 29,22 27,29 5,29 3,22"), "sand", (x, y) =>
    x < 8 ? 5 : x + (y - 12) * 0.4 < 20 ? 4 : x < 25 ? 3 : 2,
  );
  icon.ball(16, 10, 9.5, 6.5, "wheat", (a, b) => (a + b < -0.5 ? 5 : a + b < 0.4 ? 4 : 3));
  icon.outline();
  for (const [x, y] of [
    [11, 7],
    [15, 5],
    [19, 7],
    [13, 10],
    [17, 9],
    [21, 10],
  ] as const)
    icon.stamp(x, y, ["6.", "42"], "wheat");
  // The rolled rim.
  icon.ball(16, 13.5, 11.5, 3, "sand", (a, b) => (b < -0.1 ? null : b < 0.45 ? (a < 0.3 ? 6 : 4) : 2));
  icon.line(11, 18, 9, 27, "sand", 2).line(21, 18, 22, 24, "sand", 1);
  return icon.stamp(13, 19, ["..5..", "5.5.5", ".555.", "5.5.5", ".555.", "..5.."], "wheat", {
    5: ["rust", 3],
  });
}

export function pick(): Surface {
  const icon = newIcon();
  diagonal(icon, (along, across) =>
    along > 3 && along < 50 && Math.abs(across) <= 2 ? ["wood", across < 0 ? 5 : 3] : null,
  );
  // The head bends back from the tip of the handle: `bend` is 48 in the middle and about 33 at
  // across 25. Its half thickness shrinks from 5 to 1.25 over the same distance, which gives the
  // points.
  diagonal(icon, (along, across) => {
    const bend = 48 - (across * across) / 42;
    return Math.abs(across) < 26 && Math.abs(along - bend) < 5 - Math.abs(across) * 0.15
      ? ["steel", along > bend ? 5 : 3]
      : null;
  });
  return icon.outline();
}

export function bouquet(leaf: Paint, blossom: Paint): Surface {
  const icon = newIcon();
  for (const [x, y] of [
    [6, 8],
    [16, 4],
    [26, 8],
    [10, 14],
    [22, 13],
  ] as const) {
    icon.line(16, 26, x, y, leaf, 3, 2).ball(x, y, 4, 3.4, leaf, orb);
  }
  icon
    .rect(12, 20, 8, 4, "rust", (_, j) => [5, 4, 3, 1][j])
    .poly(corners("13,24 19,24 22,30 10,30"), leaf, 2);
  icon.outline();
  // Three of the five leafy heads get a blossom, placed one pixel higher so that some leaf shows
  // beneath.
  for (const [x, y] of [
    [6, 7],
    [16, 3],
    [26, 7],
  ] as const)
    icon.ball(x, y, 2.4, 2.4, blossom, (a, b) => (a + b < 0 ? 5 : 4));
  return icon;
}

export function shard(gem: Paint): Surface {
  const icon = newIcon();
  // The facets meet at 16,14. The lower left one is what remains of the first polygon at level 3,
  // so that polygon has to come first.
  icon.poly(corners("17,1 25,12 19,30 9,17"), gem, 3).poly(corners("17,1 9,17 16,14"), gem, 5);
  icon.poly(corners("17,1 25,12 16,14"), gem, 4).poly(corners("25,12 19,30 16,14"), gem, 2);
  icon.poly(corners("6,20 11,27 7,30 3,26"), gem, 4);
  icon.outline();
  glint(icon, 14, 9);
  return icon;
}
