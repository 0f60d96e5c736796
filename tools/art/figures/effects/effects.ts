import type { ImageBuffer } from "@halvane/shared/library/pictures/image-buffer";
import { RAMPS, type RampName } from "../../drawing/palette";
import { createRandom } from "../../drawing/random";
import {
  type CellPainter,
  crescent,
  disc,
  drawStrip,
  type Paint,
  paintCell,
  rays,
  ring,
  sparkle,
  withRim,
} from "./strip";

const LARGE = 64;
const SMALL = 32;

type Frames = readonly (readonly CellPainter[])[];

const strip = (size: number, frames: Frames, rim?: Parameters<typeof withRim>[1]): ImageBuffer =>
  drawStrip(frames.length, size, (frame) => {
    const cell = paintCell(size, frames[frame]!);
    return rim ? withRim(cell, rim) : cell;
  });

const WHITE: Paint = ["flash", 5];
const SKY: Paint = ["glow", 4];
const BLUE: Paint = ["glow", 2];

const swordSlash = () =>
  strip(LARGE, [
    [crescent(27, 7, 150, 260, [WHITE, SKY])],
    [crescent(28, 13, 150, 350, [WHITE, WHITE, SKY, BLUE]), sparkle(25, -10, 6, WHITE)],
    [crescent(29, 9, 210, 400, [WHITE, SKY, BLUE]), sparkle(18, 22, 7, WHITE)],
    [
      crescent(30, 3.6, 270, 410, [SKY, BLUE]),
      sparkle(14, 24, 5, SKY),
      disc(24, -14, 1.2, SKY),
      disc(-4, -28, 1.2, BLUE),
    ],
  ]);

const GOLD: Paint = ["flame", 4];
const AMBER: Paint = ["flame", 1];
const RED: Paint = ["scarlet", 3];

const heavySlash = () =>
  strip(LARGE, [
    [crescent(28, 9, 190, 290, [WHITE, GOLD])],
    [crescent(30, 17, 180, 400, [WHITE, GOLD, AMBER, RED]), crescent(20, 5, 210, 360, [GOLD, AMBER])],
    [
      crescent(31, 13, 240, 440, [WHITE, GOLD, AMBER, RED]),
      rays(7, 13, 29, 2, AMBER, 0.4),
      sparkle(8, 26, 9, WHITE),
    ],
    [
      crescent(31, 4, 320, 460, [GOLD, AMBER]),
      disc(-10, -20, 1.6, AMBER),
      disc(16, -22, 1.4, RED),
      disc(-20, 6, 1.2, RED),
      sparkle(-6, 27, 5, GOLD),
    ],
  ]);

const impact = () =>
  strip(SMALL, [
    [disc(0, 0, 3.4, WHITE)],
    [rays(8, 0, 12, 3, GOLD), disc(0, 0, 5, WHITE)],
    [rays(8, 2, 15.5, 3, AMBER), rays(8, 2, 12.5, 2, WHITE), disc(0, 0, 4.6, WHITE)],
    [ring(10, 1.4, GOLD, { gaps: 6 }), rays(8, 8, 15.5, 1.8, AMBER, 0.39), sparkle(0, 0, 6, WHITE)],
    [ring(12.4, 0.9, AMBER, { gaps: 8 }), rays(4, 11, 15.5, 1.2, GOLD, 0.39)],
    [disc(11, -9, 1.1, AMBER), disc(-12, -6, 1.1, GOLD), disc(-8, 11, 1.1, AMBER), disc(10, 10, 1, GOLD)],
  ]);

/** Six straight sides, like a shield of light. */
const plate =
  (radius: number, width: number, paint: Paint): CellPainter =>
  (x, y) => {
    const ax = Math.abs(x);
    const distance = Math.max(ax * 0.5 + Math.abs(y) * 0.866, ax);
    return Math.abs(distance - radius) < width ? paint : undefined;
  };

const guardImpact = () =>
  strip(SMALL, [
    [plate(4, 4, WHITE)],
    [plate(6, 6, BLUE), plate(7, 1.3, WHITE), sparkle(0, 0, 9, WHITE)],
    [plate(10, 1.6, SKY), plate(7.4, 0.8, BLUE), sparkle(0, 0, 15, WHITE)],
    [plate(11.6, 1.1, SKY), rays(6, 3, 14, 1.6, WHITE, 0.52)],
    [plate(12, 0.8, BLUE), rays(6, 9, 15, 1.2, SKY, 0.52)],
    [
      disc(12, -8, 1.1, SKY),
      disc(-12, -7, 1.1, BLUE),
      disc(0, 13, 1.1, SKY),
      disc(-11, 8, 1, BLUE),
      disc(11, 8, 1, SKY),
    ],
  ]);

