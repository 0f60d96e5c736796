/*
 * Paints the winged animals around a body frame, a wing beat and a collapse value that one flight
 * function supplies. Wings are built in the body's own space and mirrored by side, with the beat
 * moving their outer points most. Limbs and the neck are given in world space, so their points go
 * through the body or head frame first. Each painter returns the head, the eyes and a line of back
 * points, from which spines can grow.
 */
import { ball, rod } from "../../../figures/solid/solids";
import { childFrame, placeIn, type Vector, WORLD } from "../../../figures/solid/vectors";
import { ACCENT, type DrawBody, headFrame, SIDES } from "../stage";
import { flightOf, membrane } from "./flight";

/** A bat with large ears and scalloped wings. */
const paintBat: DrawBody = (stage) => {
  const { mass, put, limb } = stage;
  const { body, beat, down } = flightOf(stage, 22, 3.4);
  for (const side of SIDES) {
    const lift = beat * 6;
    const shoulder: Vector = [side * 2, 1.6, -0.6];
    const wrist: Vector = [side * 8.4, 4.6 + lift * 0.8, -3];
    // The outline runs from the wing tip inward, and its points take turns reaching out and
    // drawing in, which makes the scallops. The lift fades from the full value at the tip to none
    // near the body. The order is fixed: fingers use the points 0, 2 and 4, and the inner skin
    // uses 3 and 5.
    const edge: readonly Vector[] = [
      [side * 17, 0.4 + lift, -8],
      [side * 13.4, 0.4 + lift * 0.6, -8.4],
      [side * 12, -5 + lift * 0.4, -9.6],
      [side * 8.6, -2 + lift * 0.2, -7],
      [side * 6.4, -6, -7],
      [side * 3, -3, -2],
    ];
    // Two skins make the wing, one fanned out from the wrist and one from the shoulder. They share
    // the wrist and two edge points, so they meet when the wing moves.
    put(
      `wing${side}`,
      body,
      "own-body",
      [...membrane(wrist, edge), ...membrane(shoulder, [wrist, edge[3]!, edge[5]!])],
      {
        group: `wing${side}`,
        light: -0.25,
      },
    );
    const fingers = [edge[0]!, edge[2]!, edge[4]!].map((tip) =>
      rod(placeIn(body, wrist), placeIn(body, tip), 0.7, 0.5),
    );
    // The arm shares the wing's group, but its light is higher, so the bones stand out from the
    // skin.
    limb(`arm${side}`, [rod(placeIn(body, shoulder), placeIn(body, wrist), 1.1, 0.8), ...fingers], {
      group: `wing${side}`,
      light: 0.35,
      weight: 1.2,
    });
  }
  mass("body", body, [ball(0, -1, 0, 3.6, 4.4, 3.4)], {
    group: "body",
    isCalm: true,
    // Pale fur covers the front of the chest, below y = 1.
    isPale: (_x, y, z) => z > 1 && y < 1,
  });
  limb(
    "feet",
    SIDES.map((side) =>
      rod(placeIn(body, [side * 1.4, -4.6, 0]), placeIn(body, [side * 1.8, -7, 0.6]), 0.9, 0.6),
    ),
    { group: "feet" },
  );
  const head = headFrame(stage, childFrame(body, [0, 4.4, 1.6]), 10 * (1 - down));
  mass("head", head, [ball(0, 0, 0, 4.3, 3.9, 4), ball(0, -1.2, 3, 2, 1.5, 1.6)], {
    group: "head",
    isCalm: true,
    blend: 1,
  });
  for (const side of SIDES) {
    mass(`ear${side}`, head, [rod([side * 2.6, 2, -0.4], [side * 4.8, 8, -1.2], 2.2, 0.4)], {
      group: `ear${side}`,
      isPale: (_x, y, z) => z > 0 && y > 2.8 && y < 6.4,
    });
  }
  // The bat's body is upright, so its back points go down along y instead of backward along z.
  return {
    head,
    headRadius: 4.2,
    eyes: { apart: 0.5, up: 0.2 },
    back: [2, -1, -4].map((y) => placeIn(body, [0, y, -3])),
  };
};

