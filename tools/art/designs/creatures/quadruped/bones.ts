/*
 * Turns a set of proportions into a painter for a four-legged skeleton. The proportions are first
 * adapted to the view, then poseQuadruped supplies the body and head frames and the leg points.
 * Ribs, spine and hips are sized from the chest, length and bone values in body coordinates, and
 * the skull from its own radius in the head frame. The neck joins the two frames, so it is drawn
 * in world coordinates.
 */
import { ball, rod } from "../../../figures/solid/solids";
import { add, directionIn, placeIn, type Vector, WORLD } from "../../../figures/solid/vectors";
import { type DrawBody, SIDES } from "../stage";
import { type Build, foreshortened, poseQuadruped } from "./gait";

interface Skeleton extends Build {
  readonly chest: number;
  readonly skull: number;
  readonly muzzle: number;
  /**
   * Base radius of the bones. Legs, ribs, spine and neck use multiples of it.
   */
  readonly bone: number;
  /**
   * Points that continue the spine behind the hips, in body coordinates and ordered from the body
   * outwards.
   */
  readonly tail: readonly Vector[];
}

/** A spine with ribs round a dark hollow, thin legs and a bare skull. */
const skeleton =
  (kind: Skeleton): DrawBody =>
  (stage) => {
    // Everything below has to read `breed` and not `kind`, or the ribs and spine would no longer
    // match the legs, which are posed from the adapted values.
    const breed = foreshortened(kind, stage);
    const { limb, mass, put, root, pose } = stage;
    const { chest, length, skull: r, muzzle, bone } = breed;
    const { body, head, legs } = poseQuadruped(stage, breed);
    for (const { id, hip, joint, paw } of legs) {
      limb(id, [rod(hip, joint, bone * 1.1, bone * 0.8), rod(joint, paw, bone * 0.8, bone * 0.7)], {
        group: id,
        light: 0.1,
        weight: 1.2,
      });
      limb(
        `${id}-joint`,
        [
          ball(...joint, bone * 1.25),
          ball(...add(paw, directionIn(root, [0, -0.3, 0.8])), bone * 1.2, bone, bone * 1.6),
        ],
        {
          group: id,
          light: 0.2,
        },
      );
    }
    // Narrower than the front ribs, so that they stand out against the dark. With a chest of 4.6
    // it reaches 3.4 to the side and the front ribs 4.4.
    put("hollow", body, "night", [ball(0, -0.4, length * 0.4, chest * 0.74, chest * 0.82, length * 0.72)], {
      group: "hollow",
    });
    // Four pairs, each 3.1 farther back and a tenth of the chest smaller than the one before. A
    // length of 6.2 puts them at about 5.7, 2.6, -0.5 and -3.6. The two rods of a rib meet at its
    // widest point, and the lower one stops short of the middle, which leaves the belly open.
    const ribs = [0, 1, 2, 3].flatMap((index) => {
      const z = length * 0.92 - index * 3.1;
      const girth = chest * (1 - index * 0.1);
      return SIDES.flatMap((side) => [
        rod([0, girth * 0.86, z], [side * girth * 0.96, girth * 0.1, z - 0.4], bone * 0.72),
        rod(
          [side * girth * 0.96, girth * 0.1, z - 0.4],
          [side * girth * 0.44, -girth * 0.82, z + 0.4],
          bone * 0.72,
        ),
      ]);
    });
    put("ribs", body, "own-body", ribs, { group: "ribs", weight: 1.3, light: 0.15 });
    // The tail sways with the stride and sinks in a collapse: a point at height 5.4 ends at 2.16.
    const tail = breed.tail.map(
      ([x, y, z]) => [x + pose.stride * 1.4, y * (1 - pose.collapse * 0.6), z] as const,
    );
    // The order from neck to tail matters, because neighbors are joined by rods and the first
    // three points are returned as the back.
    const spine: readonly Vector[] = [
      [0, chest * 0.9, length],
      [0, chest * 0.76, 0],
      [0, chest * 0.5, -length],
      ...tail,
    ];
    // Each segment is thinner than the last by 0.12 of the bone. The factor for the far end would
    // fall below zero at the eleventh segment, so a tail can have eight points at most.
    put(
      "spine",
      body,
      "own-body",
      spine
        .slice(1)
        .map((to, index) =>
          rod(spine[index]!, to, bone * (1.25 - index * 0.12), bone * (1.15 - index * 0.12)),
        ),
      { group: "spine", light: 0.2 },
    );
    put("hips", body, "own-body", [ball(0, chest * 0.2, -length, chest * 0.62, chest * 0.56, bone * 1.6)], {
      group: "spine",
    });
    put(
      "neck",
      WORLD,
      "own-body",
      [rod(placeIn(body, [0, chest * 0.8, length]), placeIn(head, [0, -r * 0.2, -r * 0.6]), bone * 1.3)],
      {
        group: "neck",
      },
    );
    // A reach above 2 opens the mouth at once. Only the front end of the jaw drops, from 0.8 to
    // 1.2 of the skull's radius, while the rear end stays in place.
    const jaw = pose.reach > 2 ? 1.5 : 1;
    mass(
      "head",
      head,
      [
        ball(0, r * 0.1, 0, r, r * 0.86, r * 0.95),
        rod([0, -r * 0.2, r * 0.5], [0, -r * 0.3, r * 0.6 + muzzle], r * 0.52, r * 0.36),
      ],
      {
        blend: 1.2,
        group: "head",
      },
    );
    mass(
      "jaw",
      head,
      [rod([0, -r * 0.7, 0], [0, -r * 0.8 * jaw, r * 0.5 + muzzle * 0.9], r * 0.34, r * 0.26)],
      { group: "jaw" },
    );
    put("nose", head, "ink", [ball(0, -r * 0.12, r * 0.9 + muzzle, r * 0.2)], { group: "head" });
    return {
      head,
      headRadius: r,
      eyes: { apart: 0.56, up: 0.16 },
      back: spine.slice(0, 3).map((place) => placeIn(body, place)),
    };
  };

export const BONE_PAINTERS = {
  skeleton: skeleton({
    height: 10.6,
    length: 6.2,
    width: 3,
    neck: [4.4, 9.2],
    chest: 4.6,
    skull: 4.2,
    muzzle: 4.2,
    bone: 1.1,
    tail: [
      [0, 2.4, -10],
      [0, 5.4, -13.4],
    ],
  }),
  /** A tall skeleton with the long neck and skull of a stag. */
  stalker: skeleton({
    height: 14,
    length: 5.4,
    width: 3.4,
    neck: [6.4, 8.6],
    chest: 5,
    skull: 3.8,
    muzzle: 5.4,
    bone: 1.2,
    tail: [[0, 1.4, -7.6]],
  }),
} satisfies Record<string, DrawBody>;
