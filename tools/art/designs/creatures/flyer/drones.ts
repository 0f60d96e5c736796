/*
 * Draws three flying machines as groups of solids. Each painter first asks flightOf for a body
 * frame, giving it a height in the air and a height on the ground. The parts are then placed in
 * that frame or in a child of it, so they rise, tilt and drop as one. What comes back is a head
 * frame with its radius and three points along the top, listed from front to back.
 */
import { ball, rod, tube } from "../../../figures/solid/solids";
import { childFrame, placeIn, type Vector } from "../../../figures/solid/vectors";
import { drawLens, drawRotor } from "../machines";
import { ACCENT, type DrawBody, headFrame, SIDES } from "../stage";
import { flightOf } from "./flight";

/** One large lens in a round hull, between two rotors. */
const paintRotors: DrawBody = (stage) => {
  const { mass, put, root } = stage;
  // The body is 19 above the root in the air and 5 when `down` is 1. Halfway, at 0.5, the base
  // height is 12, before bobbing and diving are added.
  const { body, down } = flightOf(stage, 19, 5);
  // In the side view, both rotors are raised. Otherwise the near rotor would hide the hull.
  const raised = 4.4 + root.z[0] ** 4 * 5;
  for (const side of SIDES) {
    // The arm ends at this point and the rotor sits 1 above it, so both follow when the hub is
    // raised.
    const hub: Vector = [side * 13, raised, -1];
    put(`arm${side}`, body, "iron", [rod([side * 4, 1, -1], hub, 1.5, 1.1)], { group: "arms", weight: 1.2 });
    drawRotor(stage, `rotor${side}`, body, [hub[0], hub[1] + 1, hub[2]], 6);
  }
  mass("head", body, [ball(0, 0, 0, 6.8, 6.2, 6.6)], { group: "head", isCalm: true });
  // The band's radii are 0.1 larger than the hull's 6.8 and 6.6. With smaller ones the hull would
  // cover it.
  put("trim", body, ACCENT, [tube([-0.6, 0.6], [6.9, 6.7], [6.9, 6.7], { rounding: 0.2 })], {
    group: "head",
  });
  put("aerial", body, "iron", [rod([0, 5, -3], [0, 11, -5], 0.8, 0.5)], { group: "aerial", weight: 1.3 });
  // The last argument of headFrame shrinks with the fall: 16 in the air, 8 at half collapse, 0 on
  // the ground.
  drawLens(stage, "lens", headFrame(stage, childFrame(body, [0, 0.6, 4.4]), 16 * (1 - down)), [0, 0, 0], 4.4);
  return { head: body, headRadius: 6, back: [3, 0, -3].map((z) => placeIn(body, [0, 6, z])) };
};

/** A round camera that hangs below one large rotor. */
const paintCamera: DrawBody = (stage) => {
  const { mass, put } = stage;
  const { body } = flightOf(stage, 17, 5);
  drawRotor(stage, "rotor", body, [0, 9.6, 0], 12);
  // The mast stops at 9.4, inside the rotor's hub, which spans 8.2 to 10.4. Move both together, or
  // a gap appears.
  put("mast", body, "iron", [rod([0, 4, 0], [0, 9.4, 0], 1.2)], { group: "mast" });
  mass("head", body, [ball(0, 0, 0, 5.8, 5.6, 5.6)], { group: "head", isCalm: true });
  put("seam", body, "night", [tube([1.5, 2.4], [5.9, 5.7], [5.7, 5.5], { rounding: 0.2 })], {
    group: "head",
  });
  for (const side of SIDES) {
    put(
      `skid${side}`,
      body,
      "iron",
      [
        rod([side * 3.4, -4, 0], [side * 5.2, -7.6, 0], 0.8),
        rod([side * 5.2, -7.6, -3.4], [side * 5.2, -7.6, 3.4], 0.8),
      ],
      {
        group: `skid${side}`,
        weight: 1.3,
      },
    );
  }
  drawLens(stage, "lens", body, [0, -0.6, 4.6], 3.4);
  return { head: body, headRadius: 5, back: [3, 0, -3].map((z) => placeIn(body, [0, 5, z])) };
};

/** A dart with swept fins and a burning engine. */
const paintJet: DrawBody = (stage) => {
  const { mass, put, pose } = stage;
  const { body, down } = flightOf(stage, 19, 3);
  mass("head", body, [rod([0, 0, -5], [0, -0.4, 7], 3.4, 1.4), ball(0, 1, -2, 3.4, 2.8, 4.6)], {
    group: "head",
    light: 0.3,
    blend: 1.4,
  });
  for (const side of SIDES) {
    // The angle changes sign with the side, which keeps the two wings mirrored.
    const sweep = childFrame(body, [side * 2.6, -0.4, -1], { z: side * 12 });
    mass(
      `wing${side}`,
      sweep,
      [
        rod([0, 0, 2], [side * 12, 0, -8], 1.7, 0.7),
        rod([0, 0, -2.6], [side * 12, 0, -8], 2, 0.7),
        rod([side * 2, 0, 0], [side * 9, 0, -6.6], 1.6),
      ],
      {
        group: `wing${side}`,
        light: 0.3,
        // The coordinates are those of the wing's own frame, and x is negative on one side, hence
        // the absolute value. The wing ends at 12, so only the tip gets the accent.
        paint: (x) => (Math.abs(x) > 10.4 ? ACCENT : undefined),
      },
    );
    mass(`fin${side}`, body, [rod([side * 2, 1.6, -4.4], [side * 4.4, 7.6, -8.4], 1.4, 0.6)], {
      group: `fin${side}`,
      light: 0.1,
    });
  }
  put("canopy", body, ACCENT, [ball(0, 1.2, 3.2, 1.5, 1.2, 2.6)], { group: "canopy", light: 0.2 });
  put("engine", body, "night", [tube([-1.5, 1.5], [2.6, 1.4], [2.6, 1.4], { z: -7, topZ: -7 })], {
    group: "engine",
  });
  if (down < 0.6) {
    // A spread of -0.5 and a reach of 5 give 4 + 1.5 + 2 = 7.5. A negative reach doesn't shorten
    // the flame.
    const length = 4 + Math.abs(pose.spread) * 3 + Math.max(0, pose.reach) * 0.4;
    put("flame", body, "flame", [rod([0, 0, -8], [0, -0.2, -8 - length], 1.9, 0.4)], {
      group: "flame",
      flatTone: 3,
      hasNoOutline: true,
    });
  }
  return {
    head: childFrame(body, [0, 0, 4]),
    headRadius: 3.4,
    back: [3, 0, -4].map((z) => placeIn(body, [0, 3.6, z])),
  };
};

/**
 * `satisfies` checks the painters but keeps the literal keys. A plain Record type would lose them,
 * and the table in `painters.ts` could no longer be checked for absent breeds.
 */
export const DRONES = { rotors: paintRotors, camera: paintCamera, jet: paintJet } satisfies Record<
  string,
  DrawBody
>;
