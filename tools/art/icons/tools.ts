import type { Paint } from "../drawing/paints";
import { corners } from "../terrain/corners";
import type { Surface } from "../terrain/surface";
import { barStroke, diagonal, glint, newIcon, orb, type Stroke, wound } from "./brushes";

/** Axes, spears, staffs and clubs, manufactured or improvised. */

/** An axe head at the position `at` of the shaft. `reach` is its size on the lit side, `poll` on the other. */
const axeHead =
  (metal: Paint, at: number, reach: number, poll: number, flare = 0.5): Stroke =>
  (along, across) => {
    const out = Math.abs(across);
    const far = across < 0 ? reach : poll;
    const half = across < 0 ? 4 + out * flare : 5;
    const edge = out + (along - at) ** 2 / 44;
    if (edge > far || Math.abs(along - at) > half) return null;
    return [metal, across < 0 && edge > far - 3.2 ? 6 : along > at + 3 ? 5 : along > at - 3 ? 4 : 2];
  };

export function handAxe(metal: Paint): Surface {
  const icon = newIcon();
  diagonal(icon, barStroke("oak", 4, 50, 2));
  diagonal(icon, axeHead(metal, 42, 16, 4, 0.8));
  return icon.outline();
}

export function warAxe(metal: Paint): Surface {
  const icon = newIcon();
  diagonal(icon, barStroke("wood", 3, 58, 2));
  diagonal(icon, axeHead(metal, 43, 16, 0));
  diagonal(icon, (along, across) => {
    const stroke = axeHead(metal, 43, 16, 0)(along, -across);
    return across > 2 && stroke ? [metal, stroke[1] - 1] : null;
  });
  diagonal(icon, barStroke("gold", 38, 48, 2.5));
  return icon.outline();
}

/** An axe with a red head, a bright edge and a spike at the back. */
export function fireAxe(paint: Paint): Surface {
  const icon = newIcon();
  diagonal(
    icon,
    barStroke("gold", 3, 52, 2, (along) => (along < 16 ? -2 : 0)),
  );
  diagonal(icon, (along, across) => {
    const stroke = axeHead(paint, 43, 15, 0, 0.35)(along, across);
    if (stroke) return [across < -10 ? "steel" : paint, stroke[1]];
    return across > 0 && across < 13 && Math.abs(along - 43) < 5 - across * 0.38
      ? [paint, across > 6 ? 2 : 3]
      : null;
  });
  return icon.outline();
}

/** A heavy wedge on a long handle. */
export function splittingAxe(wood: Paint): Surface {
  const icon = newIcon();
  diagonal(icon, barStroke(wood, 3, 54, 2.4));
  diagonal(icon, axeHead("iron", 43, 16, 7, 0.66));
  diagonal(icon, barStroke("rust", 30, 34, 3.4));
  icon.outline();
  return icon.rect(20, 11, 3, 3, "rust", 4);
}

/** An axe made from a piece of a road sign and a pipe. */
export function scrapAxe(metal: Paint): Surface {
  const icon = newIcon();
  diagonal(icon, barStroke("iron", 3, 56, 2));
  diagonal(icon, (along, across) => {
    if (across > 6 || across < -16 || Math.abs(along - 44) > 9 - (along % 5 < 2 && across < -12 ? 2 : 0))
      return null;
    return [metal, across < -13 ? 6 : (along + across) % 13 < 3 ? 2 : along > 47 ? 5 : 4];
  });
  diagonal(icon, barStroke("cream", 8, 20, 3, wound));
  icon.outline();
  for (const [x, y] of corners("19,13 23,9 17,8 21,5"))
    icon.rect(x, y, 2, 2, "rust", 3).rect(x, y, 1, 1, "gold", 5);
  return icon;
}

/** A rescue tool: a blade, a claw, a yellow grip. */
export function breachingAxe(metal: Paint): Surface {
  const icon = newIcon();
  diagonal(icon, barStroke("panel", 3, 54, 2.5));
  diagonal(
    icon,
    barStroke("gold", 6, 20, 3, (along) => (along % 6 < 2 ? -4 : 0)),
  );
  diagonal(icon, (along, across) => {
    if (across <= 0 && across > -15 && Math.abs(along - 43) < 6.5)
      return [metal, across < -11 ? 6 : along > 45 ? 5 : 3];
    const bend = 43 + across * 0.5;
    return across > 0 && across < 14 && Math.abs(along - bend) < 4.5 - across * 0.22
      ? [metal, along > bend ? 4 : 2]
      : null;
  });
  icon.outline();
  return icon.rect(18, 9, 3, 2, "cyan", 5);
}

