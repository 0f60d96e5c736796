/*
 * Shapes blades by giving `bladeStroke` two width functions, one for the back and one for the
 * edge, each taking the share of the way from hilt to tip. The sum of the two must stay above
 * zero, since the stroke divides by it to find the shade; either one alone may go negative, which
 * moves the tip off the axis. Grips and guards follow the blade and cover its start. Rivets and
 * lights wait until after the outline so that they stay single bright pixels or strips.
 */
import type { Paint } from "../drawing/paints";
import type { Surface } from "../terrain/surface";
import { blade } from "./arms";
import { barStroke, bladeStroke, diagonal, newIcon, wound } from "./brushes";

export function kitchenKnife(metal: Paint): Surface {
  const icon = newIcon();
  // The back stays straight while the edge rises to meet it. At the tip the edge is 6 - 9 = -3, so
  // only the strip from -4 to -3 remains and the point lies on the back.
  diagonal(
    icon,
    bladeStroke(
      metal,
      24,
      57,
      () => 4,
      (share) => 6 - share ** 3 * 9,
    ),
  );
  diagonal(icon, barStroke("oak", 5, 23, 3.5));
  icon.outline();
  for (const [x, y] of [
    [5, 26],
    [8, 23],
  ] as const)
    icon.rect(x, y, 1, 1, "steel", 6);
  return icon;
}

export function flickKnife(metal: Paint): Surface {
  const icon = newIcon();
  diagonal(
    icon,
    bladeStroke(
      metal,
      32,
      57,
      (share) => 3 - share * 1.4,
      (share) => 3.6 - share ** 3 * 3,
    ),
  );
  diagonal(icon, barStroke("ruby", 5, 31, 4));
  // The collar overlaps both the handle, which ends at 31, and the blade, which starts at 32, and
  // so hides the joint.
  diagonal(icon, barStroke("steel", 29, 33, 5));
  icon.outline();
  icon.rect(14, 17, 1, 1, "gold", 6);
  icon.rect(9, 22, 1, 1, "steel", 6);
  return icon;
}

/** A splinter of glass or metal, with cloth around its grip. */
export function shiv(metal: Paint): Surface {
  const icon = newIcon();
  diagonal(icon, (along, across) => {
    if (along < 22 || along > 52) return null;
    // Dividing by 36 although the blade stops after 30 steps keeps the share below 0.84. The
    // profile never closes, and the end stays broken and about 3.5 wide.
    const share = (along - 22) / 36;
    const notch = along % 9 < 2 ? 1.6 : 0;
    if (across < -5 * (1 - share) - 1 || across > 6.5 * (1 - share ** 1.6) - notch) return null;
    // The sum of `along` and `across` is twice the column, so the bright flaws are vertical:
    // column 17 gives 34, and 34 % 11 is 1.
    return [metal, across < -2 + share * 3 ? 5 : (along + across) % 11 < 2 ? 6 : 3];
  });
  diagonal(icon, barStroke("red", 6, 25, 4, wound));
  icon.line(6, 27, 3, 30, "red", 4, 2).line(8, 27, 8, 30, "red", 3, 2);
  return icon.outline();
}

export function boneKnife(bone: Paint): Surface {
  const icon = newIcon();
  // The sine swells the edge slightly, to about 4.13 at a fifth of the length, before the last
  // term thins it out.
  diagonal(
    icon,
    bladeStroke(
      bone,
      22,
      58,
      (share) => 4 - share * 3,
      (share) => 4 + Math.sin(share * 3) * 2 - share * 5,
    ),
  );
  diagonal(icon, barStroke("leather", 9, 22, 3, wound));
  icon.ball(4.5, 25, 3.2, 3.2, bone, 5).ball(7, 27.5, 3.2, 3.2, bone, 4);
  return icon.outline();
}

/** A knife with a clipped tip and teeth on its back. */
export function combatKnife(metal: Paint, glow?: Paint): Surface {
  const icon = newIcon();
  // Teeth cut the back from 4.5 to 3 along the first 40 percent. At `along` 29 the remainder is
  // about 0.86, which is below 1.6 and so makes a gap. From 0.62 on, the back slopes down to form
  // the clipped tip.
  diagonal(
    icon,
    bladeStroke(
      metal,
      24,
      59,
      (share) => (share > 0.62 ? 4.5 - (share - 0.62) * 13 : share < 0.4 && (share * 34) % 4 < 1.6 ? 3 : 4.5),
      (share) => 4.5 - share ** 4 * 4,
    ),
  );
  diagonal(
    icon,
    barStroke("night", 6, 20, 3.5, (along) => (along % 5 < 2 ? 1 : 3)),
  );
  diagonal(icon, barStroke("iron", 20, 24, 7.5));
  icon.outline();
  if (glow)
    diagonal(icon, (along, across) =>
      along > 25 && along < 54 && across > 2 && across < 4.6 ? [glow, 5] : null,
    );
  return icon;
}

