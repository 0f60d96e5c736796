/*
 * Draws weapons, a shield, boots, a helmet and a ring as icons, mostly with paints the caller can
 * replace. Long objects on the diagonal are described by a function that maps a position along and
 * across the axis to a paint and level, or to null for no paint. The others are stacked from
 * simple shapes, where later shapes cover earlier ones. Outlines come after the main shapes, and
 * fine details such as rivets or a bowstring follow them to stay free of an edge.
 */
import type { Paint } from "../drawing/paints";
import { corners } from "../terrain/corners";
import type { Surface } from "../terrain/surface";
import { diagonal, glint, newIcon, orb } from "./brushes";

/** Weapons and clothing used by several icons in different materials. */

export function sword(metal: Paint = "steel", hilt: Paint = "gold"): Surface {
  // The ranges for blade, guard and grip don't overlap along the axis, so one pixel belongs to at
  // most one part.
  const icon = newIcon();
  diagonal(icon, (along, across) => {
    const isBlade = along > 21 && along < 56;
    // The half-width is 4 until the taper takes over near along = 52. At 55 it is 3 / 1.6, about
    // 1.9, which forms the point.
    if (isBlade && Math.abs(across) <= Math.min(4, (58 - along) / 1.6)) {
      return [metal, across < -2 ? 6 : across < 0 ? 5 : across < 1 ? 2 : across < 3 ? 4 : 3];
    }
    const isGuard = along >= 17 && along <= 21;
    if (isGuard && Math.abs(across) <= 10) {
      return [hilt, across < -5 ? 5 : along > 19 ? 4 : across > 5 ? 2 : 3];
    }
    const isGrip = along > 7 && along < 17;
    return isGrip && Math.abs(across) <= 2 ? ["wood", along % 4 < 2 ? 2 : across < 0 ? 5 : 3] : null;
  });
  icon.ball(5.5, 26.5, 3, 3, hilt, orb);
  return icon.outline();
}

/** The outline of the shield, `inset` pixels smaller on every side. */
const shieldShape = (inset: number): [number, number][] => [
  [16, 2 + inset],
  [27 - inset, 5 + inset * 0.6],
  [27 - inset, 15],
  [24 - inset * 0.8, 22 - inset * 0.4],
  [16, 30 - inset * 1.2],
  [8 + inset * 0.8, 22 - inset * 0.4],
  [5 + inset, 15],
  [5 + inset, 5 + inset * 0.6],
];

export function shield(field: Paint = "blue", rim: Paint = "gold"): Surface {
  const icon = newIcon();
  icon.poly(shieldShape(0), rim, (x) => (x < 16 ? 5 : 3));
  // Drawn 3 pixels further in, so the first shape remains visible as the rim.
  icon.poly(shieldShape(3), field, (x, y) => (x < 16 ? 4 : 2) + (y < 13 ? 1 : 0));
  // The list holds one level per column, so its length must match the width of 3; the crossbar
  // does the same by row.
  icon.rect(15, 5, 3, 21, rim, (i) => [5, 4, 2][i]);
  icon.rect(8, 12, 17, 3, rim, (_, j) => [5, 4, 2][j]);
  icon.ball(16.5, 13.5, 4, 4, rim, orb);
  return icon.outline();
}

/** A bow with an arrow laid across it. */
export function bow(wood: Paint = "wood", feather: Paint = "red"): Surface {
  const icon = newIcon();
  // The curve is a parabola in diagonal coordinates, turned back into x and y. It starts at (3,
  // 25), bulges to (9, 9) at step 30 and ends at (25, 3).
  for (let step = 0; step <= 60; step++) {
    const place = (step / 60 - 0.5) * 2;
    const along = 31 + place * 22;
    const across = -14 + place * place * 11;
    const x = Math.round((along + across) / 2);
    const y = Math.round(31 - (along - across) / 2);
    icon.rect(x, y, 3, 3, wood, (i, j) => (i + j < 2 ? 5 : i + j > 2 ? 2 : 4));
  }
  icon.outline();
  // The string comes after the outline, so it remains a single bright line, and the arrow then
  // crosses over it.
  for (let step = 0; step < 21; step++) icon.put(6 + step, 27 - step, "bone", 5);
  for (let step = 0; step < 19; step++) {
    icon.put(8 + step, 8 + step, wood, 5);
    icon.put(9 + step, 8 + step, wood, 2);
  }
  const head = newIcon().poly(corners("2,2 11,5 5,11"), "steel", (x, y) => (x > y ? 5 : 3));
  icon.blit(head.outline(), 0, 0);
  return icon.stamp(23, 22, [".55..", "5.455", "54445", ".5444", "..55."], feather);
}

