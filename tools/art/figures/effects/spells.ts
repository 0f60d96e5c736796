/*
 * Draws the effects of spells as strips of four frames each. Painters are closures: the outer call
 * fixes the place, size and paint, and the inner one is asked about single positions. Particles
 * get their places once from a seeded generator and then move by frame number, so they keep their
 * identity through the animation and every run gives the same picture. Shapes on the ground are
 * circles squeezed vertically, and y grows downward, so rising means subtracting.
 */
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { RAMPS, type RampName } from "../../drawing/palette";
import { createRandom } from "../../drawing/random";
import { type CellPainter, LARGE, type Paint, ring, sparkle, strip } from "./strip";

const cross =
  (cx: number, cy: number, reach: number, paint: Paint): CellPainter =>
  (px, py) => {
    // Taking absolute offsets makes the four arms alike. With a reach of 5, each arm is 5 long and
    // 1.9 wide to either side of its axis.
    const x = Math.abs(px - cx);
    const y = Math.abs(py - cy);
    return Math.max(x, y) < reach && Math.min(x, y) < reach * 0.38 ? paint : undefined;
  };

/** Scattered particles that rise or sink, and shrink at the end. */
function drifting(
  count: number,
  seed: number,
  rise: number,
  draw: (x: number, y: number, size: number, index: number) => CellPainter,
): (frame: number) => readonly CellPainter[] {
  // Created outside the returned function, so that all frames share the same places. The order of
  // the calls below matters too: another random number in between would change the particles that
  // follow.
  const random = createRandom(seed);
  // Each particle has its own slot across 46 units and strays up to 3 from its middle. Four
  // particles start from -17.25, -5.75, 5.75 and 17.25, so they can't all gather on one side.
  // Rising ones begin in the lower part and sinking ones in the upper part.
  const places = Array.from({ length: count }, (_, index) => ({
    x: ((index + 0.5) / count - 0.5) * 46 + (random() - 0.5) * 6,
    y: rise > 0 ? 20 - random() * 22 : -24 + random() * 22,
    size: 0.7 + random() * 0.6,
  }));
  // The list of sizes has four entries, so `frame` must be 0 to 3. Beyond that the size would be
  // NaN.
  return (frame) =>
    places.map(({ x, y, size }, index) => draw(x, y - rise * frame, size * [0.6, 1, 1, 0.55][frame]!, index));
}

const LIGHT_GREEN: Paint = ["wisp", 4];
const GREEN: Paint = ["wisp", 2];

export const healing = () => {
  // The sparks climb 10 per frame and the crosses 8, so the two groups drift apart.
  const crosses = drifting(4, 11, 8, (x, y, size, index) =>
    cross(x, y, 5.4 * size, index % 2 ? LIGHT_GREEN : ["wisp", 5]),
  );
  const sparks = drifting(5, 5, 10, (x, y, size) => sparkle(x, y - 7, 5 * size, ["flame", 5]));
  return strip(
    LARGE,
    [0, 1, 2, 3].map((frame) => [
      ring(10 + frame * 5, frame === 3 ? 0.7 : 1.4, GREEN, { flat: 0.42, cy: 18, gaps: frame > 1 ? 7 : 0 }),
      ...sparks(frame),
      ...crosses(frame),
    ]),
    RAMPS.clover[1],
  );
};

/** An arrow head without a shaft. */
const chevron =
  (cx: number, cy: number, size: number, paint: Paint, up: 1 | -1): CellPainter =>
  (x, y) => {
    const side = Math.abs(x - cx);
    // The center line falls away by 0.8 for each unit to the side, which puts the point at the
    // top. Multiplying by `up` = -1 flips it to the bottom.
    const depth = (y - cy) * up - side * 0.8;
    return side < size * 1.5 && Math.abs(depth) < size * 0.62 ? paint : undefined;
  };

