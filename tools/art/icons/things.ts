import type { Paint } from "../drawing/paints";
import { corners } from "../terrain/corners";
import type { Surface } from "../terrain/surface";
import { diagonal, glint, newIcon, orb } from "./brushes";

/** Items used by several icons in different materials. */

export function potion(liquid: Paint): Surface {
  const icon = newIcon();
  icon.ball(16, 20, 10, 9.5, "steel", (a, b) => (a + b < -0.6 ? 5 : 4));
  icon.ball(16, 20, 8.4, 8, liquid, (_a, b, _c, lit) =>
    b < -0.25 ? null : lit > 0.72 ? 5 : lit > 0.2 ? 4 : lit > -0.3 ? 3 : 2,
  );
  icon.ball(16, 18, 7.8, 2.2, liquid, 5);
  icon.rect(13, 7, 7, 6, "steel", (i) => (i < 2 ? 5 : i > 4 ? 2 : 4));
  icon.rect(12, 9, 9, 2, "steel", (i) => (i < 3 ? 6 : i > 6 ? 3 : 5));
  icon.rect(13, 3, 7, 5, "wood", (i) => (i < 2 ? 5 : i > 4 ? 2 : 4));
  icon.outline();
  icon.rect(10, 15, 2, 5, "steel", 6).put(11, 21, "steel", 6);
  icon.put(18, 22, liquid, 6);
  icon.put(20, 24, liquid, 5);
  icon.put(15, 25, liquid, 5);
  return icon;
}

export function key(): Surface {
  const icon = newIcon();
  diagonal(icon, (along, across) => {
    if (along > 8 && along < 38 && Math.abs(across) <= 2) {
      return ["gold", across < -1 ? 5 : across < 1 ? 4 : 2];
    }
    const isTooth = (along > 9 && along < 14) || (along > 17 && along < 21);
    return isTooth && across > 0 && across < 9 ? ["gold", across > 6 ? 2 : 3] : null;
  });
  icon.ball(22, 9.5, 7.5, 7.5, "gold", orb);
  icon.ball(22, 9.5, 5, 5, "gold", 2);
  for (let y = 0; y < 32; y++) {
    for (let x = 0; x < 32; x++) if (Math.hypot(x + 0.5 - 22, y + 0.5 - 9.5) < 3.6) icon.clear(x, y);
  }
  return icon.outline();
}

/** A loaf with three cuts. */
export function bread(): Surface {
  const icon = newIcon();
  diagonal(icon, (along, across) => {
    const isLoaf = ((along - 31) / 25) ** 2 + (across / 11.5) ** 2 < 1;
    return isLoaf ? ["rust", across < -6 ? 5 : across < 2 ? 4 : across < 7 ? 3 : 2] : null;
  });
  for (const cut of [16, 27, 38]) {
    diagonal(icon, (along, across) => {
      const distance = along + across * 0.7 - cut;
      if (across <= -8 || across >= 5) return null;
      if (Math.abs(distance) < 3) return ["bone", distance < -1 ? 3 : across < -3 ? 5 : 4];
      return distance >= 3 && distance < 4.5 ? ["rust", 2] : null;
    });
  }
  return icon.outline();
}

export function scroll(rod: Paint = "red"): Surface {
  const icon = newIcon();
  icon.rect(7, 7, 18, 19, "bone", (i) => (i < 2 ? 5 : i > 15 ? 3 : 4));
  icon.rect(10, 12, 11, 1, "bone", 1).rect(10, 15, 12, 1, "bone", 1).rect(10, 18, 9, 1, "bone", 1);
  icon.rect(7, 10, 18, 1, "bone", 2);
  for (const y of [4, 23]) {
    icon.rect(4, y, 24, 6, "bone", (_, j) => [5, 6, 5, 4, 3, 2][j]);
    for (const x of [3, 26]) icon.rect(x, y, 3, 6, rod, (_, j) => [5, 4, 4, 3, 2, 1][j]);
  }
  icon.outline();
  return icon.ball(20, 20.5, 3, 3, rod, orb);
}

/** A cut gem with facets of one tone each. */
export function gem(ramp: Paint): Surface {
  const icon = newIcon();
  for (const [level, facet] of [
    [5, "9,6 3,13 11,13"],
    [4, "9,6 16,6 11,13"],
    [5, "16,6 21,13 11,13"],
    [4, "16,6 23,6 21,13"],
    [3, "23,6 29,13 21,13"],
    [4, "3,13 11,13 16,28"],
    [3, "11,13 21,13 16,28"],
    [2, "21,13 29,13 16,28"],
  ] as const) {
    icon.poly(corners(facet), ramp, level);
  }
  return glint(icon.outline(), 10, 10);
}

