/*
 * Paints weapon icons, largely by asking one function about each pixel and letting it answer with
 * a paint and a level, or with null to leave the pixel as it was. The icon functions build on a
 * fresh `newIcon` and draw back to front, so a head painted after `shaft` hides the wood beneath
 * it. The outline follows the main shape, and stars or sparks stamped later stay without one.
 * `along` and `across` are both even or both odd at a given pixel, so `across` 0 exists only at
 * even `along`.
 */
import type { Paint } from "../drawing/paints";
import { corners } from "../terrain/corners";
import type { Surface } from "../terrain/surface";
import { diagonal, newIcon, orb } from "./brushes";

/** Weapons other than the sword, bow, staff and shield. */

const shaft = (along: number, across: number, from: number, to: number) =>
  along > from && along < to && Math.abs(across) <= 2
    ? (["wood", across < -1 ? 5 : across < 1 ? 4 : 2] as const)
    : null;

/** A dagger, a greatsword or any blade between them, depending on `length` and `width`. */
export function blade(length: number, width: number, metal: Paint, hilt: Paint, grip: Paint = "wood") {
  const icon = newIcon();
  // A longer blade pushes guard, grip and pommel toward the lower left, because the tip stays in
  // place: `length` 44 puts the guard at 14 and the blade still ends at 57.
  const guard = 58 - length;
  diagonal(icon, (along, across) => {
    // The second limit forms the point. With `width` 7 it takes over after 49.5, and at `along` 57
    // it leaves a half width of 2.
    const half = Math.min(width, (60 - along) / 1.5);
    if (along > guard && along < 58 && Math.abs(across) <= half) {
      const fuller = Math.abs(across) < 1 && along < 50;
      return [metal, fuller ? 2 : across < -width * 0.5 ? 6 : across < 0 ? 5 : across < width * 0.6 ? 4 : 3];
    }
    if (along >= guard - 4 && along <= guard && Math.abs(across) <= width + 5) {
      return [hilt, across < -3 ? 5 : along > guard - 2 ? 4 : 2];
    }
    if (along > guard - 15 && along < guard - 4 && Math.abs(across) <= 2)
      return [grip, along % 4 < 2 ? 2 : 4];
    return null;
  });
  // Turns diagonal positions back into pixels: the pommel's center gets `across` 0 and `along`
  // equal to `guard` - 13, near the low end of the grip. It must move together with the grip's own
  // limit.
  const end = (guard - 15) / 2;
  icon.ball(end + 1, 30 - end, 3, 3, hilt, orb);
  return icon.outline();
}

export function axe(): Surface {
  const icon = newIcon();
  diagonal(icon, (along, across) => shaft(along, across, 4, 54));
  diagonal(icon, (along, across) => {
    const out = Math.abs(across);
    const reach = across < 0 ? 17 : 8;
    const half = across < 0 ? 5 + out * 0.5 : 6 - out * 0.3;
    // The squared term rounds the cutting edge. Ten steps from `along` 43 it adds 2.5, so the
    // blade ends at 14.5 there instead of 17.
    const edge = out + ((along - 43) * (along - 43)) / 40;
    if (out < 2 || edge > reach || Math.abs(along - 43) > half) return null;
    return ["steel", edge > reach - 3 ? 6 : along > 46 ? 5 : along > 39 ? 4 : 2];
  });
  return icon.outline();
}

export function spear(): Surface {
  const icon = newIcon();
  diagonal(icon, (along, across) => shaft(along, across, 3, 42));
  diagonal(icon, (along, across) => {
    // The two slopes meet at 48, where the half width is 7.15, and the point narrows to 0.55 at
    // 60.
    const half = along < 48 ? (along - 40) * 0.9 : (61 - along) * 0.55;
    if (along >= 41 && Math.abs(across) <= half) return ["steel", across < -1 ? 6 : across < 1 ? 3 : 4];
    return along > 36 && along < 41 && Math.abs(across) < 4 ? ["red", across < 0 ? 5 : 3] : null;
  });
  return icon.outline();
}

