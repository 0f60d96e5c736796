/*
 * Draws a four-legged machine from the pose that poseQuadruped returns. Legs and neck are built
 * between points in world coordinates, and the plates, fins and head parts hang on the body or
 * head frame. The lens comes from the same helper as those of the other machines, so it goes dark
 * in a collapse.
 */
import { box, rod } from "../../../figures/solid/solids";
import { add, childFrame, directionIn, placeIn, WORLD } from "../../../figures/solid/vectors";
import { drawLens } from "../machines";
import { ACCENT, type DrawBody, SIDES } from "../stage";
import { poseQuadruped } from "./gait";

/** A machine that hunts: a wedge of plates on jointed legs, with a lens for a face. */
export const paintFrame: DrawBody = (stage) => {
  const { limb, mass, put, root, pose } = stage;
  const { body, head, legs } = poseQuadruped(stage, {
    height: 12.4,
    length: 6,
    width: 4.6,
    neck: [2.4, 9.4],
  });
  for (const { id, side, isFront, hip, joint, paw } of legs) {
    // Moves the joint outwards and up, then back on front legs and forward on hind legs, so the
    // knees bend towards each other. The offset is turned with the root, and hip and paw stay
    // where the gait put them.
    const knee = add(joint, directionIn(root, [side * 1.4, 1.4, isFront ? -1.2 : 1.6]));
    put(`${id}-piston`, WORLD, "iron", [rod(hip, knee, 1.1), rod(knee, paw, 1.1, 0.9)], {
      group: id,
      weight: 1.2,
    });
    // This covers only the upper half, so the thin piston stays visible below the knee.
    limb(`${id}-thigh`, [rod(hip, knee, 2.3, 1.5)], { group: `${id}-thigh`, light: 0.1 });
    limb(`${id}-foot`, [box(add(paw, [0, 0.2, 0]), [1.5, 1, 1.9], 0.4)], { group: `${id}-foot`, light: 0.1 });
  }
  mass("body", body, [box([0, 1, 1.6], [3.6, 2.7, 5.6], 1.2), box([0, 2.6, -4.4], [2.7, 2, 3], 1)], {
    group: "body",
  });
  put("belly", body, "night", [box([0, -2.4, 0], [2.4, 1.2, 5.4], 0.6)], { group: "belly" });
  for (const side of SIDES) {
    // Only the z angle changes sign with the side. The x angle is a pitch and has to be equal on
    // both sides.
    const shoulder = childFrame(body, [side * 4.6, 2.4, 5], { z: side * -16, x: 10 });
    mass(`plate${side}`, shoulder, [box([0, 0, 0], [1, 2.8, 3.2], 0.7)], {
      group: `plate${side}`,
      light: 0.15,
    });
    const fin = childFrame(body, [side * 2.2, 5, -5], { z: side * -24, x: -34 });
    mass(`fin${side}`, fin, [box([0, 2.4, 0], [0.5, 3, 1.5], 0.4)], { group: `fin${side}`, light: 0.1 });
  }
  put("light", body, ACCENT, [box([0, 4.8, 0.4], [0.7, 0.5, 3.4], 0.2)], { group: "light", light: 0.3 });
  // The ends lie in two different frames, so both are converted to world coordinates first.
  put("neck", WORLD, "night", [rod(placeIn(body, [0, 1.4, 6]), placeIn(head, [0, 0, -2]), 2)], {
    group: "neck",
  });
  mass("head", head, [box([0, 0.6, 0.4], [3.2, 2.2, 3.6], 1), rod([0, 0, 3.6], [0, -1, 6.6], 2.2, 1.4)], {
    group: "head",
    blend: 1,
  });
  // The jaw turns about this origin, and its box lies 3.4 ahead of it, so the front swings most.
  // It has two positions, shut or turned by 16, with nothing between.
  const chin = childFrame(head, [0, -2.6, -1], { x: pose.reach > 2 ? 16 : 0 });
  put("jaw", chin, "iron", [box([0, -0.6, 3.4], [1.8, 0.6, 3.8], 0.4)], { group: "jaw" });
  drawLens(stage, "lens", head, [0, 0.9, 5.2], 2.5);
  return { head, headRadius: 3.6, back: [5, 0, -5].map((z) => placeIn(body, [0, 4, z])) };
};