type Ball = readonly [x: number, y: number, radius: number];

/** One cloud of many balls: lit along its upper left edge, dark along the lower right one, flat where it lies. */
const cloud =
  (balls: readonly Ball[], ground = 13): CellPainter =>
  (px, py) => {
    const isInside = (x: number, y: number) =>
      y < ground && balls.some(([cx, cy, radius]) => Math.hypot(x - cx, y - cy) < radius);
    if (!isInside(px, py)) return undefined;
    if (!isInside(px + 1.8, py + 1.8)) return ["cream", 2];
    return ["cream", isInside(px - 1.6, py - 2.2) ? 3 : 4];
  };

/** Kicked up at the heel, rolls away to both sides and thins out. */
const dodgeDust = () =>
  strip(
    SMALL,
    [
      [
        cloud([
          [-2, 11, 3],
          [2, 12, 2.4],
        ]),
      ],
      [
        cloud([
          [-5, 10, 4.4],
          [0, 8, 4.6],
          [5, 11, 3.6],
        ]),
      ],
      [
        cloud([
          [-9, 10, 4],
          [-4, 7, 5],
          [2, 8, 4.6],
          [8, 10, 4.2],
        ]),
        disc(-12, 3, 1.1, ["cream", 3]),
      ],
      [
        cloud([
          [-11, 9, 3.6],
          [-7, 6, 3.8],
        ]),
        cloud([
          [4, 7, 3.4],
          [9, 9, 3.8],
        ]),
        disc(-1, 3, 1.5, ["cream", 4]),
        disc(13, 2, 1.1, ["cream", 3]),
      ],
      [
        cloud([[-11, 6, 2.8]]),
        cloud([[9, 6, 3]]),
        disc(-4, 1, 1.4, ["cream", 3]),
        disc(3, 4, 1.2, ["cream", 3]),
      ],
      [disc(-12, 3, 1.4, ["cream", 3]), disc(10, 3, 1.5, ["cream", 3]), disc(0, -1, 1, ["cream", 2])],
    ],
    RAMPS.cream[1],
  );

const cross =
  (cx: number, cy: number, reach: number, paint: Paint): CellPainter =>
  (px, py) => {
    const x = Math.abs(px - cx);
    const y = Math.abs(py - cy);
    return Math.max(x, y) < reach && Math.min(x, y) < reach * 0.38 ? paint : undefined;
  };

/** Things at scattered places that rise (or sink) from frame to frame and shrink at the end. */
function drifting(
  count: number,
  seed: number,
  rise: number,
  draw: (x: number, y: number, size: number, index: number) => CellPainter,
): (frame: number) => readonly CellPainter[] {
  const random = createRandom(seed);
  const places = Array.from({ length: count }, (_, index) => ({
    x: ((index + 0.5) / count - 0.5) * 46 + (random() - 0.5) * 6,
    y: rise > 0 ? 20 - random() * 22 : -24 + random() * 22,
    size: 0.7 + random() * 0.6,
  }));
  return (frame) =>
    places.map(({ x, y, size }, index) => draw(x, y - rise * frame, size * [0.6, 1, 1, 0.55][frame]!, index));
}

const LIGHT_GREEN: Paint = ["wisp", 4];
const GREEN: Paint = ["wisp", 2];

const healing = () => {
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
    const depth = (y - cy) * up - side * 0.8;
    return side < size * 1.5 && Math.abs(depth) < size * 0.62 ? paint : undefined;
  };

