/*
 * Describes two four-legged creatures as fixed measurements plus a dress function that hands their
 * solids to `put`, one named part at a time. Parts placed in `body` or `head` use coordinates
 * local to that frame, while legs and the fox's tail are given in WORLD, so their points must be
 * converted first. When the pose has its eyes "gone", dress switches to limp tails, splayed legs
 * or drooping ears. Mirrored features come from the two signs in `sides`.
 */
import type { Beast } from "./quadruped";
import { ball, rod } from "./solid/solids";
import { add, directionIn, mix, placeIn, scale, subtract, type Vector, WORLD } from "./solid/vectors";

const sides = [1, -1] as const;

/** Points along the tail: sideways sway, height and distance behind the body. */
const RAISED_TAIL = [
  [0, 2, -9],
  [0.6, 6.5, -14.5],
  [1.4, 13, -15],
  [2, 18.5, -12.4],
] as const;
/**
 * Needs the same four points as the raised tail, because dress swaps one list for the other and
 * reads all four by index.
 */
const LIMP_TAIL = [
  [0, 2, -9],
  [0.4, 1.5, -14.5],
  [0.8, -1, -19],
  [1, -3, -23],
] as const;

/** A coal-black fox with a burning tail and glowing eyes. */
const emberFox: Beast = {
  height: 9,
  headPlace: [0, 6.8, 8.6],
  lyingHeight: 4.6,
  mouth: [0, -2.4, 8.4],
  stance: [
    [3, 6],
    [-3, 6],
    [3, -6],
    [-3, -6],
  ],
  eyes: sides.map((side) => ({ place: [side * 3.9, 0.8, 5], looks: [side * 0.75, 0.1, 0.66] })),
  eyeRamp: "flame",
  eyesOn: ["head", "snout"],
  // Hips and paws arrive in world coordinates, unlike the points written out below for the body
  // and the head.
  dress({ pose, body, head, root, legs }, put) {
    const isGone = pose.eyes === "gone";
    for (const { id, hip, paw } of legs) {
      put(id, WORLD, "obsidian", [rod(hip, paw, 3, 1.9)], { group: id });
      // The offset is turned by the root's frame, so the toes point ahead of the animal whichever
      // way it faces.
      const toes = add(paw, directionIn(root, [0, -0.1, 0.7]));
      put(
        `${id}-paw`,
        WORLD,
        "raven",
        [ball(...toes, 2.2, 1.8, 2.5), rod(paw, add(paw, [0, 2.4, 0]), 1.9, 2)],
        { group: id, blend: 1 },
      );
    }
    put("body", body, "obsidian", [ball(0, 0.4, -4.6, 5.2, 5, 6.6), ball(0, 0.8, 4, 5, 5.4, 5.6)], {
      blend: 4,
      group: "body",
      isCalm: true,
    });
    // The lying fox loses the tuft that hangs down the chest and keeps one smaller ball.
    put(
      "ruff",
      body,
      "silver",
      isGone
        ? [ball(0, 1.4, 4, 4.8, 4, 3)]
        : [ball(0, 1.4, 7, 4.8, 5, 3.6), rod([0, -0.5, 8], [0, -4.6, 7.6], 2.8, 0.6)],
      {
        blend: 1.5,
        group: "ruff",
      },
    );
    // Wag scales only the sideways sway, so the base at 0 stays attached while the tip of the
    // raised tail moves from 2 to -2 as wag goes from 1 to -1. The cast restores the length that
    // map loses, and it holds only while both lists have four points.
    const tail = (isGone ? LIMP_TAIL : RAISED_TAIL).map(([sway, y, z]) =>
      placeIn(body, [sway * pose.wag, y, z]),
    ) as unknown as [Vector, Vector, Vector, Vector];
    put("tail", WORLD, "obsidian", [rod(tail[0], tail[1], 2, 4.2), rod(tail[1], tail[2], 4.2, 3.6)], {
      blend: 2,
      group: "tail",
      // Both heights are in world units here. Ember starts 3 above the second tail point, and
      // undefined leaves the obsidian of the part.
      paint: (_x, y) => (!isGone && y > tail[1][1] + 3 ? "ember" : undefined),
    });
    // The tip of a second, lower tongue of fire. With a wag of 1 it lies at -1.8 while the main
    // tip lies at 2, so the flame looks forked.
    const flicker = placeIn(body, [pose.wag - 2.8, 16.5, -16]);
    const tongues = isGone
      ? [rod(tail[2], tail[3], 3.5, 1)]
      : [rod(tail[2], tail[3], 3.5, 0.5), rod(tail[2], flicker, 2.8, 0.5)];
    put("flame", WORLD, isGone ? "rust" : "gold", tongues, {
      blend: 1,
      group: "tail",
      light: isGone ? 0 : 0.3,
    });
    const cheeks = sides.map((side) => rod([side * 5, -1.4, 1], [side * 9, -2.6, 0], 2.4, 0.5));
    put("head", head, "obsidian", [ball(0, 1, 0, 7.2, 6.2, 6), ball(0, -1, 2, 6.6, 4.2, 5), ...cheeks], {
      blend: 1.5,
      group: "head",
      isCalm: true,
      // Lids are short bars at the front of the head, from 2 to 5.2 on each side and about 1.1
      // high. The cheek line climbs outward: silver begins below -2.7 in the middle, below -1.2 at
      // 3 to the side, and below 1.3 at 6.
      paint: (x, y, z) => {
        const isLid = isGone && z > 2 && Math.abs(Math.abs(x) - 3.6) < 1.6 && Math.abs(y - 2.7) < 0.55;
        const isCheek = y < -1.2 - (3 - Math.abs(x)) * 0.5 + (Math.abs(x) > 5 ? 1 : 0);
        return isLid || isCheek ? "silver" : undefined;
      },
    });
    put("snout", head, "silver", [rod([0, -1.4, 4], [0, -2, 8.4], 2.9, 1.7)], { group: "head" });
    put("nose", head, "ink", [ball(0, -1, 9.8, 1.3, 1, 1)], { group: "head" });
    for (const side of sides) {
      const tip: Vector = isGone ? [side * 7.6, 10, -3] : [side * 6.8, 12, -1.4];
      put(`ear${side}`, head, "obsidian", [rod([side * 4, 4.6, -0.6], tip, 3, 0.5)], {
        group: `ear${side}`,
        // The dark tip is tested first, so the silver inside of the ear ends at a height of 9.4.
        paint: (_x, y, z) => (y > 9.4 ? "raven" : z > 0.5 && y > 5.5 ? "silver" : undefined),
      });
    }
  },
};

