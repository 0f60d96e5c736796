/*
 * Builds weapons, a shield and a lantern from the hands and the pose of a figure. Most weapons get
 * their line from `gripOf`, place rods and balls at distances along it, and put them in `WORLD`,
 * since those points are already world coordinates. The bow spans both hands and computes its own
 * geometry. The shield, lantern and hayfork hang on a frame moved to one hand and ignore the
 * direction of the blade.
 */
import type { RampName } from "../../drawing/palette";
import type { Figure, Garment } from "../figure";
import { alongGround, TOWARD_PLAYER } from "../solid/camera";
import type { Solid } from "../solid/solids";
import { ball, box, rod } from "../solid/solids";
import {
  add,
  childFrame,
  cross,
  directionIn,
  dot,
  lengthOf,
  mix,
  normalize,
  placeIn,
  scale,
  subtract,
  type Vector,
  WORLD,
} from "../solid/vectors";

/** Thin parts need a higher weight when the renderer chooses a part for each pixel. Otherwise they have gaps. */
const THIN = 1.3;

/** Returns points along the weapon from the right hand, and the direction across its flat side. */
export function gripOf({ hands, root, pose }: Figure, blade: Vector = pose.blade) {
  // The blade is given relative to the figure's ground frame, so the same pose works for any
  // facing. Callers may pass another direction in place of the pose's, as the staff does.
  const aim = normalize(directionIn(alongGround(root), blade));
  // A blade that points toward or away from the player would only be a dot, so it is turned halfway into the screen.
  const direction = normalize(subtract(aim, scale(TOWARD_PLAYER, dot(aim, TOWARD_PLAYER) * 0.55)));
  // Both results rest on a direction of length 1, so distances are true units. A blade 45 degrees
  // out of the screen has 0.707 of depth cut to 0.318, which leaves it about 24 degrees out.
  return {
    along: (distance: number): Vector => add(hands.right, scale(direction, distance)),
    across: normalize(cross(direction, [0, 0.42, 0.906])),
  };
}

/**
 * Lengths count from the hand to the tip, not from the guard. `width` is a radius, and it also
 * sets the size of the guard and the point.
 */
interface SwordOptions {
  readonly blade?: RampName;
  readonly hilt?: RampName;
  readonly length?: number;
  readonly width?: number;
}

export const sword =
  ({ blade = "steel", hilt = "gold", length = 17, width = 1.35 }: SwordOptions = {}): Garment =>
  (figure) => {
    const { along, across } = gripOf(figure);
    const guard = width + 1.45;
    // The default gives 2.97, so the taper starts at 14.03 of 17. A sword must be longer than 3 +
    // `point`, or its first rod would run backward.
    const point = width * 2.2;
    const edge = [
      rod(along(3), along(length - point), width, width * 0.95),
      rod(along(length - point), along(length), width * 0.95, 0.2),
    ];
    figure.put("weapon", WORLD, blade, edge, { group: "blade", weight: THIN, light: 0.25 });
    // The crossguard lies at 2.6 with radius 1 and covers the gap between the handle's end at 2
    // and the blade's start at 3.
    const grip = [
      rod(add(along(2.6), scale(across, guard)), add(along(2.6), scale(across, -guard)), 1),
      rod(along(-2.2), along(2), 0.9),
    ];
    figure.put("hilt", WORLD, hilt, grip, { group: "hilt", weight: THIN });
  };

/**
 * `length` isn't the full reach: the point ends 4 beyond it, at 26 by default. `back` is the part
 * of the shaft behind the hand.
 */
export const spear =
  ({ length = 22, back = 15 } = {}): Garment =>
  (figure) => {
    const { along } = gripOf(figure);
    figure.put("weapon", WORLD, "leather", [rod(along(-back), along(length - 5), 0.95)], {
      group: "shaft",
      weight: THIN,
    });
    const point = [
      rod(along(length - 5), along(length - 2), 0.9, 2),
      rod(along(length - 2), along(length + 4), 2, 0.3),
    ];
    figure.put("point", WORLD, "steel", point, { group: "blade", weight: THIN, light: 0.25 });
    // The ball covers the joint where the shaft meets the point.
    figure.put("ribbon", WORLD, "scarlet", [ball(...along(length - 5.6), 1.7)], {
      group: "blade",
      weight: THIN,
    });
  };