export function halberd(metal: Paint): Surface {
  const icon = newIcon();
  diagonal(icon, barStroke("oak", 2, 50, 2));
  diagonal(icon, axeHead(metal, 41, 14, 0, 0.4));
  diagonal(icon, (along, across) => {
    if (along > 47 && along < 62 && Math.abs(across) <= (62 - along) * 0.4)
      return [metal, across < 0 ? 6 : 3];
    return across > 1 && across < 12 && Math.abs(along - 41) < 4 - across * 0.3 ? [metal, 3] : null;
  });
  return icon.outline();
}

/** A scaffolding tube with a clamp. */
export function pole(metal: Paint): Surface {
  const icon = newIcon();
  diagonal(icon, barStroke(metal, 2, 60, 2.5));
  diagonal(icon, barStroke("rust", 38, 45, 5.5));
  diagonal(icon, barStroke("red", 3, 12, 2.5));
  icon.outline();
  icon.ball(28.5, 3.5, 1.6, 1.6, "night", 0);
  return icon.rect(22, 11, 2, 2, "gold", 5);
}

/** A blade tied to the end of a pole. */
export function scrapSpear(metal: Paint): Surface {
  const icon = newIcon();
  diagonal(
    icon,
    barStroke("wood", 2, 44, 2, (along) => (along % 17 < 2 ? -2 : 0)),
  );
  diagonal(icon, (along, across) => {
    if (along < 40 || along > 61) return null;
    const half = along < 46 ? (along - 38) * 0.9 : (62 - along) * 0.5;
    return across > -half && across < half + (along % 6 < 3 ? 1 : 0)
      ? [metal, across < -1 ? 6 : across < 1 ? 4 : 3]
      : null;
  });
  diagonal(icon, barStroke("cream", 34, 42, 3.5, wound));
  icon.line(18, 16, 22, 20, "ruby", 4, 2).line(17, 18, 19, 22, "ruby", 3, 2);
  return icon.outline();
}

/** Three ribbed bars, bound together and sharpened. */
export function rebarPike(metal: Paint): Surface {
  const icon = newIcon();
  const ribbed = (along: number) => (along % 5 < 2 ? -1 : 0);
  diagonal(icon, barStroke(metal, 2, 61, 1.6, ribbed));
  for (const [shift, to] of [
    [-5, 56],
    [5, 52],
  ] as const) {
    diagonal(icon, (along, across) => barStroke(metal, 26, to, 1.6, ribbed)(along, across - shift));
  }
  for (const at of [28, 40]) diagonal(icon, barStroke("steel", at, at + 3, 7));
  return icon.outline();
}

/** A boarding pike with an insulated shaft and a charged fork. */
export function boardingPike(metal: Paint): Surface {
  const icon = newIcon();
  diagonal(
    icon,
    barStroke("panel", 2, 42, 2.5, (along) => (along % 12 < 3 ? -2 : 0)),
  );
  diagonal(icon, barStroke("gold", 36, 42, 5));
  for (const side of [-5, 5]) {
    diagonal(icon, (along, across) =>
      along > 41 && along < 59 && Math.abs(across - side) < Math.min(2.6, (61 - along) * 0.5)
        ? [metal, across < side ? 6 : 3]
        : null,
    );
  }
  icon.outline();
  return icon.stamp(22, 6, ["..6", ".6.", "666", ".6.", "6.."], "cyan");
}

export function baseballBat(wood: Paint): Surface {
  const icon = newIcon();
  diagonal(icon, (along, across) => {
    const half = along < 24 ? 2 : Math.min(6, 2 + (along - 24) * 0.2);
    if (along < 3 || along > 59 || Math.abs(across) > Math.min(half, (61 - along) * 1.6)) return null;
    const place = across / half;
    return [
      along < 20 ? "night" : wood,
      along < 20 ? (along % 4 < 2 ? 1 : 4) : place < -0.4 ? 5 : place < 0.3 ? 4 : 3,
    ];
  });
  icon.ball(3.5, 28, 2.6, 2.6, wood, 4);
  icon.outline();
  return icon.stamp(19, 9, ["..3", ".3.", "3.."], "red");
}

export function crowbar(metal: Paint): Surface {
  const icon = newIcon();
  diagonal(icon, barStroke(metal, 3, 45, 2.2));
  diagonal(icon, (along, across) => {
    const distance = Math.hypot(along - 44, across - 7.5);
    return distance < 10 && distance > 5 && (along > 43 || across > 13)
      ? [metal, across < 4 ? 5 : along > 49 ? 4 : 3]
      : null;
  });
  diagonal(icon, (along, across) =>
    along < 9 && along > 1 && across > -2 && across < 7 ? [metal, 3] : null,
  );
  return icon.outline();
}