/** Three arrow heads that follow each other up or down inside a turning ring. */
const marchingArrows = (up: 1 | -1, ramp: RampName, sparkRamp: RampName, seed: number): ImageBuffer => {
  const sparks = drifting(6, seed, 9 * up, (x, y, size) => sparkle(x, y, 4.6 * size, [sparkRamp, 5]));
  return strip(
    LARGE,
    [0, 1, 2, 3].map((frame) => {
      const march = (10 - frame * 8) * up;
      const size = [5, 7, 7, 4.4][frame]!;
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

const buff = () => marchingArrows(1, "gold", "flame", 8);
const debuff = () => marchingArrows(-1, "plum", "obsidian", 21);

/** A tapered arm that rises from the ground and rolls up at its tip, to the right when `side` is 1. */
function tentacle(x: number, y: number, length: number, width: number, side: 1 | -1): CellPainter {
  const steps = 60;
  const spine: { x: number; y: number; radius: number }[] = [];
  let place = { x, y };
  for (let step = 0; step < steps; step++) {
    const t = step / steps;
    const turn = side * (-0.35 + t * 0.8 + t ** 4 * 5.4);
    place = {
      x: place.x + (Math.sin(turn) * length) / steps,
      y: place.y - (Math.cos(turn) * length) / steps,
    };
    spine.push({ ...place, radius: width * (1 - t * 0.66) });
  }
  return (px, py) => {
    let paint: Paint | undefined;
    let nearest = 1;
    for (const point of spine) {
      const distance = Math.hypot(px - point.x, py - point.y) / point.radius;
      if (distance >= nearest) continue;
      nearest = distance;
      const lit = (px - point.x + (py - point.y) * 0.6) / point.radius;
      paint = ["plum", lit < -0.4 ? 4 : lit < 0.35 ? 2 : 1];
    }
    return paint;
  };
}

/** A dark pool from which arms reach up, close over their prey and sink back. */
const corruption = () => {
  const pool = (reach: number): readonly CellPainter[] => [
    (x, y) => (Math.hypot(x, (y - 20) / 0.36) < reach ? ["obsidian", 1] : undefined),
    ring(reach * 0.8, 1.2, ["plum", 2], { flat: 0.36, cy: 20, gaps: 5 }),
  ];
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

/** A star drawn in one line, lying on the ground. */
const groundStar =
  (radius: number, points: number, turn: number, paint: Paint): CellPainter =>
  (x, py) => {
    const y = py / 0.5;
    for (let index = 0; index < points; index++) {
      const angle = turn + (index / points) * Math.PI * 2;
      const next = angle + (Math.PI * 4) / points;
      const [ax, ay] = [Math.cos(angle) * radius, Math.sin(angle) * radius];
      const [bx, by] = [Math.cos(next) * radius - ax, Math.sin(next) * radius - ay];
      const along = Math.max(0, Math.min(1, ((x - ax) * bx + (y - ay) * by) / (bx * bx + by * by)));
      if (Math.hypot(x - ax - bx * along, (y - ay - by * along) * 0.5) < 0.75) return paint;
    }
    return undefined;
  };

const summon = () =>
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

/** "!" above a ring on the ground. The dot stands well away from the bar, or the two would be a pendant. */
const exclamation = (cy: number, size: number): readonly CellPainter[] => {
  const bar: CellPainter = (x, y) => {
    const along = (y - cy) / size;
    const half = (3 + (-along / 20) * 3) * size;
    return along > -21 && along < -2 && Math.abs(x) < half ? ["scarlet", x < -half * 0.3 ? 4 : 3] : undefined;
  };
  return [
    bar,
    disc(0, cy + 5 * size, 3.6 * size, ["scarlet", 3]),
    disc(-1, cy + 4 * size, 1.6 * size, ["scarlet", 5]),
  ];
};

const warning = () =>
  strip(
    LARGE,
    [0.6, 0.95, 1.06, 0.95].map((size, frame) => [
      ring([10, 20, 26, 29][frame]!, frame === 3 ? 0.8 : 1.6, ["scarlet", 3], {
        flat: 0.34,
        cy: 20,
        gaps: frame === 3 ? 8 : 0,
      }),
      ...exclamation(-8, size),
    ]),
    RAMPS.scarlet[0],
  );

/** The ground where something is about to land. */
const areaMarker = () =>
  withRim(
    paintCell(LARGE, [
      (x, y) =>
        Math.hypot(x, y / 0.6) < 27 && Math.floor(x + y / 0.6 + 64) % 8 < 2 ? ["scarlet", 2] : undefined,
      ring(28, 1.7, ["scarlet", 3], { flat: 0.6 }),
      ring(28.8, 0.7, ["scarlet", 4], { flat: 0.6 }),
      ...(
        [
          [0, 1],
          [0, -1],
          [1, 0],
          [-1, 0],
        ] as const
      ).map(
        ([dx, dy]): CellPainter =>
          (x, y) => {
            const along = x * dx + (y / 0.6) * dy;
            const across = Math.abs(x * dy) + Math.abs((y / 0.6) * dx);
            return along > 15 && along < 25 && across < (along - 15) * 0.5 ? ["scarlet", 5] : undefined;
          },
      ),
    ]),
    RAMPS.scarlet[0],
  );

export const EFFECTS = {
  "effect-sword-slash": swordSlash,
  "effect-heavy-slash": heavySlash,
  "effect-impact": impact,
  "effect-guard-impact": guardImpact,
  "effect-dodge-dust": dodgeDust,
  "effect-healing": healing,
  "effect-buff": buff,
  "effect-debuff": debuff,
  "effect-corruption": corruption,
  "effect-summon": summon,
  "effect-warning": warning,
  "effect-aoe-marker": areaMarker,
};
