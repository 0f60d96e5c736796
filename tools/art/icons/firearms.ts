/*
 * Assembles guns from strokes and bows from rows of small squares. `block` makes the parts that
 * lie along the barrel, `below` makes what hangs under it, and `strokes` paints them in the given
 * order, so a later part covers an earlier one wherever both have pixels. Grips therefore usually
 * come before the barrel that hides their upper end. After the outline come slits, lights, strings
 * and loaded shots, which must not get a dark edge. The bows compute positions as `along` and
 * `across` and convert them back to pixels.
 */
import type { Paint } from "../drawing/paints";
import { corners } from "../terrain/corners";
import type { Surface } from "../terrain/surface";
import { barStroke, diagonal, glint, newIcon, orb, type Stroke } from "./brushes";

/** Guns and crossbows. Like all weapons, they point to the upper left or right. */

/** The end of a grip below a diagonal barrel. */
const below =
  (paint: Paint, from: number, to: number, reach: number, lean = 0.35): Stroke =>
  (along, across) => {
    // Shears the part so that its lower end moves toward the stock. With a `lean` of 0.35, a grip
    // from 15 to 26 covers about 7 to 18 at `across` 22. A `lean` of 0 lets it hang at a right
    // angle to the barrel.
    const at = along + across * lean;
    if (across < 2 || across > reach || at < from || at > to) return null;
    return [paint, at > to - 2 ? 4 : at < from + 3 ? 2 : 3];
  };

/**
 * `top` and `bottom` are distances from the axis to the lit and the dark side. A negative value
 * moves that side across the axis: 7.5 and -2.5 cover only -7.5 to -2.5. Their sum must stay
 * positive because the shading divides by it.
 */
const block =
  (paint: Paint, from: number, to: number, top: number, bottom: number): Stroke =>
  (along, across) => {
    if (along < from || along > to || across < -top || across > bottom) return null;
    const depth = (across + top) / (top + bottom);
    return [paint, depth < 0.22 ? 6 : depth < 0.55 ? 4 : depth < 0.8 ? 3 : 2];
  };

function strokes(icon: Surface, ...all: readonly Stroke[]): Surface {
  for (const stroke of all) diagonal(icon, stroke);
  return icon;
}

export function pistol(metal: Paint): Surface {
  const icon = strokes(
    newIcon(),
    below("night", 15, 26, 22),
    block(metal, 14, 54, 5, 4),
    below("night", 27, 32, 9, 0),
  );
  icon.outline();
  // The slits are at `along` 21 and 24, the multiples of 3 in this range, and follow the outline
  // to lie on the finished metal.
  strokes(icon, (along, across) =>
    along > 20 && along < 27 && across > -5 && across < 2 && along % 3 === 0 ? [metal, 1] : null,
  );
  return icon.rect(25, 6, 2, 2, "night", 0);
}

export function revolver(metal: Paint): Surface {
  const icon = strokes(
    newIcon(),
    below("wood", 12, 23, 22),
    block(metal, 16, 58, 3, 2),
    below("night", 27, 31, 10, 0),
  );
  // The drum is wider than the frame and must come after it, or the frame would run across it.
  strokes(icon, block(metal, 25, 37, 6, 6));
  icon.outline();
  // Adding 40, a multiple of 4, keeps the number positive for the lit side. The grooves lie at -4,
  // 0 and 4, and as those are even, they show as dashes on even `along`.
  return strokes(icon, (along, across) =>
    along > 26 && along < 36 && Math.abs(across) < 5 && (across + 40) % 4 === 0 ? [metal, 1] : null,
  );
}

export function shotgun(metal: Paint): Surface {
  // The tube below the barrel uses a `top` of -1 and so starts at 1. The wooden pump comes last
  // because it encloses the tube.
  const icon = strokes(
    newIcon(),
    block("wood", 2, 18, 2, 7),
    block(metal, 17, 61, 3, 1),
    block(metal, 22, 57, -1, 4),
    block("wood", 34, 46, 0, 6),
  );
  icon.outline();
  return icon;
}