/** A length of pipe with its elbow. */
export function pipe(metal: Paint): Surface {
  const icon = newIcon();
  diagonal(icon, barStroke(metal, 5, 53, 4));
  diagonal(icon, barStroke("cream", 6, 19, 4.5, wound));
  diagonal(
    icon,
    barStroke("rust", 40, 53, 6, (along) => (along % 13 < 3 ? 1 : 0)),
  );
  icon.outline();
  // The end of the pipe is open.
  return icon
    .ball(26.5, 5.5, 4, 4, "rust", (a, b) => (Math.hypot(a, b) > 0.66 ? 5 : 0))
    .stamp(13, 14, ["2..", "22.", ".2."], "rust");
}

/** A rod with sparks between its two contacts. */
export function shockBaton(spark: Paint): Surface {
  const icon = newIcon();
  diagonal(
    icon,
    barStroke("night", 3, 22, 3.5, (along) => (along % 5 < 2 ? 1 : 3)),
  );
  diagonal(icon, barStroke("gold", 21, 25, 5));
  diagonal(icon, barStroke("panel", 25, 52, 3));
  for (const at of [30, 37, 44])
    diagonal(
      icon,
      barStroke(spark, at, at + 3, 3.5, () => 1),
    );
  icon.outline();
  return icon.stamp(
    21,
    1,
    ["..6....6", "...6..6.", ".66566..", "..6566.6", ".6.6666.", "6....6..", ".....66.", "......6."],
    spark,
  );
}

/** A pistol grip with two prongs. */
export function taser(spark: Paint): Surface {
  const icon = newIcon();
  icon.rect(9, 10, 16, 8, "gold", (i, j) => (j === 0 ? 6 : j > 5 ? 2 : i > 11 ? 3 : 4));
  icon.poly(corners("17,17 25,17 28,29 20,29"), "night", (x) => (x < 22 ? 4 : 2));
  icon.rect(12, 13, 9, 2, "night", 1).rect(15, 18, 2, 4, "night", 3);
  icon.rect(7, 10, 3, 8, "night", (i) => [4, 3, 1][i]);
  icon.outline();
  icon.rect(5, 11, 2, 2, "steel", 6).rect(5, 15, 2, 2, "steel", 5);
  return icon.stamp(
    0,
    7,
    ["..6..", ".66..", "6656.", ".656.", "..66.", ".6566", "..66.", ".6...", "6...."],
    spark,
  );
}

/** A long prod: a yellow tube, a battery, two copper tips. */
export function cattleProd(spark: Paint): Surface {
  const icon = newIcon();
  diagonal(
    icon,
    barStroke("rust", 3, 20, 4, (along) => (along % 6 < 2 ? -2 : 0)),
  );
  diagonal(icon, barStroke("gold", 20, 46, 2.2));
  diagonal(icon, barStroke("iron", 18, 22, 6));
  icon.line(22, 8, 25, 3, "rust", 5, 2).line(24, 10, 28, 7, "rust", 4, 2);
  icon.outline();
  return icon.stamp(25, 1, ["..66.", ".66..", "6666.", "..66.", ".66..", ".6..."], spark);
}

export function sledge(metal: Paint): Surface {
  const icon = newIcon();
  diagonal(icon, barStroke("wood", 2, 50, 2.2));
  diagonal(icon, (along, across) => {
    if (Math.abs(along - 43) > 7 || Math.abs(across) > 15) return null;
    const cap = Math.abs(across) > 11;
    return [metal, (along > 46 ? 5 : along > 40 ? 4 : 2) + (cap ? 1 : 0) - (across > 4 ? 1 : 0)];
  });
  diagonal(icon, barStroke("red", 6, 16, 2.6));
  return icon.outline();
}

/** A two-handed cutter: a tank, a hose and a white flame. */
export function cuttingTorch(light: Paint): Surface {
  const icon = newIcon();
  diagonal(icon, barStroke("steel", 12, 42, 2.6));
  diagonal(icon, barStroke("gold", 26, 31, 5));
  icon.poly(corners("3,19 11,17 14,25 6,28"), "red", (x) => (x < 7 ? 5 : x < 11 ? 4 : 2));
  icon.rect(12, 20, 3, 6, "night", 3).rect(17, 17, 3, 6, "night", 2);
  icon.outline();
  diagonal(icon, (along, across) => {
    if (along < 42 || along > 62) return null;
    const half = Math.sin(((along - 40) / 24) * Math.PI) * 5;
    return Math.abs(across) < half
      ? [light, Math.abs(across) < half * 0.4 ? 6 : Math.abs(across) < half * 0.7 ? 5 : 3]
      : null;
  });
  return icon;
}