export const hammer: Garment = (figure) => {
  const { along, across } = gripOf(figure);
  figure.put("weapon", WORLD, "leather", [rod(along(-4), along(10.6), 1.05)], {
    group: "shaft",
    weight: THIN,
  });
  // The head reaches back to 8.1 (11.4 - 3.3), so the shaft's end at 10.6 is buried in it.
  const head = [rod(add(along(11.4), scale(across, 4.4)), add(along(11.4), scale(across, -4.4)), 3.3)];
  figure.put("hammer", WORLD, "steel", head, { group: "blade", weight: 1.1, light: 0.1 });
  // The band shows because its radius is 0.4 larger than that of the head.
  figure.put(
    "hammer-band",
    WORLD,
    "gold",
    [rod(add(along(11.4), scale(across, 0.9)), add(along(11.4), scale(across, -0.9)), 3.7)],
    { group: "blade" },
  );
};

export const staff =
  ({
    wood = "leather",
    gem = "glow",
    isSkull = false,
    length = 1,
  }: {
    wood?: RampName;
    gem?: RampName;
    isSkull?: boolean;
    /** Length relative to the default. */
    length?: number;
  } = {}): Garment =>
  (figure) => {
    // A lowered blade would drag the staff along the ground, so the staff stays nearly upright
    // unless the pose lifts the blade or swings an arc.
    const isRaised = figure.pose.blade[1] > 0.4 || figure.pose.arc !== undefined;
    const { along } = gripOf(figure, isRaised ? figure.pose.blade : [-0.12, 1, 0.12]);
    figure.put("weapon", WORLD, wood, [rod(along(-12.5 * length), along(13.6 * length), 1.05)], {
      group: "staff",
      weight: THIN,
    });
    // The setting and the gem are shaped in world axes, so they stay level when the staff leans.
    // Their sizes and the gem's offset of 3 don't scale with `length`.
    figure.put("setting", WORLD, isSkull ? "bone" : "gold", [ball(...along(13.6 * length), 2.2, 1.3, 2.2)], {
      group: "staff",
    });
    figure.put("gem", WORLD, gem, [ball(...along(13.6 * length + 3), 2.7, 3.1, 2.7)], {
      group: "gem",
      light: 0.2,
    });
  };

/** A bow in the left hand, with the string pulled by the right. */
export const bow =
  ({ wood = "blond", tip = "scarlet" }: { wood?: RampName; tip?: RampName } = {}): Garment =>
  ({ put, hands, root, pose }) => {
    // The bow is vertical when seen from the side. Aimed toward or away from the player, it is tilted, or it would be
    // a line in front of the face.
    const cant = 62 * Math.abs(root.z[2]);
    const aim = alongGround(root);
    const grip = childFrame({ ...aim, origin: hands.left }, [0, 0, 0], { z: cant });
    // Drawing bends the bow: from draw 0 to 1 the tips move back from 3.4 to 5.6 and in from 12.5
    // to 11.5.
    const bend = 3.4 + pose.draw * 2.2;
    const ends = [1, -1].map((side) => placeIn(grip, [0, side * (12.5 - pose.draw), -bend]));
    const middles = [1, -1].map((side) => placeIn(grip, [0, side * 7, -0.2]));
    // `ends` and `middles` are both built in the order [1, -1], so an index picks the two points
    // of the same limb.
    const limbs = ends.flatMap((end, index) => [
      rod(hands.left, middles[index]!, 1.3),
      rod(middles[index]!, end, 1.3, 0.8),
    ]);
    put("weapon", WORLD, wood, limbs, { group: "bow", weight: THIN });
    put(
      "bow-tips",
      WORLD,
      tip,
      ends.map((end) => ball(...end, 1.2)),
      { group: "bow", weight: THIN },
    );
    const rest = mix(ends[0]!, ends[1]!, 0.5);
    // Up to a draw of 0.2 the string stays straight. Beyond that the nock slides toward the right
    // hand: halfway at 0.5, in the hand at 1.
    const nock = pose.draw > 0.2 ? mix(rest, hands.right, pose.draw) : rest;
    put(
      "string",
      WORLD,
      "cream",
      ends.map((end) => rod(end, nock, 0.42)),
      { group: "string", weight: 1.9, flatTone: 3, hasNoOutline: true },
    );
    const ahead = directionIn(aim, [0, 0, 1]);
    // The streak doesn't depend on an arrow being held, so it must come before the return below.
    if (pose.shot) {
      const line = rod(
        add(hands.left, scale(ahead, 3)),
        add(hands.left, scale(ahead, 3 + pose.shot)),
        0.3,
        1.3,
      );
      put("shot", WORLD, "flash", [line], { group: "trace", flatTone: 4, hasNoOutline: true, weight: 1.6 });
    }
    if (!pose.hasArrow) return;
    const tail = pose.draw > 0.2 ? nock : hands.right;
    const flight = normalize(subtract(add(hands.left, scale(ahead, 3)), tail));
    // The arrow reaches 4 past the left hand but is never shorter than 13: a pull of 12 gives 16,
    // and a pull of 5 gives 13.
    const length = Math.max(13, lengthOf(subtract(hands.left, tail)) + 4);
    const along = (distance: number) => add(tail, scale(flight, distance));
    put("arrow", WORLD, "blond", [rod(tail, along(length), 0.7)], { group: "arrow", weight: 1.6 });
    put("arrow-head", WORLD, "steel", [rod(along(length), along(length + 3.6), 1.7, 0.2)], {
      group: "arrow",
      weight: THIN,
      light: 0.3,
    });
    put("arrow-feathers", WORLD, "scarlet", [rod(along(0.6), along(2.8), 1.2, 0.8)], {
      group: "arrow",
      weight: THIN,
    });
  };

