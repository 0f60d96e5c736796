/*
 * Paints keys, mostly along the icon's diagonal: a shaft or blade from the lower left, then a head
 * or grip at the upper right. `diagonal` hands its callback a position along that axis and a
 * signed distance across it, and null paints nothing. Heads and fobs that need an edge of their
 * own are outlined on a second surface and copied over the end of the shaft. Holes are mostly dark
 * paint added afterwards.
 */
import type { Paint } from "../drawing/paints";
import { corners } from "../terrain/corners";
import type { Surface } from "../terrain/surface";
import { barStroke, diagonal, newIcon, orb } from "./brushes";

/** A modern house key with a round head. */
export function flatKey(metal: Paint, fob: Paint): Surface {
  const icon = newIcon();
  // The teeth stick out on the positive side alone. At along 7 the remainder is 1 and the edge
  // reaches 4.5; at along 10 it is 4 and the edge falls back to 2.5.
  diagonal(icon, (along, across) => {
    const teeth = along % 6 < 3 ? 4.5 : 2.5;
    return along > 3 && along < 36 && across > -3 && across < teeth
      ? [metal, across < -1 ? 6 : across < 1 ? 3 : 4]
      : null;
  });
  icon.ball(22, 9.5, 8, 8, metal, orb).outline();
  icon.ball(24.5, 7, 2.2, 2.2, "night", 0);
  icon.blit(
    newIcon()
      .poly(corners("24,13 30,15 29,25 23,24"), fob, (x) => (x < 27 ? 5 : 3))
      .outline(),
    0,
    0,
  );
  // The link joins the hole in the head to the fob, so it is drawn after both.
  return icon.line(25, 8, 27, 14, "steel", 5);
}

export function carKey(paint: Paint): Surface {
  const icon = newIcon();
  // Here the notches cut both sides of the blade alike, because the test uses the absolute
  // distance.
  diagonal(icon, (along, across) =>
    along > 3 && along < 30 && Math.abs(across) < (along % 5 < 2 ? 2.2 : 3.4)
      ? ["steel", across < -1 ? 6 : 3]
      : null,
  );
  icon.outline();
  const fob = newIcon();
  // The grip narrows at both ends. Its half width is 6.3 at along 26 and 9.5 from 30 on, until the
  // second limit takes over near the tip, giving 5.1 at along 55. It starts at 25, so it hides the
  // end of the blade.
  diagonal(fob, (along, across) => {
    const half = 9.5 - Math.max(0, 30 - along) * 0.8;
    return along > 25 && along < 56 && Math.abs(across) < Math.min(half, (58 - along) * 1.7)
      ? [paint, across < -4 ? 5 : across < 4 ? 4 : 2]
      : null;
  });
  icon.blit(fob.outline(), 0, 0);
  for (const [x, y, light] of [
    [17, 13, "bone"],
    [20, 10, "red"],
    [23, 7, "bone"],
  ] as const)
    icon.rect(x, y, 2, 2, light, 5);
  return icon;
}

/** A card with a chip at one end and a stripe at the other. */
export function keycard(paint: Paint, light: Paint): Surface {
  const icon = newIcon();
  // The sum of x and y makes diagonal bands of light: 5,12 gets 6, 15,15 gets 5 and 28,18 gets 3.
  icon
    .poly(corners("3,11 26,5 30,20 7,27"), paint, (x, y) =>
      x + y < 22 ? 6 : x + y < 32 ? 5 : x + y < 40 ? 4 : 3,
    )
    .outline();
  icon.poly(corners("4,14 27,8 28,11 5,17"), "night", 1);
  icon.stamp(9, 18, ["5555", "5252", "5555"], "gold").line(18, 19, 26, 17, paint, 1);
  return icon.line(19, 22, 25, 20, light, 5, 2);
}

