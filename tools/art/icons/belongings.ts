/*
 * Builds icons of carried things from layers, drawn from back to front on canvases of 32 by 32
 * pixels. A part that must stand out from what lies behind it gets its own `newIcon` and its own
 * outline and is then blitted at 0, 0, so its coordinates are the same on both canvases. Straps,
 * seams, lights and glints come after the outline and therefore have none. Paint functions for
 * `rect` count columns and rows from the rectangle's corner, while those for `poly` use positions
 * on the canvas, so moving a polygon also means moving the limits in its shading.
 */
import type { Paint } from "../drawing/paints";
import { corners } from "../terrain/corners";
import type { Surface } from "../terrain/surface";
import { barStroke, diagonal, glint, newIcon, orb } from "./brushes";

/** Bags and their contents: tools, lamps, fire and charms. */

/** An open tool roll. */
export function toolRoll(cloth: Paint): Surface {
  const icon = newIcon();
  for (const [x, top, metal] of [
    [6, 4, "steel"],
    [12, 1, "iron"],
    [18, 3, "steel"],
    [24, 5, "iron"],
  ] as const) {
    icon.rect(x, top, 4, 16, metal, (i) => [6, 5, 4, 2][i]);
    icon.rect(x - 1, top, 6, 4, metal, (i, j) =>
      x % 12 === 0 && i > 1 && i < 4 && j < 2 ? null : i < 3 ? 5 : 3,
    );
  }
  icon.outline();
  // The roll starts at row 14 and the tools end between rows 16 and 20, so their lower ends
  // disappear behind it. That only works because the roll is blitted after them.
  const roll = newIcon()
    .poly(corners("2,14 30,14 29,30 3,30"), cloth, (x, y) =>
      y < 17 ? 6 : y > 27 ? 2 : x < 10 ? 5 : x < 21 ? 4 : 3,
    )
    .outline();
  // Seams go on after the roll's outline, and the strap in the next statement crosses over them.
  for (const x of [9, 15, 21]) roll.line(x, 15, x, 28, cloth, 1);
  return icon.blit(roll, 0, 0).rect(3, 22, 26, 2, "rust", (_, j) => (j ? 2 : 5));
}

/** A backpack with flaps, straps and a blanket on top. */
export function backpack(cloth: Paint, blanket: Paint): Surface {
  const icon = newIcon();
  // The test for row 19 darkens the bottom row, so it has to follow the height of 20.
  icon
    .rect(5, 9, 22, 20, cloth, (i, j) => (j === 19 ? 1 : i < 4 ? 5 : i < 13 ? 4 : i < 18 ? 3 : 2))
    .outline();
  icon.blit(
    newIcon()
      .rect(9, 18, 14, 10, cloth, (i, j) => (j === 0 ? 6 : i > 10 ? 2 : 4))
      .outline(),
    0,
    0,
  );
  icon.blit(
    newIcon()
      .poly(corners("5,9 27,9 25,17 7,17"), cloth, (x, y) => (y < 11 ? 6 : x < 14 ? 5 : 3))
      .outline(),
    0,
    0,
  );
  // The list holds one level for each of the 7 rows; a taller blanket needs more entries.
  const roll = newIcon().rect(3, 3, 26, 7, blanket, (_, j) => [6, 5, 4, 4, 3, 2, 1][j]);
  // The darker middle of each end makes the blanket look rolled up.
  for (const x of [3, 28]) roll.ball(x, 6.5, 2.6, 3.5, blanket, (a, b) => (Math.hypot(a, b) > 0.5 ? 5 : 2));
  icon.blit(roll.outline(), 0, 0);
  // The straps come last because they hold the blanket: they run from row 3 over the blanket and
  // the flap down to row 18, with buckles at row 14.
  for (const x of [9, 20]) icon.rect(x, 3, 2, 16, "oak", (i) => (i ? 1 : 3)).rect(x, 14, 2, 2, "gold", 5);
  return icon;
}