/**
 * Takes the upper left corner of the shaft, with the toe pointing right. The boot needs 21 rows
 * below y; darker lowers the leather levels for a boot standing further back.
 */
function boot(x: number, y: number, leather: Paint, trim: Paint, darker: number): Surface {
  const result = newIcon();
  result.rect(x, y, 9, 15, leather, (i) => (i < 2 ? 5 : i < 6 ? 4 : 3) - darker);
  result.ball(x + 8, y + 16, 8, 5, leather, (_, b) => (b < -0.3 ? 5 : 4) - darker);
  result.rect(x, y + 12, 9, 8, leather, (i) => (i < 2 ? 5 : 4) - darker);
  result.rect(x, y + 19, 16, 2, "oak", 1);
  result.rect(x - 1, y, 11, 4, trim, (i, j) => (j < 1 ? 6 - darker : i > 7 ? 3 : 5 - darker));
  result.rect(x, y + 11, 9, 2, "gold", (i) => (i < 3 ? 5 : 3));
  return result.outline();
}

/**
 * The far boot is drawn first and one level darker, so the near one overlaps it.
 */
export const boots = (leather: Paint = "wood", trim: Paint = "bone"): Surface =>
  newIcon()
    .blit(boot(13, 4, leather, trim, 1), 0, 0)
    .blit(boot(4, 8, leather, trim, 0), 0, 0);

export function helmet(): Surface {
  const icon = newIcon();
  icon.ball(16, 15, 11, 12, "steel", (_a, _b, _c, lit) =>
    lit > 0.85 ? 6 : lit > 0.5 ? 5 : lit > 0.05 ? 4 : 3,
  );
  // Replaces the lower half of the dome with straight sides; the two dark bars after it form a
  // T-shaped opening.
  icon.rect(5, 15, 22, 12, "steel", (i) => (i < 4 ? 5 : i < 13 ? 4 : i < 18 ? 3 : 2));
  icon.rect(8, 16, 16, 3, "night", 0);
  icon.rect(14, 16, 4, 10, "night", 0);
  icon.rect(5, 13, 22, 3, "gold", (i, j) => (j === 2 ? 2 : i < 8 ? 5 : 3));
  icon.rect(15, 3, 3, 12, "gold", (i) => [5, 4, 2][i]);
  icon.outline();
  for (const y of [21, 24]) for (const x of [10, 21]) icon.put(x, y, "steel", 1);
  return icon;
}

export function staff(gem: Paint = "violet"): Surface {
  const icon = newIcon();
  diagonal(icon, (along, across) => {
    // The collar lies within the range of the shaft, so it must be tested first or the wood would
    // hide its middle.
    if (along > 32 && along < 38 && Math.abs(across) < 7) return ["gold", across < 0 ? 5 : 3];
    const isShaft = along > 4 && along < 42 && Math.abs(across) <= 2;
    return isShaft ? ["wood", across < -1 ? 5 : across < 1 ? 4 : 2] : null;
  });
  icon.outline();
  icon.blit(newIcon().ball(23.5, 8.5, 6.2, 6.2, gem, orb).outline(), 0, 0);
  return glint(icon, 21, 6);
}

export function ring(): Surface {
  const icon = newIcon();
  // Starts as a full disc. The hole is cut half a pixel below its center, which leaves about 3.7
  // pixels of gold at the top and 2.7 at the bottom.
  icon.ball(16, 20, 9.5, 9, "gold", (a, b) => (a + b < -0.7 ? 5 : a + b < 0.3 ? 4 : a + b < 0.9 ? 3 : 2));
  for (let y = 0; y < 32; y++) {
    for (let x = 0; x < 32; x++) {
      const distance = Math.hypot((x + 0.5 - 16) / 6.2, (y + 0.5 - 20.5) / 5.8);
      if (distance < 1) icon.clear(x, y);
      else if (distance < 1.2 && y < 19) icon.put(x, y, "gold", 2);
    }
  }
  icon.outline();
  const stone = newIcon();
  // The whole stone gets level 3 first; three facets cover it, and the lower right one keeps this
  // shade.
  stone.poly(corners("16,2 22,7 16,14 10,7"), "cyan", 3);
  stone.poly(corners("16,2 10,7 16,7"), "cyan", 5);
  stone.poly(corners("16,2 22,7 16,7"), "cyan", 4);
  stone.poly(corners("10,7 16,7 16,14"), "cyan", 4);
  icon.rect(12, 11, 8, 3, "gold", (i) => (i < 3 ? 5 : 3));
  icon.blit(stone.outline(), 0, 0);
  return glint(icon, 14, 6);
}