/** A long, wide blade that is heaviest near its tip. */
export function machete(metal: Paint): Surface {
  const icon = newIcon();
  // The width grows from 6 at the hilt to about 9.7 at 0.8. The ninth power hardly counts until
  // close to the tip, where it rounds off the edge.
  diagonal(
    icon,
    bladeStroke(
      metal,
      19,
      60,
      (share) => 3 + share * 1.5 - Math.max(0, share - 0.86) * 34,
      (share) => 3 + share * 4 - share ** 9 * 5,
    ),
  );
  diagonal(icon, barStroke("obsidian", 3, 19, 3.5));
  icon.outline();
  for (const [x, y] of [
    [4, 27],
    [7, 24],
  ] as const)
    icon.rect(x, y, 1, 1, "gold", 5);
  return icon;
}

export function cleaver(metal: Paint): Surface {
  const icon = newIcon();
  diagonal(
    icon,
    bladeStroke(
      metal,
      25,
      56,
      () => 6,
      () => 12,
    ),
  );
  diagonal(icon, barStroke("wood", 4, 25, 3));
  icon.outline();
  icon.rect(21, 6, 2, 2, "night", 0);
  return icon;
}

/** A sword made from a saw blade. */
export function scrapBlade(metal: Paint): Surface {
  const icon = newIcon();
  // The blade is 40 steps long, so `share * 40` counts steps. Each tooth shrinks from 6 to about
  // 2.9 over six steps and then jumps back.
  diagonal(
    icon,
    bladeStroke(
      metal,
      20,
      60,
      (share) => 4 - Math.max(0, share - 0.8) * 16,
      (share) => 6 - ((share * 40) % 6) * 0.62,
    ),
  );
  diagonal(icon, barStroke("rust", 18, 22, 8));
  diagonal(icon, barStroke("cream", 4, 18, 3, wound));
  icon.outline();
  for (const [x, y] of [
    [15, 16],
    [19, 12],
    [22, 9],
  ] as const)
    icon.rect(x, y, 1, 1, "rust", 3).rect(x + 1, y, 1, 1, "rust", 4);
  return icon;
}

/** A straight standard-issue blade with a slot. */
export function serviceBlade(metal: Paint): Surface {
  const icon = newIcon();
  // In the last 15 percent the back falls from 4 to -3.8 while the edge stays at 4, which gives a
  // slanted tip with its point on the dark side.
  diagonal(
    icon,
    bladeStroke(
      metal,
      20,
      60,
      (share) => (share > 0.85 ? 4 - (share - 0.85) * 52 : 4),
      () => 4,
    ),
  );
  diagonal(icon, (along, across) =>
    along > 25 && along < 46 && across > -1 && across < 1.5 ? ["night", 1] : null,
  );
  diagonal(icon, barStroke("panel", 16, 21, 7));
  diagonal(
    icon,
    barStroke("night", 3, 16, 3, (along) => (along % 4 < 2 ? 1 : 3)),
  );
  return icon.outline();
}

/** A cutter's handle with a blade of light. */
export function beamBlade(light: Paint): Surface {
  const icon = newIcon();
  diagonal(icon, (along, across) => {
    // The beam narrows from 55 on. Its shades depend on the distance from the axis alone, because
    // it glows by itself and has no lit side.
    const half = Math.min(4.5, (61 - along) / 1.4);
    if (along < 23 || along > 60 || Math.abs(across) > half) return null;
    return [light, Math.abs(across) < 1.6 ? 6 : Math.abs(across) < 3.2 ? 5 : 3];
  });
  icon.outline({ lit: 2, dark: 2 });
  // The handle needs its own canvas to get a normal outline, since the beam uses special outline
  // settings.
  const handle = newIcon();
  diagonal(handle, barStroke("steel", 18, 24, 6));
  diagonal(
    handle,
    barStroke("panel", 3, 18, 4, (along) => (along % 5 < 2 ? -2 : 0)),
  );
  icon.blit(handle.outline(), 0, 0);
  return icon.rect(8, 22, 2, 1, light, 6);
}

/** A large blade with glowing runes. */
export function runeBlade(metal: Paint): Surface {
  // `blade` returns an icon that is already outlined, so the runes and the stone add no dark edges
  // to the metal.
  const icon = blade(44, 7, metal, "gold", "night");
  for (const [x, y] of [
    [14, 16],
    [18, 12],
    [22, 8],
  ] as const)
    icon.stamp(x - 1, y - 1, ["6.6", ".6.", "6.6"], "cyan", { 6: ["cyan", 5] });
  return icon.rect(11, 20, 2, 2, "cyan", 6);
}