/** A leather wallet with a little money. */
export function wallet(leather: Paint): Surface {
  const icon = newIcon();
  icon
    .rect(6, 5, 19, 8, "clover", (i, j) => (j === 0 ? 5 : i > 14 ? 3 : 4))
    .rect(8, 8, 18, 6, "steel", (_, j) => (j ? 4 : 6))
    .outline();
  // Adding the distances to the nearest side and the nearest row edge cuts three pixels from each
  // corner: (0,0), (1,0) and (0,1) give less than 2, while (1,1) gives exactly 2 and stays. The 25
  // and 17 are the last column and row, so they depend on the size.
  const body = newIcon()
    .rect(3, 10, 26, 18, leather, (i, j) =>
      Math.min(i, 25 - i) + Math.min(j, 17 - j) < 2 ? null : i + j < 11 ? 5 : i > 20 || j > 14 ? 2 : 4,
    )
    .outline();
  // Steps of two leave a gap after each stitch, in one row near the top and one near the bottom.
  for (let x = 6; x < 27; x += 2) body.rect(x, 25, 1, 1, "sand", 5).rect(x, 12, 1, 1, "sand", 5);
  icon.blit(body, 0, 0);
  // The clasp reaches column 29, one past the wallet's body, so it seems to wrap around the edge.
  return icon
    .blit(
      newIcon()
        .rect(21, 16, 9, 6, leather, (i, j) => (i + j < 5 ? 6 : 3))
        .outline(),
      0,
      0,
    )
    .rect(23, 18, 2, 2, "gold", 5);
}

/** A bottle of fuel with a burning rag. */
export function fireBottle(glass: Paint, label: boolean): Surface {
  const icon = newIcon();
  icon
    .poly(corners("12,12 18,12 18,16 23,20 23,31 7,31 7,20 12,16"), glass, (x, y) =>
      y < 19 ? (x < 14 ? 6 : 3) : x < 10 ? 5 : x < 16 ? 4 : 2,
    )
    .outline();
  // The rag is drawn after the bottle's outline and covers part of the neck. The flame stamped at
  // the end hides its upper part in turn.
  icon.poly(corners("12,13 11,7 16,4 20,8 18,13"), "cream", (x) => (x < 15 ? 5 : 3));
  if (label) icon.rect(9, 22, 12, 6, "bone", (i) => (i < 8 ? 6 : 4)).rect(11, 24, 8, 2, "red", 3);
  else icon.rect(8, 24, 14, 2, "rust", 3).rect(9, 20, 2, 9, "steel", 6);
  return icon.stamp(
    10,
    0,
    [
      "......3...",
      ".3...33...",
      "..3.343.3.",
      ".33344433.",
      ".34455443.",
      "334566543.",
      ".34566543.",
      "..345543..",
    ],
    "fire",
  );
}

/** An explosive charge: blocks strapped together, with wires and a clock. */
export function charge(paint: Paint, light: Paint): Surface {
  const icon = newIcon();
  // Blocks are 9 wide but only 8 apart, so each one covers the last column of the block before it.
  // `level` brightens just the left side of the first block, from 5 to 6.
  for (const [x, level] of [
    [3, 1],
    [11, 0],
    [19, 0],
  ] as const)
    icon.blit(
      newIcon()
        .rect(x, 6, 9, 22, paint, (i, j) => (j === 21 ? 1 : i < 2 ? 5 + level : i < 6 ? 4 : 2))
        .outline(),
      0,
      0,
    );
  icon
    .rect(2, 10, 28, 2, "night", (i) => (i < 10 ? 4 : 2))
    .rect(2, 24, 28, 2, "night", (i) => (i < 10 ? 4 : 2));
  // The wire's three pieces share their end points and get darker toward the right, away from the
  // light.
  icon.line(7, 6, 13, 2, "red", 5).line(13, 2, 20, 4, "red", 4).line(20, 4, 23, 7, "red", 3);
  // The clock sits between the two bands at rows 10 and 24, and its digits start one pixel inside
  // the dark display.
  return icon
    .blit(
      newIcon()
        .rect(8, 13, 16, 10, "panel", (i, j) => (i + j < 5 ? 5 : 3))
        .outline(),
      0,
      0,
    )
    .rect(10, 15, 12, 6, "night", 0)
    .stamp(11, 16, ["66.66.6.6", ".6..6....", "66.66.6.6", "6...6...."], light);
}

/** A flashlight with a cone of light to the upper right. */
export function flashlight(body: Paint, light: Paint): Surface {
  const icon = newIcon();
  // The cone ends in an arc and gets fainter toward it.
  diagonal(icon, (along, across) => {
    // Distance is measured from a point inside the torch, at `along` 28. Weighting `across` by 1.3
    // makes the light fade sooner toward the sides: 12 steps ahead on the axis gives level 4, but
    // 9 ahead and 8 aside gives about 13.8.
    const far = Math.hypot(along - 28, across * 1.3);
    if (along < 31 || far > 27 || Math.abs(across) > 5 + (along - 31) * 0.5) return null;
    return [light, far < 11 ? 5 : far < 20 ? 4 : 3];
  });
  // The torch has its own canvas so that its outline does not also surround the cone. It is
  // blitted over the cone's narrow end, which starts at 31 while the lens reaches 32.
  const torch = newIcon();
  diagonal(
    torch,
    barStroke(body, 3, 24, 3.6, (along) => (along % 5 < 2 && along < 17 ? -2 : 0)),
  );
  diagonal(torch, (along, across) =>
    along > 22 && along < 31 && Math.abs(across) < 3.5 + (along - 22) * 0.4
      ? [body, across < -3 ? 6 : across < 2 ? 4 : 2]
      : null,
  );
  diagonal(torch, (along, across) =>
    along > 29 && along < 33 && Math.abs(across) < 6.5 ? ["steel", 6] : null,
  );
  return icon.blit(torch.outline(), 0, 0).rect(9, 20, 3, 2, "red", 5);
}