export const shield =
  ({
    ramp = "scarlet",
    rim = "gold",
    emblem = "cream",
  }: {
    ramp?: RampName;
    rim?: RampName;
    emblem?: RampName;
  } = {}): Garment =>
  ({ put, hands, torso }) => {
    // The position comes from the left hand but the axes from the torso, so the shield turns with
    // the body and not with the arm.
    const frame = childFrame({ ...torso, origin: hands.left }, [1.8, 1, 1.6], { y: 38 });
    // Narrows the board below y -1. At y -6 it takes off about 2.9, leaving a half width of 2.7.
    // The clamp to zero matters, because a negative base with the power 1.6 would give NaN.
    const taper = (y: number) => Math.max(0, -y - 1) ** 1.6 * 0.22;
    const board: Solid = {
      center: [0, 0, 0],
      radius: 9,
      // The largest of the three limits wins, so a point must satisfy all of them to be inside.
      // The x * x term sets the sides back, by 1 unit at x 5, which bows the board.
      distance: (x, y, z) =>
        Math.max(Math.abs(x) - 5.6 + taper(y), Math.abs(y) - 6.8, Math.abs(z + x * x * 0.04) - 1) * 0.75,
    };
    put("shield", frame, rim, [board], {
      group: "shield",
      paint: (x, y) => {
        // Using the same taper as the board keeps the rim about 1.3 wide down the narrowing sides.
        if (Math.abs(x) >= 4.3 - taper(y) || Math.abs(y) >= 5.3) return undefined;
        // The emblem is a cross whose horizontal bar is centered at y 1, above the middle.
        return Math.abs(x) < 0.9 || Math.abs(y - 1) < 0.9 ? emblem : ramp;
      },
    });
  };

/**
 * The offset of 5.2 is taken in world axes, so the lantern hangs straight below the hand in any
 * pose.
 */
export const lantern: Garment = ({ put, hands }) => {
  const [x, y, z] = hands.right;
  put("lantern", { ...WORLD, origin: [x, y - 5.2, z] }, "flame", [ball(0, 0, 0, 2.3, 2.8, 2.3)], {
    group: "lantern",
    steps: [-0.6, -0.3, 0.5, 0.9],
  });
  put(
    "lantern-frame",
    { ...WORLD, origin: [x, y - 5.2, z] },
    "leather",
    [box([0, 3, 0], [1.8, 0.5, 1.8]), box([0, -3, 0], [1.8, 0.4, 1.8])],
    { group: "lantern" },
  );
};

/**
 * Takes its axes from the root, so the fork stands along the figure's own y axis whatever
 * `pose.blade` says.
 */
export const hayfork: Garment = (figure) => {
  const frame = { ...figure.root, origin: figure.hands.right };
  figure.put("weapon", frame, "leather", [rod([0, -12, 0], [0, 15, 0], 0.95)], {
    group: "fork",
    weight: THIN,
  });
  const prongs = [-2.8, 0, 2.8].map((x) => rod([x, 15, 0], [x, 21, 0], 0.8, 0.5));
  figure.put("prongs", frame, "steel", [rod([-2.8, 15, 0], [2.8, 15, 0], 0.8), ...prongs], {
    group: "fork",
    weight: THIN,
  });
};