/** A small key in a padlock. */
export function padlockKey(metal: Paint): Surface {
  const icon = newIcon();
  // The shackle is a ring with an empty middle; its lower half vanishes behind the lock's body,
  // which starts at row 11.
  icon
    .ball(12, 10, 7.5, 8, "steel", (a, b) => (Math.hypot(a, b) < 0.55 ? null : a + b < 0 ? 5 : 3))
    .outline();
  icon
    .blit(
      newIcon()
        .rect(2, 11, 20, 16, metal, (i, j) => (j === 0 ? 6 : j > 13 ? 1 : i < 5 ? 5 : i < 13 ? 4 : 2))
        .outline(),
      0,
      0,
    )
    .ball(12, 17, 2.2, 2.2, "night", 0)
    .rect(11, 18, 2, 5, "night", 0);
  // The small key gets its own surface, so its contour separates it from the lock it overlaps. The
  // null in its head keeps the hole open.
  const small = newIcon()
    .ball(26, 16, 4.6, 4.6, "gold", (a, b) => (Math.hypot(a, b) < 0.4 ? null : a + b < 0 ? 6 : 4))
    .rect(25, 19, 3, 12, "gold", (i) => [6, 4, 2][i])
    .rect(28, 24, 2, 2, "gold", 4)
    .rect(28, 28, 2, 2, "gold", 3);
  return icon.blit(small.outline(), 0, 0);
}

export function oldKey(metal: Paint, head: "skull" | "crown" | "wheel"): Surface {
  const icon = newIcon();
  diagonal(icon, barStroke(metal, 4, 40, 2));
  // Cuts two teeth of different width on one side of the shaft, darker beyond 6 to shade their
  // ends.
  diagonal(icon, (along, across) =>
    ((along > 5 && along < 10) || (along > 13 && along < 17)) && across > 0 && across < 10
      ? [metal, across > 6 ? 2 : 4]
      : null,
  );
  diagonal(icon, barStroke(metal, 34, 37, 5));
  icon.outline();
  // The head is outlined apart from the shaft so that a dark edge divides them. "skull" is a ball
  // with a jaw, "wheel" keeps a rim and two crossing spokes, and the remaining case, "crown", sets
  // three rings in a triangle.
  const top = newIcon();
  if (head === "skull") top.ball(23, 8, 7, 6.5, metal, orb).rect(18, 12, 7, 4, metal, 4);
  else if (head === "wheel")
    top.ball(23, 8, 8, 8, metal, (a, b) =>
      Math.hypot(a, b) > 0.66 || Math.abs(a) < 0.14 || Math.abs(b) < 0.14 ? (a + b < 0 ? 5 : 3) : null,
    );
  else
    for (const [x, y] of corners("19,5 26,4 27,11"))
      top.ball(x, y, 4.6, 4.6, metal, (a, b) => (Math.hypot(a, b) < 0.38 ? null : a + b < 0 ? 5 : 3));
  icon.blit(top.outline(), 0, 0);
  // The face has to wait for the copy above, which would otherwise paint over it.
  if (head === "skull")
    icon
      .rect(19, 7, 3, 3, "night", 0)
      .rect(25, 7, 3, 3, "night", 0)
      .rect(20, 14, 1, 2, "night", 0)
      .rect(22, 14, 1, 2, "night", 0);
  return icon;
}

/** A rod with glowing notches. */
export function keyRod(metal: Paint, light: Paint): Surface {
  const icon = newIcon();
  diagonal(icon, barStroke(metal, 4, 40, 3.5));
  // Each notch is four units long, and its last three units across are darker: with a reach of 9,
  // that starts beyond 6.
  for (const [at, reach] of [
    [7, 9],
    [14, 7],
    [21, 9],
  ] as const)
    diagonal(icon, (along, across) =>
      along >= at && along < at + 4 && across > 0 && across < reach
        ? [metal, across > reach - 3 ? 2 : 4]
        : null,
    );
  // The half width of the head is 10 until the taper cuts in: at along 56 it is 3 * 1.6 = 4.8.
  diagonal(icon, (along, across) =>
    along > 38 && along < 57 && Math.abs(across) < Math.min(10, (59 - along) * 1.6)
      ? [metal, across < -4 ? 6 : across < 4 ? 4 : 3]
      : null,
  );
  icon.outline();
  // Drawn after the outline so that the glowing channel has no dark border; it ends at 36, before
  // the head begins at 38.
  diagonal(icon, (along, across) => (along > 8 && along < 36 && Math.abs(across) < 1 ? [light, 6] : null));
  return icon.blit(
    newIcon().ball(23.5, 8, 3.6, 3.6, light, (a, b) => (a + b < 0 ? 6 : 5)),
    0,
    0,
  );
}