/** Three arrow heads that move up or down in a turning ring. */
const marchingArrows = (up: 1 | -1, ramp: RampName, sparkRamp: RampName, seed: number): ImageBuffer => {
  const sparks = drifting(6, seed, 9 * up, (x, y, size) => sparkle(x, y, 4.6 * size, [sparkRamp, 5]));
  return strip(
    LARGE,
    [0, 1, 2, 3].map((frame) => {
      // The leading arrow moves 8 per frame: 10, 2, -6, -14 for a buff, and the same with opposite
      // signs for a debuff.
      const march = (10 - frame * 8) * up;
      const size = [5, 7, 7, 4.4][frame]!;
      // The filter drops arrows that would come too near the edge of the cell. In the first frame
      // of a buff they lie at 10, 20 and 30 with size 5, and the third is left out because 30 + 7
      // isn't below 30. The arrows that follow are smaller and darker.
      return [
        ring(21, 1.2, [ramp, 2], {
          flat: 0.4,
          cy: 20 - (up > 0 ? frame : 3 - frame) * 5,
          gaps: 3,
          turn: frame * 1.4,
        }),
        ...sparks(frame),
        ...[0, 1, 2]
          .filter((place) => Math.abs(march + place * 10 * up) + size * 1.4 < 30)
          .map((place) => chevron(0, march + place * 10 * up, size - place, [ramp, 5 - place], up)),
      ];
    }),
    RAMPS[ramp][0],
  );
};

export const buff = () => marchingArrows(1, "gold", "flame", 8);
export const debuff = () => marchingArrows(-1, "plum", "obsidian", 21);

/** A tapered tentacle that rises from the ground and curls at its tip, to the right if `side` is 1. */
function tentacle(x: number, y: number, length: number, width: number, side: 1 | -1): CellPainter {
  const steps = 60;
  const spine: { x: number; y: number; radius: number }[] = [];
  let place = { x, y };
  for (let step = 0; step < steps; step++) {
    const t = step / steps;
    // The direction in radians, where 0 is straight up. It starts at -0.35, a slight lean away
    // from `side`, is only about 0.39 halfway, and nears 5.85 at the end, because the fourth power
    // saves almost all of the curl for the tip.
    const turn = side * (-0.35 + t * 0.8 + t ** 4 * 5.4);
    // Each step covers an equal share, so `length` is measured along the curve and the tentacle
    // stands lower than that.
    place = {
      x: place.x + (Math.sin(turn) * length) / steps,
      y: place.y - (Math.cos(turn) * length) / steps,
    };
    spine.push({ ...place, radius: width * (1 - t * 0.66) });
  }
  return (px, py) => {
    let paint: Paint | undefined;
    // Distances are in radii of the spine point, so starting at 1 leaves positions outside all of
    // its circles unpainted. The nearest point then decides the shade.
    let nearest = 1;
    for (const point of spine) {
      const distance = Math.hypot(px - point.x, py - point.y) / point.radius;
      if (distance >= nearest) continue;
      nearest = distance;
      // Negative toward the upper left, where the light comes from, so that side gets level 4.
      const lit = (px - point.x + (py - point.y) * 0.6) / point.radius;
      paint = ["plum", lit < -0.4 ? 4 : lit < 0.35 ? 2 : 1];
    }
    return paint;
  };
}