export function club(): Surface {
  const icon = newIcon();
  diagonal(icon, (along, across) => {
    const half = along < 14 ? 2 : 2 + (along - 14) * 0.17;
    // The limit (60 - along) * 1.4 becomes the smaller one from 54 on and closes the thick end.
    if (along < 5 || along > 56 || Math.abs(across) > Math.min(half, (60 - along) * 1.4)) return null;
    const knot = (along * 3 + across * 5) % 23 < 3 && along > 26;
    return ["wood", knot ? 1 : across < -half * 0.4 ? 5 : across < half * 0.3 ? 4 : 2];
  });
  return icon.outline();
}

export function hammer(): Surface {
  const icon = newIcon();
  diagonal(icon, (along, across) => shaft(along, across, 4, 50));
  diagonal(icon, (along, across) => {
    if (along < 36 || along > 51 || Math.abs(across) > 14) return null;
    const cap = Math.abs(across) > 10;
    return [cap ? "gold" : "steel", across < -6 ? 5 : along > 47 ? 5 : along < 40 ? 2 : 4];
  });
  return icon.outline();
}

export function wand(): Surface {
  const icon = newIcon();
  diagonal(icon, (along, across) => {
    if (along < 8 || along > 44 || Math.abs(across) > 2) return null;
    const band = along > 38 || (along > 12 && along < 16);
    return [band ? "gold" : "violet", across < 0 ? 5 : 2];
  });
  icon.outline();
  return icon.stamp(
    17,
    2,
    [
      "....55....",
      "....55....",
      "...5665...",
      "5555665555",
      ".55666655.",
      "..566665..",
      ".55655655.",
      ".55....55.",
    ],
    "gold",
  );
}

export function bannerStaff(): Surface {
  const icon = newIcon();
  icon.rect(6, 2, 3, 29, "wood", (i) => [5, 4, 2][i]);
  icon.poly(corners("9,4 28,5 23,11 28,18 9,18"), "ruby", (x, y) => (y < 7 ? 5 : (x + y) % 9 < 3 ? 3 : 4));
  icon.outline();
  return icon.stamp(12, 8, ["..5..", "55555", ".555.", ".5.5."], "gold");
}

export function arrowIcon(head: Paint, feather: Paint): Surface {
  const icon = newIcon();
  diagonal(icon, (along, across) => {
    if (along > 47 && Math.abs(across) <= (62 - along) * 0.55) return [head, across < 0 ? 6 : 3];
    // The sum is always even, so the slits fall at 10 and 20. On the shaft, a slit pixel falls
    // through to the wood below.
    if (along > 4 && along < 17 && Math.abs(across) <= 5 && (along + Math.abs(across)) % 5 !== 0) {
      return [feather, across < 0 ? 5 : 3];
    }
    return along > 8 && along < 49 && Math.abs(across) <= 1 ? ["wood", across < 0 ? 5 : 3] : null;
  });
  return icon.outline();
}

/** A wand with a stone in its claws. */
export function jewelledWand(gem: Paint): Surface {
  const icon = newIcon();
  diagonal(icon, (along, across) => {
    if (along < 5 || along > 42 || Math.abs(across) > 1 + along * 0.045) return null;
    return [along % 12 < 3 ? "gold" : "oak", across < 0 ? 5 : 3];
  });
  // The distance from 5 is measured on both sides of the axis, which gives two prongs, each
  // covering 3 to 7.
  diagonal(icon, (along, across) =>
    along > 38 && along < 48 && Math.abs(Math.abs(across) - 5) < 2.5 ? ["gold", across < 0 ? 5 : 3] : null,
  );
  icon.outline();
  icon.blit(
    newIcon()
      .poly(corners("23,3 29,3 28,10 21,12 19,8"), gem, (x, y) => (x < 23 ? 6 : y < 6 ? 5 : 4))
      .outline(),
    0,
    0,
  );
  return icon.stamp(17, 1, [".6.", "666", ".6."], gem);
}