/** A lamp to carry: a wide glass in a guard, and a handle. */
export function handLamp(metal: Paint, light: Paint): Surface {
  const icon = newIcon();
  // Null for the inner columns from the fourth row down leaves two legs of three pixels each, and
  // the housing starts on the handle's last row.
  icon
    .rect(8, 1, 15, 7, metal, (i, j) => (j > 2 && i > 2 && i < 12 ? null : i < 6 ? 5 : 3))
    .rect(4, 7, 24, 5, "panel", (i, j) => (j === 0 ? 6 : j === 4 ? 1 : i < 8 ? 5 : 3));
  icon
    .rect(6, 12, 20, 13, light, (i, j) =>
      Math.hypot(i - 9.5, (j - 6) * 1.3) < 5 ? 6 : Math.hypot(i - 9.5, j - 6) < 9 ? 5 : 4,
    )
    .rect(4, 25, 24, 5, "panel", (i, j) => (j === 0 ? 5 : j === 4 ? 1 : i < 8 ? 4 : 2));
  icon.outline();
  // The guard's bars stand in front of the glass and so follow the outline. The glint at 8, 15
  // fits to the left of the first bar.
  for (const x of [10, 15, 20]) icon.rect(x, 12, 2, 13, metal, (i) => (i ? 2 : 5));
  return glint(icon, 8, 15);
}

/** A finger bone on a loop of thread. */
export function boneCharm(bone: Paint, thread: Paint): Surface {
  const icon = newIcon();
  icon
    .line(6, 1, 15, 13, thread, 5, 2)
    .line(25, 1, 16, 13, thread, 3, 2)
    .line(14, 17, 8, 24, thread, 4, 2)
    .outline();
  const finger = newIcon()
    .rect(13, 12, 6, 16, bone, (i) => [6, 6, 5, 4, 3, 2][i])
    .ball(13, 12, 3, 3, bone, 6)
    .ball(19, 12, 3, 3, bone, 4)
    .ball(13, 28, 3, 3, bone, 5)
    .ball(19, 28, 3, 3, bone, 3)
    .outline();
  // The thread is one pixel wider than the bone on each side and is drawn after the bone's
  // outline, so it appears to go around it.
  finger.rect(12, 15, 8, 3, thread, (i, j) => (j === 2 ? 2 : i < 3 ? 6 : 4));
  return icon.blit(finger, 0, 0);
}

/** A glass bone with light inside. */
export function glassBone(light: Paint): Surface {
  const icon = newIcon();
  diagonal(icon, (along, across) =>
    along > 14 && along < 48 && Math.abs(across) <= 3.4
      ? [light, across < -1 ? 6 : across < 2 ? 5 : 3]
      : null,
  );
  // `corners` serves here as a plain list of points: two knobs at `along` 16 and two at 46.
  for (const [x, y] of corners("6,21 11,26 21,6 26,11")) icon.ball(x, y, 4.4, 4.4, light, orb);
  icon.outline();
  for (const [x, y] of corners("12,18 17,14 21,10")) icon.rect(x, y, 2, 1, "bone", 6);
  return glint(glint(icon, 24, 5), 6, 19);
}

/** A canvas bag with a wrench that sticks out. */
export function toolBag(cloth: Paint): Surface {
  const icon = newIcon();
  icon
    .rect(19, 3, 3, 12, "steel", (i) => [6, 4, 2][i])
    .stamp(17, 1, ["6...4", "66.44", "66444", ".644."], "steel")
    .rect(10, 5, 3, 10, "red", (i) => [5, 4, 2][i])
    .outline();
  const bag = newIcon()
    .poly(corners("5,12 27,12 30,29 2,29"), cloth, (x, y) =>
      y > 26 ? 2 : x < 8 ? 5 : x < 18 ? 4 : x < 25 ? 3 : 2,
    )
    .outline();
  bag
    .rect(4, 11, 24, 3, "oak", (i, j) => (j === 2 ? 1 : i < 8 ? 5 : 3))
    .rect(9, 18, 14, 8, cloth, (i, j) => (j === 0 ? 1 : i > 10 ? 2 : 4));
  // The bag covers the lower ends of the tools, then the handles pass in front of both.
  icon.blit(bag, 0, 0).line(8, 11, 12, 6, "night", 4, 2).line(24, 11, 20, 6, "night", 2, 2);
  return icon.line(12, 6, 20, 6, "night", 3, 2).rect(15, 17, 3, 3, "gold", 5);
}