/** A dark pool with tentacles that rise, close and sink. */
export const corruption = () => {
  // Dividing y by 0.36 flattens the pool: a reach of 25 is only 9 high to each side of y = 20. The
  // ring uses the same factor to stay parallel to the edge.
  const pool = (reach: number): readonly CellPainter[] => [
    (x, y) => (Math.hypot(x, (y - 20) / 0.36) < reach ? ["obsidian", 1] : undefined),
    ring(reach * 0.8, 1.2, ["plum", 2], { flat: 0.36, cy: 20, gaps: 5 }),
  ];
  // Scales the length fully but the width less, so short tentacles don't look like threads: at
  // 0.22 they keep 0.52 of their width. Above 0.7 the width stays at its full value.
  const arms = (grown: number): readonly CellPainter[] =>
    (
      [
        [-8, 15, 34, 3.2, 1],
        [10, 15, 38, 3.4, -1],
        [-19, 20, 46, 4, 1],
        [20, 21, 40, 3.8, -1],
        [2, 26, 30, 3.8, 1],
      ] as const
    ).map(([x, y, height, width, side]) =>
      tentacle(x, y, height * grown, width * Math.min(1, grown + 0.3), side),
    );
  const sparks = (...places: readonly (readonly [number, number, number])[]) =>
    places.map(([x, y, size]) => sparkle(x, y, size, ["wisp", 4]));
  return strip(
    LARGE,
    [
      [...pool(22), ...arms(0.22), ...sparks([-6, 10, 4])],
      [...pool(25), ...arms(0.68), ...sparks([-2, 2, 5], [12, -2, 4])],
      [...pool(27), ...arms(1.08), ...sparks([0, -8, 7], [-13, -4, 4], [14, 6, 5])],
      [...pool(24), ...arms(0.4), ...sparks([-16, -14, 5], [4, -20, 4], [17, -8, 5])],
    ],
    RAMPS.obsidian[0],
  );
};

/** A star outline on the ground. */
const groundStar =
  (radius: number, points: number, turn: number, paint: Paint): CellPainter =>
  (x, py) => {
    // Undoes the flattening, so the star can be computed as if seen from above.
    const y = py / 0.5;
    for (let index = 0; index < points; index++) {
      const angle = turn + (index / points) * Math.PI * 2;
      // Joins each point to the second one after it. With five points this gives one continuous
      // star, but an even number would split it into separate shapes.
      const next = angle + (Math.PI * 4) / points;
      const [ax, ay] = [Math.cos(angle) * radius, Math.sin(angle) * radius];
      const [bx, by] = [Math.cos(next) * radius - ax, Math.sin(next) * radius - ay];
      // Finds the nearest place on the edge. The limits 0 and 1 keep it between the two points, so
      // lines don't run on beyond the tips.
      const along = Math.max(0, Math.min(1, ((x - ax) * bx + (y - ay) * by) / (bx * bx + by * by)));
      // Halving y again measures the distance in the picture, which keeps lines equally thick in
      // all directions.
      if (Math.hypot(x - ax - bx * along, (y - ay - by * along) * 0.5) < 0.75) return paint;
    }
    return undefined;
  };

/**
 * The star turns by 0.3 per frame inside a widening circle. In the third frame, beams stand on the
 * ground and grow taller from left to right, with tops from -10 to -22, and in the last frame
 * sparks replace them.
 */
export const summon = () =>
  strip(LARGE, [
    [ring(14, 1.2, ["plum", 3], { flat: 0.5 })],
    [
      ring(24, 1.4, ["plum", 3], { flat: 0.5 }),
      groundStar(22, 5, 0.3, ["plum", 4]),
      sparkle(0, -4, 8, ["plum", 5]),
    ],
    [
      ring(29, 1.4, ["plum", 3], { flat: 0.5 }),
      ring(25, 0.8, ["plum", 4], { flat: 0.5 }),
      groundStar(25, 5, 0.6, ["rose", 4]),
      ...[-20, -8, 6, 19].map(
        (x, index): CellPainter =>
          (px, py) =>
            Math.abs(px - x) < 1.1 && py < 4 && py > -10 - index * 4 ? ["plum", 5] : undefined,
      ),
    ],
    [
      ring(29, 0.9, ["plum", 2], { flat: 0.5, gaps: 9 }),
      groundStar(24, 5, 0.9, ["plum", 3]),
      ...[-22, -10, 4, 16, 24].map((x, index) => sparkle(x, -12 - (index % 3) * 6, 5, ["rose", 4])),
    ],
  ]);