function coin(x: number, y: number, metal: Paint): Surface {
  const result = newIcon();
  result.rect(x - 7, y, 14, 3, metal, (i) => (i < 4 ? 4 : i > 10 ? 1 : 2));
  result.ball(x, y + 3, 7, 3.5, metal, (a) => (a < -0.4 ? 4 : a > 0.5 ? 1 : 2));
  result.ball(x, y, 7, 3.5, metal, (a, b) => (a * a + b * b > 0.62 ? 5 : a + b < 0 ? 4 : 3));
  return result.outline({ lit: 1 });
}

/** Two piles of coins, from the bottom up. */
export function coins(metal: Paint): Surface {
  const icon = newIcon();
  for (const [x, y] of corners("10,24 22,25 21,21 10,20 22,17 10,16 21,13 11,12 21,9")) {
    icon.blit(coin(x, y, metal), 0, 0);
  }
  return glint(icon, 18, 8);
}

export function book(cover: Paint): Surface {
  const icon = newIcon();
  icon.poly(corners("6,5 22,3 27,6 27,26 11,29 6,26"), "bone", (_, y) => (y % 2 ? 4 : 3));
  icon.poly(corners("6,5 22,3 22,24 6,26"), cover, (x, y) => (x < 9 ? 2 : x + y < 20 ? 4 : 3));
  icon.poly(corners("6,26 22,24 27,27 11,30"), cover, 2);
  icon.line(9, 5, 9, 25, cover, 1);
  for (const [x, y] of corners("11,6 18,5 11,21 18,20")) {
    icon.rect(x, y, 3, 3, "gold", (i, j) => (i + j < 2 ? 5 : 3));
  }
  icon.outline();
  icon.ball(15.5, 14, 4, 4, "gold", (a, b) => (a * a + b * b < 0.4 ? null : a + b < 0 ? 5 : 3));
  return icon.ball(15.5, 14, 2, 2, "red", 4);
}

export function feather(ramp: Paint): Surface {
  const icon = newIcon();
  diagonal(icon, (along, across) => {
    const fromQuill = across + Math.sin(along / 12) * 2;
    const out = Math.abs(fromQuill);
    if (out <= 1.5 && along > 7 && along < 54) return ["bone", 6];
    if (along <= 14 || along >= 58) return null;
    const halfWidth = Math.sin(((along - 14) / 44) * Math.PI) ** 0.6 * 9;
    const isNotch = (along - out) % 13 < 2 && out > 4;
    if (out > halfWidth || isNotch) return null;
    const barb = (along - out) % 6 < 2 ? 1 : 0;
    return [ramp, (fromQuill < 0 ? 5 : 3) - barb];
  });
  return icon.outline();
}

export function bomb(): Surface {
  const icon = newIcon();
  icon.ball(14, 19, 10.5, 10.5, "steel", (_a, _b, _c, lit) =>
    lit > 0.93 ? 4 : lit > 0.7 ? 3 : lit > 0.1 ? 2 : 1,
  );
  icon.poly(corners("17,10 21,6 25,10 21,14"), "steel", (x, y) => (x + y < 29 ? 4 : 2));
  icon.outline();
  icon.line(23, 8, 26, 5, "bone", 4, 2);
  icon.stamp(24, 0, ["..4..", "4.5.4", ".565.", "45654", ".454.", "4.4.4"], "fire");
  icon.rect(8, 14, 3, 2, "steel", 6).put(8, 16, "steel", 6);
  return icon;
}

/** One leaf from its stalk to its tip, with a dark vein. */
function leaf(
  stalkX: number,
  stalkY: number,
  tipX: number,
  tipY: number,
  level: number,
  width: number,
): Surface {
  const result = newIcon();
  const length = Math.hypot(tipX - stalkX, tipY - stalkY);
  const aheadX = (tipX - stalkX) / length;
  const aheadY = (tipY - stalkY) / length;
  for (let y = 0; y < 32; y++) {
    for (let x = 0; x < 32; x++) {
      const fromX = x + 0.5 - stalkX;
      const fromY = y + 0.5 - stalkY;
      const along = (fromX * aheadX + fromY * aheadY) / length;
      const across = fromX * aheadY - fromY * aheadX;
      if (along <= 0 || along >= 1) continue;
      if (Math.abs(across) >= width * Math.sin(Math.PI * along ** 0.8)) continue;
      const isVein = Math.abs(across) < 0.6 && along < 0.8;
      result.put(x, y, "leaf", isVein ? level - 1 : across * aheadX > 0 ? level + 1 : level);
    }
  }
  return result.outline();
}

export function herb(): Surface {
  const icon = newIcon();
  icon.line(15, 30, 15, 12, "leaf", 1, 3);
  icon.line(16, 30, 16, 12, "leaf", 4);
  for (const [stalkY, tipX, tipY, level, width] of [
    [17, 16, 1, 4, 5],
    [21, 2, 9, 4, 5],
    [21, 30, 9, 3, 5],
    [27, 3, 21, 4, 4.5],
    [27, 29, 21, 3, 4.5],
  ] as const) {
    icon.blit(leaf(16, stalkY, tipX, tipY, level, width), 0, 0);
  }
  return icon;
}