/** A net bag with a device on its front. */
export function kitbag(cloth: Paint, light: Paint): Surface {
  const icon = newIcon();
  // Two families of diagonal lines, 8 pixels apart, form the net by taking one level off the
  // cloth. At (12, 12) the sum is 24, so level 4 becomes 3. The added 64 is a multiple of 8: it
  // keeps the number positive without moving the lines.
  icon.poly(
    corners("10,8 22,8 28,18 26,30 6,30 4,18"),
    cloth,
    (x, y) =>
      (x < 9 ? 5 : x < 17 ? 4 : x < 23 ? 3 : 2) - ((x + y) % 8 === 0 || (x - y + 64) % 8 === 0 ? 1 : 0),
  );
  icon.poly(corners("9,8 13,2 19,2 23,8"), cloth, (x) => (x < 16 ? 5 : 3)).outline();
  icon.rect(9, 7, 14, 3, "panel", (i, j) => (j === 2 ? 1 : i < 5 ? 5 : 3)).rect(15, 7, 3, 2, light, 6);
  return icon
    .blit(
      newIcon()
        .rect(10, 17, 12, 8, "panel", (i, j) => (i + j < 5 ? 5 : 3))
        .outline(),
      0,
      0,
    )
    .rect(12, 19, 8, 1, light, 5)
    .rect(12, 21, 5, 1, light, 4);
}

/** Two bones, crossed and cracked. */
export function oldBones(paint: Paint): Surface {
  const icon = newIcon();
  const one = newIcon();
  // Cracks appear at `along` 19 and 38, the multiples of 19 within the bone.
  diagonal(one, (along, across) =>
    along > 13 && along < 49 && Math.abs(across) <= 3
      ? [paint, along % 19 === 0 ? 1 : across < -1 ? 5 : across < 2 ? 4 : 3]
      : null,
  );
  for (const [x, y] of corners("5,22 10,27 22,5 27,10"))
    one.ball(x, y, 3.6, 3.6, paint, (_a, _b, _c, lit) => (lit > 0.6 ? 5 : lit > 0 ? 4 : 2));
  one.outline();
  // Both copies carry the outline already, so the upper bone stays distinct where they cross.
  return icon.blit(one, 0, 0, { flip: true }).blit(one, 0, 0);
}

/** Four panes in a frame with a roof and a ring. */
export function stormLantern(metal: Paint): Surface {
  const icon = newIcon();
  icon
    .ball(16, 4, 4, 3.6, metal, (a, b) => (Math.hypot(a, b) < 0.5 ? null : a < 0 ? 5 : 3))
    .poly(corners("16,5 26,12 6,12"), metal, (x) => (x < 14 ? 5 : x < 19 ? 4 : 2));
  icon
    .rect(8, 12, 16, 14, "fire", (i, j) =>
      Math.hypot(i - 7.5, (j - 8) * 0.8) < 4 ? 6 : Math.hypot(i - 7.5, j - 7) < 7 ? 5 : 4,
    )
    .rect(5, 26, 22, 4, metal, (i, j) => (j === 0 ? 6 : j === 3 ? 1 : i < 8 ? 4 : 2))
    .outline();
  // Bars at both sides and in the middle, together with the line at row 19, divide the glass into
  // four panes.
  for (const x of [8, 15, 22]) icon.rect(x, 12, 2, 14, metal, (i) => (i ? 1 : 4));
  return icon.line(9, 19, 23, 19, metal, 2);
}

export function headlamp(strap: Paint, light: Paint): Surface {
  const icon = newIcon();
  // Leaving out everything within 0.66 of the center turns the ball into a ring for the strap.
  icon.ball(16, 13, 14, 9, strap, (a, b) => (Math.hypot(a, b) < 0.66 ? null : a + b < 0 ? 5 : 2)).outline();
  icon.blit(
    newIcon()
      .rect(7, 13, 18, 14, "gold", (i, j) =>
        Math.min(i, 17 - i) + Math.min(j, 13 - j) < 2 ? null : i + j < 8 ? 6 : i > 13 ? 3 : 4,
      )
      .outline(),
    0,
    0,
  );
  icon.blit(
    newIcon()
      .ball(16, 20, 5.6, 5.6, light, (a, b) => (Math.hypot(a, b) < 0.5 ? 6 : 4))
      .outline(),
    0,
    0,
  );
  return icon;
}