export function rifle(metal: Paint, wood: Paint = "wood", scope = true): Surface {
  const icon = strokes(
    newIcon(),
    block(wood, 2, 18, 2, 7),
    block(wood, 17, 42, 2, 4),
    block(metal, 18, 62, 2.5, 0),
    below("night", 20, 25, 9, 0),
  );
  // The scope joins before the outline, so gun and scope share one edge. The iron ring reaches one
  // step higher than the scope's body.
  if (scope) strokes(icon, block("night", 23, 41, 7.5, -2.5), block("iron", 38, 42, 8.5, -2.5));
  return icon.outline();
}

/** An improvised gun made of two pipes, wood and wire. */
export function pipeGun(wood: Paint): Surface {
  const icon = strokes(
    newIcon(),
    block(wood, 3, 26, 2, 7),
    below(wood, 12, 21, 17),
    block("iron", 20, 60, 3.5, 2),
    block("rust", 24, 30, 4.5, 5),
    block("rust", 42, 45, 4.5, 3),
  );
  strokes(icon, below("steel", 26, 29, 10, 0));
  icon.outline();
  // Both ends of this line have `along` 29, so the wire runs straight across the pipe.
  return icon.line(13, 15, 17, 19, "cream", 5);
}

/** A wide tube on a stock, for improvised ammunition. */
export function launcher(metal: Paint, load: Paint): Surface {
  const icon = strokes(
    newIcon(),
    block("oak", 4, 20, 2, 6),
    below("oak", 19, 27, 17),
    block(metal, 18, 54, 6, 5),
    block("iron", 50, 57, 8, 7),
    block("rust", 30, 34, 7, 6),
  );
  icon.outline();
  // The shot is centered almost on the axis at `along` 52.7, within the iron muzzle from 50 to 57.
  icon.ball(26.5, 4.8, 3.4, 3.4, load, (a, b) => (a + b < 0 ? 6 : 4));
  return icon;
}

/** An orange pistol with one fat barrel. */
export function flareGun(load: Paint): Surface {
  const icon = strokes(
    newIcon(),
    below("night", 14, 24, 21),
    block("ember", 16, 46, 6, 5),
    block("iron", 44, 50, 7, 6),
    below("night", 27, 31, 11, 0),
  );
  icon.outline();
  icon.ball(25, 6, 3, 3, load, (a, b) => (a + b < 0 ? 6 : 5));
  return icon.stamp(26, 0, ["..6", ".6.", "6.6"], load);
}

/** An energy pistol with flat plates. Its charge glows in the color `light`. */
export function energyPistol(metal: Paint, light: Paint): Surface {
  const icon = strokes(
    newIcon(),
    below("panel", 13, 25, 21, 0.2),
    block(metal, 12, 44, 6, 5),
    block("panel", 42, 54, 3, 3),
    below("night", 27, 31, 11, 0),
  );
  icon.outline();
  strokes(icon, (along, across) =>
    along > 22 && along < 40 && across > -1.5 && across < 2 ? [light, across < 0 ? 6 : 5] : null,
  );
  icon.blit(
    newIcon().ball(26.5, 4.6, 2.6, 2.6, light, (a, b) => (a + b < 0 ? 6 : 5)),
    0,
    0,
  );
  return icon;
}

/** A long weapon of plates and rails, with a lit gap between them. */
export function carbine(metal: Paint, light: Paint): Surface {
  // The two front rails leave the axis free: one covers -5 to -1.5, the other 1.5 to 4. The light
  // is painted after the outline, so nothing dark remains in the part of the gap that it fills.
  const icon = strokes(
    newIcon(),
    block("panel", 2, 17, 2, 7),
    below("night", 18, 26, 16),
    block(metal, 15, 42, 5, 4),
    block(metal, 40, 61, 5, -1.5),
    block(metal, 40, 61, -1.5, 4),
    below("panel", 34, 41, 12, 0),
  );
  icon.outline();
  return strokes(icon, (along, across) =>
    along > 26 && along < 59 && Math.abs(across) < 1.5 ? [light, 5] : null,
  );
}