/** A creature low on the ground, with a skull for a head, ribs along the back, and roots for legs. */
const graveCrawler: Beast = {
  height: 6,
  headPlace: [0, 5.4, 9],
  lyingHeight: 2.4,
  mouth: [0, -3, 8],
  stance: [
    [9, 6.4],
    [-9, 6.4],
    [8.6, -7],
    [-8.6, -7],
  ],
  eyes: sides.map((side) => ({ place: [side * 3.2, 1, 5], looks: [side * 0.6, 0.2, 0.76] })),
  eyeRamp: "wisp",
  eyesOn: ["skull", "socket"],
  dress({ pose, body, head, root, legs }, put) {
    const isGone = pose.eyes === "gone";
    for (const { id, hip, paw } of legs) {
      // A living crawler bends each knee 6 above a point 70% of the way to the paw. A dead one
      // bends it halfway and pushes it away from the body instead, so the legs sprawl.
      const knee = add(
        mix(hip, paw, isGone ? 0.5 : 0.7),
        isGone ? scale(subtract(hip, body.origin), 0.6) : [0, 6, 0],
      );
      put(id, WORLD, "bone", [rod(hip, knee, 2.6, 2.2), rod(knee, paw, 2.2, 1.6)], { group: id, blend: 1 });
      const claws = [-1.4, 0, 1.4].map((side) =>
        rod(paw, add(paw, directionIn(root, [side * 1.2, -1, 3])), 1.3, 0.3),
      );
      put(`${id}-claws`, WORLD, "bone", claws, { group: id });
    }
    put("body", body, "obsidian", [ball(0, 1, -4, 6.4, 4.6, 8), ball(0, 1.6, 4, 6, 4.6, 6)], {
      blend: 4,
      group: "body",
      isCalm: true,
      // The sine repeats about every 7 units of length and passes 0.62 for about 2 of them, which
      // gives narrow ribs. The height limit keeps them on the back.
      paint: (_x, y, z) => (y > 2.4 && Math.sin(z * 0.9) > 0.62 ? "bone" : undefined),
    });
    // The spikes shrink toward the rear: the first tip is at 9.6 and the fourth at 6.6.
    for (const [index, z] of [6, 2, -2, -6].entries()) {
      put(`spine${index}`, body, "bone", [rod([0, 4.4, z], [0, 9.6 - index, z - 2.6], 2, 0.3)], {
        group: `spine${index}`,
      });
    }
    // This tail is placed in the body's frame, so it needs no conversion. The end of the first rod
    // must equal the start of the second, or the tail breaks when it wags.
    const sway = pose.wag;
    put(
      "tail",
      body,
      "bone",
      [
        rod([0, 2, -10], [sway * 0.6, 3, -16], 2.4, 1.6),
        rod([sway * 0.6, 3, -16], [sway * 1.6, 7, -20], 1.6, 0.3),
      ],
      { blend: 0.6, group: "tail" },
    );
    put("skull", head, "bone", [ball(0, 1.4, 0, 7.2, 6.2, 6.2), rod([0, -1.6, 3], [0, -2.8, 7.4], 4, 3)], {
      blend: 2,
      group: "head",
      // Eye sockets are circles of radius 2.6 around 3.4 on both sides. Below them, dark gaps 0.8
      // wide start at each odd x and separate the teeth. Adding 9 keeps the remainder positive for
      // x above -9, so the pattern doesn't mirror at the center.
      paint: (x, y, z) =>
        z > 2.4 && Math.hypot(Math.abs(x) - 3.4, y - 1.2) < 2.6
          ? "ink"
          : y < -3.6 && z > 4 && Math.abs((x + 9) % 2) < 0.8
            ? "ink"
            : undefined,
    });
    for (const side of sides) {
      put(
        `horn${side}`,
        head,
        "obsidian",
        [
          rod([side * 4.6, 4.8, -1], [side * 10.4, 9, -2], 2.6, 1.8),
          rod([side * 10.4, 9, -2], [side * 11, 14.6, -1], 1.8, 0.4),
        ],
        {
          group: `horn${side}`,
        },
      );
    }
  },
};

/**
 * The check against Beast keeps the literal keys, so a lookup with an unknown name fails to
 * compile.
 */
export const BEASTS = { runner: emberFox, crawler: graveCrawler } as const satisfies Record<string, Beast>;