/** A staff with a forked head that holds a ball. */
export function forkedStaff(wood: Paint, gem: Paint, metal: Paint = wood): Surface {
  const icon = newIcon();
  diagonal(
    icon,
    barStroke(wood, 3, 42, 2, (along) => (along % 15 < 2 ? -1 : 0)),
  );
  diagonal(icon, (along, across) => {
    const distance = Math.hypot(along - 50, across);
    return distance < 12.5 && distance > 8 && along < 55
      ? [metal, across < 0 ? 5 : along > 48 ? 3 : 2]
      : null;
  });
  icon.outline();
  icon.blit(newIcon().ball(25, 6.2, 4.6, 4.6, gem, orb).outline(), 0, 0);
  return glint(icon, 23, 4);
}

/** A short axe with a red grip. */
export function hatchet(metal: Paint): Surface {
  const icon = newIcon();
  diagonal(icon, barStroke("wood", 8, 48, 2.4));
  diagonal(icon, barStroke("red", 6, 22, 3, wound));
  diagonal(icon, axeHead(metal, 43, 13, 3, 0.5));
  return icon.outline();
}

/** A piece of concrete on a steel bar. */
export function scrapSledge(metal: Paint): Surface {
  const icon = newIcon();
  diagonal(
    icon,
    barStroke(metal, 2, 58, 2, (along) => (along % 5 < 2 ? -1 : 0)),
  );
  diagonal(icon, barStroke("cream", 7, 19, 3, wound));
  icon.outline();
  const lump = newIcon()
    .poly(corners("12,6 20,2 28,9 29,15 22,21 17,17 12,13"), "ash", (x, y) =>
      (x * 5 + y * 3) % 17 < 2 ? 1 : x + y < 26 ? 5 : x + y < 34 ? 4 : 2,
    )
    .outline();
  return icon.blit(lump, 0, 0).line(26, 6, 30, 2, metal, 5, 2).line(14, 7, 19, 13, "ash", 1);
}

/** A spear with a wide head and side wings. */
export function boarSpear(wood: Paint): Surface {
  const icon = newIcon();
  diagonal(icon, barStroke(wood, 2, 40, 2));
  diagonal(icon, (along, across) => {
    if (along > 33 && along < 38 && Math.abs(across) < 10)
      return ["iron", across < -4 ? 5 : across < 4 ? 4 : 2];
    const half = along < 46 ? (along - 36) * 0.75 : (62 - along) * 0.48;
    return along > 38 && along < 62 && Math.abs(across) < half
      ? ["steel", across < -1 ? 6 : across < 1 ? 3 : 4]
      : null;
  });
  diagonal(icon, barStroke("red", 26, 32, 3, wound));
  return icon.outline();
}

/** A branch that still has leaves. */
export function grownStaff(wood: Paint): Surface {
  const icon = newIcon();
  diagonal(icon, (along, across) => {
    const middle = Math.sin(along / 6) * 1.6;
    return along > 2 && along < 47 && Math.abs(across - middle) < 2.8
      ? [wood, across < middle - 0.8 ? 5 : across < middle + 1 ? 4 : 2]
      : null;
  });
  icon.line(23, 8, 28, 8, wood, 4, 3).line(22, 9, 22, 3, wood, 5, 3).outline();
  for (const [text, level] of [
    ["22,5 16,4 14,0 20,1", 5],
    ["23,4 28,0 30,3 26,6", 4],
    ["28,8 31,12 29,17 26,12", 3],
    ["17,14 10,14 8,10 14,10", 5],
    ["19,14 22,19 20,23 17,18", 3],
  ] as const) {
    icon.blit(newIcon().poly(corners(text), "clover", level).outline(), 0, 0);
  }
  return icon;
}

/** A white staff with a golden sun. */
export function sunStaff(metal: Paint): Surface {
  const icon = newIcon();
  diagonal(
    icon,
    barStroke("bone", 3, 42, 2, (along) => (along % 14 < 2 ? -2 : 0)),
  );
  diagonal(icon, barStroke(metal, 32, 36, 5));
  icon.outline();
  for (const [x, y] of corners("23,0 29,2 31,8 29,14 23,16 17,14 15,8 17,2"))
    icon.line(23, 8, Math.min(30, x), y, metal, 4, 2);
  return icon
    .blit(newIcon().ball(23.5, 8.5, 5.6, 5.6, metal, orb).outline(), 0, 0)
    .rect(23, 6, 1, 5, "bone", 6)
    .rect(21, 8, 5, 1, "bone", 6);
}