/** A vulture with long feathered wings, a bald head and a hooked beak. */
const paintVulture: DrawBody = (stage) => {
  const { mass, put, limb, pose } = stage;
  const { body, beat, down } = flightOf(stage, 21, 3.4);
  for (const side of SIDES) {
    const lift = beat * 5.4;
    const wrist: Vector = [side * 9, 4 + lift * 0.7, 0.4];
    // The feathers fan out from the wrist, each one shorter, lower and further back. At rest the
    // first ends at 17.4, 3.6, -1 and the last at 12.2, -3.2, -7.8.
    const feathers = [0, 1, 2, 3, 4].map(
      (index): Vector => [side * (17.4 - index * 1.3), 3.6 + lift - index * 1.7, -1 - index * 1.7],
    );
    // The limit of 15 gives bone-colored tips to the longest feathers, which reach 17.4 and 16.1.
    put(
      `wing${side}`,
      body,
      "own-body",
      [
        rod([side * 2, 1.6, 0], wrist, 2, 1.6),
        ...feathers.map((tip) => rod(wrist, tip, 1.5, 0.6)),
        ...membrane(
          [side * 2.4, 1.4, -0.6],
          [wrist, [side * 8, -1 + lift * 0.3, -5.4], [side * 2.4, -1.4, -5]],
        ),
      ],
      { group: `wing${side}`, light: 0.3, paint: (x) => (Math.abs(x) > 15 ? "bone" : undefined) },
    );
  }
  const tail = [-1, 0, 1].map((x) => rod([x, -2, -3], [x * 2.8, -5, -9], 1.5, 1.1));
  mass("tail", body, tail, { group: "tail", light: -0.1 });
  mass("body", body, [ball(0, -0.6, -0.4, 3.8, 4, 5)], { group: "body", isCalm: true, light: 0.3 });
  limb(
    "feet",
    SIDES.map((side) =>
      rod(placeIn(body, [side * 1.6, -3.6, 0]), placeIn(body, [side * 1.8, -7.2, 1.6]), 0.8, 1.1),
    ),
    { group: "feet" },
  );
  mass("ruff", body, [ball(0, 2, 4, 3.4, 2, 2.4)], { group: "ruff", light: 0.6 });
  const head = headFrame(stage, childFrame(body, [0, 4.8 - down * 2, 6]), 8 * (1 - down));
  // The neck joins two frames that can turn differently, so it is drawn in world space, and only
  // after the head is placed.
  put("neck", WORLD, ACCENT, [rod(placeIn(body, [0, 1.8, 4.4]), head.origin, 1.5, 1.7)], { group: "neck" });
  put("head", head, ACCENT, [ball(0, 0, 0, 2.9, 2.7, 3)], { group: "head", isCalm: true });
  const gape = pose.reach > 2 ? 1.4 : 0;
  put(
    "beak",
    head,
    "straw",
    [rod([0, 0, 2.2], [0, -0.6 + gape * 0.4, 5.4], 1.5, 1), rod([0, -0.6, 5.2], [0, -2.6, 5.6], 1, 0.4)],
    {
      group: "beak",
      blend: 0.6,
    },
  );
  return {
    head,
    headRadius: 2.9,
    eyes: { apart: 0.62, up: 0.3 },
    back: [2, -1, -5].map((z) => placeIn(body, [0, 3, z])),
  };
};

/** A moth with four round wings with eyespots, and a thick soft body. */
const paintMoth: DrawBody = (stage) => {
  const { mass, put, root } = stage;
  const { body, beat, down } = flightOf(stage, 20, 2.6);
  // In the side view, the wings are folded further back. Otherwise only their edge would be visible.
  const fold = 12 + Math.abs(root.z[0]) * 40 * (1 - down) + beat * 34 - down * 20;
  for (const side of SIDES) {
    for (const [part, [x, y, rx, ry]] of Object.entries({
      upper: [8.6, 5, 8.2, 6.4],
      lower: [6, -4.6, 5.4, 5],
    } as const)) {
      // Multiplying the fold by side mirrors the wings. The collapse also tips them by 70 degrees
      // around x.
      const hinge = childFrame(body, [side * 1.4, 0, -0.8], { y: side * fold, x: down * -70 });
      put(`${part}${side}`, hinge, "own-body", [ball(side * x, y, 0, rx, ry, 1)], {
        group: `${part}${side}`,
        light: part === "upper" ? 0 : -0.25,
        // The spot's center is a little outside and above the wing's own. The smaller circle is
        // checked first; otherwise the accent color would cover the ink pupil.
        paint: (px, py) => {
          const spot = Math.hypot(px - side * (x + 1), py - y - 0.4);
          if (spot < 1.2) return "ink";
          return spot < 2.7 ? ACCENT : undefined;
        },
      });
    }
  }
  mass("body", body, [ball(0, 1.6, 0.4, 3, 3.2, 2.9), ball(0, -3.6, 0, 2.3, 4.6, 2.2)], {
    group: "body",
    blend: 1.4,
    light: 0.1,
  });
  const head = headFrame(stage, childFrame(body, [0, 5.4, 1.4]), 8 * (1 - down));
  mass("head", head, [ball(0, 0, 0, 2.9, 2.6, 2.7)], { group: "head", light: 0.2 });
  // The back points follow the upright body downward, just behind it.
  return {
    head,
    headRadius: 2.8,
    eyes: { apart: 0.62, up: 0.1 },
    back: [3, 0, -4].map((y) => placeIn(body, [0, y, -2.4])),
  };
};

export const FLYING_ANIMALS = { bat: paintBat, vulture: paintVulture, moth: paintMoth } satisfies Record<
  string,
  DrawBody
>;
