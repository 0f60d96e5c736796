/*
 * Adds the extras that sit on a finished body: grown features such as horns, and eyes stamped as
 * small pixel pictures. Both work from the anatomy that a painter returns, and scale with the
 * head's radius. Features become ordinary parts on the stage, while eyes are returned as stamps
 * for the renderer. A feature without an entry in the table grows nothing, though it can still
 * change which eyes are chosen.
 */
import type { CreatureFeature } from "@halvane/shared/content/designs/creatures/creature-design";
import { INK, RAMPS } from "../../drawing/palette";
import type { Stamp, View } from "../../figures/render/part";
import { project, TOWARD_PLAYER } from "../../figures/solid/camera";
import { ball, rod } from "../../figures/solid/solids";
import { add, directionIn, dot, mix, placeIn, type Vector, WORLD } from "../../figures/solid/vectors";
import { ACCENT, type Anatomy, SIDES, type Stage } from "./stage";

/**
 * The id starts each part's name, so that several bodies in one drawing don't share part names.
 */
type Feature = (stage: Stage, anatomy: Anatomy, id: string) => void;

/** Horns, spines and other features that grow on a creature. Positions are relative to the head's radius. */
const GROWTHS: Readonly<Partial<Record<CreatureFeature, Feature>>> = {
  // The minimum widths keep horns visible on small heads: a radius of 4 would give 1.08 at the
  // root, so 1.3 is used.
  horns({ put }, { head, headRadius: r }, id) {
    for (const side of SIDES) {
      const bend: Vector = [side * r * 1.3, r * 1.15, -r * 0.1];
      const horn = [
        rod([side * r * 0.62, r * 0.55, 0], bend, Math.max(1.3, r * 0.27), Math.max(1, r * 0.2)),
        rod(bend, [side * r * 1.2, r * 1.9, r * 0.3], Math.max(1, r * 0.2), 0.4),
      ];
      put(`${id}-horn${side}`, head, ACCENT, horn, { group: `${id}-horn${side}`, blend: 0.6 });
    }
  },
  spines({ put, root }, { back, headRadius: r }, id) {
    // slice(1) shifts the indexes by one, so back[index] is the start of the segment that ends at
    // end. Three back points give four spines, and an empty back gives none.
    const places = back
      .slice(1)
      .flatMap((end, index) => [mix(back[index]!, end, 0.1), mix(back[index]!, end, 0.6)]);
    const size = Math.max(4.4, Math.min(r, 6));
    // The back points are in world space, so the spine's direction must be turned by the root
    // before it is added.
    const spines = places.map((place) =>
      rod(place, add(place, directionIn(root, [0, size, -size * 0.45])), Math.max(1.3, size * 0.34), 0.3),
    );
    put(`${id}-spines`, WORLD, ACCENT, spines, { group: `${id}-spines` });
  },
  mandibles({ put, pose }, { head, headRadius: r }, id) {
    const size = Math.min(r, 6);
    // The jaws open with the reach: 0.3 at rest and 0.45 at a reach of 5. A negative reach doesn't
    // close them further.
    const open = 0.3 + Math.max(0, pose.reach) * 0.03;
    for (const side of SIDES) {
      const start: Vector = [side * r * 0.4, -r * 0.42, r * 0.78];
      const bend = add(start, [side * size * open, 0, size * 0.55]);
      const jaw = [
        rod(start, bend, Math.max(1, size * 0.24)),
        rod(bend, add(start, [-side * size * 0.1, -size * 0.1, size * 1.1]), Math.max(1, size * 0.2), 0.5),
      ];
      put(`${id}-jaw${side}`, head, ACCENT, jaw, { group: `${id}-jaw${side}`, weight: 1.2 });
    }
  },
  antennae({ put, pose }, { head, headRadius: r }, id) {
    const size = Math.min(r, 6);
    for (const side of SIDES) {
      const start: Vector = [side * r * 0.35, r * 0.75, r * 0.3];
      const tip = add(start, [side * size * (0.7 + pose.spread * 0.2), size * 1.1, size * 0.4]);
      put(`${id}-antenna${side}`, head, ACCENT, [rod(start, tip, 0.6), ball(...tip, 1.3)], {
        group: `${id}-antenna${side}`,
        weight: 1.5,
      });
    }
  },
  tendrils({ put, pose }, { head, headRadius: r }, id) {
    const size = Math.min(r, 6);
    for (const side of SIDES) {
      for (const row of [0, 1]) {
        // Row and side shift the phase, so that the tendrils don't swing in step.
        const sway = Math.sin(pose.stride * Math.PI * 2 + row * 2 + side) * size * 0.25;
        const start: Vector = [side * r * 0.8, r * (0.35 - row * 0.7), 0];
        const bend = add(start, [side * size * 0.9, size * (0.5 - row * 0.5) + sway, -size * 0.1]);
        const tip = add(bend, [side * size * 0.5, -size * 0.8, size * 0.3]);
        put(
          `${id}-tendril${side}${row}`,
          head,
          ACCENT,
          [rod(start, bend, 1, 0.9), rod(bend, tip, 0.9, 0.6)],
          {
            group: `${id}-tendril${side}${row}`,
            weight: 1.4,
          },
        );
      }
    }
  },
};