/** A heavy device whose lens focuses heat or cold. Its tank glows in the color `light`. */
export function projector(metal: Paint, light: Paint): Surface {
  const icon = strokes(
    newIcon(),
    block("panel", 3, 22, 4, 6),
    below("night", 17, 26, 18),
    block(metal, 20, 46, 6, 5),
    block("gold", 30, 34, 7, 6),
  );
  // The horn widens from 4.5 at 45 to 9 at 54, which leaves room for the lens centered near 53.
  strokes(icon, (along, across) =>
    along > 44 && along < 55 && Math.abs(across) < 4 + (along - 44) * 0.5
      ? ["panel", across < 0 ? 5 : 3]
      : null,
  );
  icon.outline();
  icon.ball(26.6, 4.4, 3.6, 3.6, light, (a, b) => (Math.hypot(a, b) > 0.7 ? 3 : a + b < 0 ? 6 : 5));
  // The tank gets a separate outline so that it stands out from the body behind it. The glint lies
  // two pixels up and left of its center, toward the light.
  icon.blit(newIcon().ball(15, 22, 5, 5, light, orb).outline(), 0, 0);
  return glint(icon, 13, 20);
}

export function crossbow(wood: Paint): Surface {
  const icon = newIcon();
  strokes(icon, block(wood, 3, 50, 2, 3), block(wood, 3, 16, 2, 6), below("night", 18, 22, 9, 0));
  for (let step = -20; step <= 20; step++) {
    // The limbs curve back from 50 in the middle to 40 at both ends. `step` serves as `across`,
    // and the next two lines reverse the mapping of `diagonal`: step 20 gives column 30 and row
    // 21.
    const along = 50 - (step / 20) ** 2 * 10;
    const x = Math.round((along + step) / 2);
    icon.rect(x - 1, Math.round(31 - (along - step) / 2) - 1, 3, 3, "steel", (i, j) => (i + j < 2 ? 5 : 3));
  }
  icon.outline();
  // Both halves of the string meet on the axis at `along` 26, just behind the bolt, which starts
  // at 28.
  icon.line(10, 2, 13, 18, "bone", 5).line(29, 21, 13, 18, "bone", 5);
  strokes(icon, barStroke("gold", 28, 58, 1));
  return icon;
}

/** A bow of leaf springs, with pulleys and wound cord. */
export function salvageBow(wood: Paint): Surface {
  const icon = newIcon();
  for (let step = 0; step <= 60; step++) {
    const place = (step / 60 - 0.5) * 2;
    const along = 31 + place * 22;
    // The bow stands 14 from the axis at its grip and 2 at its ends. The steps are small enough
    // for the squares to overlap and form a closed curve.
    const across = -14 + Math.abs(place) ** 1.4 * 12;
    icon.rect(
      Math.round((along + across) / 2),
      Math.round(31 - (along - across) / 2),
      4,
      4,
      Math.abs(place) < 0.25 ? "cream" : wood,
      (i, j) => (i + j < 2 ? 5 : i + j > 4 ? 2 : 4),
    );
  }
  icon.outline();
  for (const [x, y] of corners("5,27 27,5"))
    icon.blit(newIcon().ball(x, y, 3, 3, "steel", orb).outline(), 0, 0);
  icon.line(6, 27, 27, 6, "bone", 5);
  // Swapping the arguments turns the bar by a right angle, so the arrow crosses the string in the
  // middle of the bow.
  strokes(icon, (along, across) => barStroke("iron", -14, 14, 1)(across, along - 31));
  return icon.stamp(22, 22, ["55..", "554.", ".444", "..44"], "ember");
}

/** A tall bow without an arrow, with horn at its tips. */
export function longbow(wood: Paint): Surface {
  const icon = newIcon();
  for (let step = 0; step <= 70; step++) {
    const place = (step / 70 - 0.5) * 2;
    const along = 31 + place * 27;
    // Past 0.85 the extra term bends the tips away from the string. At the very end `across` is
    // -5.9, where the plain curve would reach -2.
    const across = -13 + place * place * 11 + (Math.abs(place) > 0.85 ? -(Math.abs(place) - 0.85) * 26 : 0);
    const paint = Math.abs(place) > 0.82 ? "bone" : Math.abs(place) < 0.16 ? "red" : wood;
    icon.rect(Math.round((along + across) / 2), Math.round(31 - (along - across) / 2), 3, 3, paint, (i, j) =>
      i + j < 2 ? 5 : i + j > 2 ? 2 : 4,
    );
  }
  icon.outline();
  return icon.line(3, 28, 28, 3, "bone", 5);
}