/** Eyes as rows of characters: K ink, W glint, A dark and a bright accent color. */
const EYES = {
  plain: ["WK", "KK", "KK"],
  small: ["K", "K"],
  large: ["WKK", "KKK", "KKK", "KKK"],
  bright: ["KKKK", "KaaK"],
  largeBright: [".KKK", "KaaK", "KaWK", ".KK."],
  smallBright: ["KK", "aK"],
  single: [".KKKK.", "KWWWWK", "WWaKWW", "WWKKWW", "KWWWWK", ".KKKK."],
  smallSingle: [".KKK.", "WWaKW", "WWKKW", ".WWW."],
  hollow: ["KKK", "KaK", "KKK"],
  shining: ["WW", "WW", "WW"],
  spark: ["W", "W"],
  shut: ["KK"],
  shutSingle: ["KKKKKK"],
} as const;

/**
 * The radius is in pixels, zoom included. The order of the checks matters: a single eye comes
 * before everything, and a defeated creature shuts its eyes even if they shine.
 */
function eyeRows({ design, pose }: Stage, r: number, isShining = false): readonly string[] {
  const isShut = pose.collapse > 0.3;
  if (design.feature === "single-eye")
    return isShut ? EYES.shutSingle : r > 4.4 ? EYES.single : EYES.smallSingle;
  if (isShut) return EYES.shut;
  if (isShining) return r < 3 ? EYES.spark : EYES.shining;
  if (r < 2.2) return EYES.small;
  if (design.surface === "bone") return EYES.hollow;
  if (["eyes", "cracks", "glow"].includes(design.feature))
    return r > 5 ? EYES.largeBright : r > 3 ? EYES.bright : EYES.smallBright;
  return r > 6.4 ? EYES.large : EYES.plain;
}

/** Returns the eyes, which are drawn by hand. An eye is hidden if it faces away from the player. */
export function eyeStamps(
  stage: Stage,
  { head, headRadius: r, eyes }: Anatomy,
  id: string,
  view: View,
): Stamp[] {
  if (!eyes) return [];
  const rows = eyeRows(stage, r * view.zoom, eyes.isShining);
  const sides = stage.design.feature === "single-eye" ? [0] : SIDES;
  // The depth puts the eye on a unit sphere: 0.72 apart and 0.1 up give about 0.69. The floor of
  // 0.2 avoids the root of a negative number when the eyes are set very wide.
  const depth = Math.sqrt(Math.max(0.2, 1 - eyes.apart ** 2 - eyes.up ** 2));
  return sides
    .map((side): Vector => [side * eyes.apart, eyes.up, depth])
    .filter((look) => dot(directionIn(head, look), TOWARD_PLAYER) > 0.22)
    .map((look) => {
      // Half the picture's size is taken off to center it, and up is subtracted because image rows
      // count downward. A 2 by 3 eye at right 5, up 4 and zoom 1 starts at originX + 4, originY -
      // 6.
      const [right, up] = project(placeIn(head, [look[0] * r, look[1] * r, look[2] * r]));
      return {
        x: view.originX + Math.round(right * view.zoom - rows[0]!.length / 2),
        y: view.originY - Math.round(up * view.zoom + rows.length / 2),
        rows,
        colors: { K: INK, W: RAMPS.cream[5], A: RAMPS[ACCENT][2], a: RAMPS[ACCENT][4] },
        onParts: [id],
      };
    });
}

export const growFeature: Feature = (stage, anatomy, id) =>
  GROWTHS[stage.design.feature]?.(stage, anatomy, id);
