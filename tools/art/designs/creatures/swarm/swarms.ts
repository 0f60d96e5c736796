import { snapToPixels } from "../../../figures/solid/camera";
import { ball, box, rod } from "../../../figures/solid/solids";
import { childFrame, type Frame, placeIn, type Vector } from "../../../figures/solid/vectors";
import { ACCENT, type Anatomy, type DrawBody, footStep, SIDES, type Stage } from "../stage";

/** Where a member is: beside, ahead, above the ground, turned by degrees, and how large. */
type Place = readonly [x: number, z: number, y: number, turn: number, size: number];
interface Member {
  readonly id: string;
  readonly index: number;
  readonly frame: Frame;
  readonly size: number;
  readonly isDown: boolean;
}
type DrawMember = (stage: Stage, member: Member) => Anatomy;

/**
 * The members scatter and close in, crowd together before they strike, the first one leads, and they drop one by one.
 */
const swarm =
  (places: readonly Place[], draw: DrawMember, isFlying = false): DrawBody =>
  (stage) => {
    const { pose, root, pixel, step, coil } = stage;
    const spread = 0.82 + pose.scatter * 0.24 - coil * 0.36;
    return places.map(([x, z, y, turn, size], index) => {
      const phase = (step ?? pose.stride) * Math.PI * 2 + index * 2.1;
      const isDown = pose.collapse * (places.length + 1) > index + 1.2;
      const lunge = Math.max(0, pose.reach) * (index === 0 ? 0.5 : 0.25);
      const lift = isFlying ? Math.sin(phase) * 1.8 + pose.bob : Math.max(0, Math.sin(phase)) * 0.5;
      const frame = childFrame(
        root,
        [
          x * spread + (isFlying ? Math.cos(phase) * 1.4 : 0),
          (isDown && isFlying ? 1.8 : y) + (isDown ? 0 : lift + coil * 3),
          z * spread + lunge + Math.sin(phase * 0.5),
        ],
        { y: turn + (isFlying ? 0 : Math.sin(phase) * 5), z: isDown ? (index % 2 ? 100 : -100) : 0 },
      );
      return draw(stage, { id: `member${index}`, index, frame: snapToPixels(frame, pixel), size, isDown });
    });
  };

/** A pointed nose, round ears and a naked tail. */
const drawRat =
  (isLaden = false): DrawMember =>
  ({ mass, put, limb, step }, { id, index, frame, size: s }) => {
    const at = (x: number, y: number, z: number): Vector => [x * s, y * s, z * s];
    const wag = Math.sin((step ?? 0) * Math.PI * 2 + index) * 1.6;
    put(
      `${id}-tail`,
      frame,
      "rose",
      [rod(at(0, 2, -4.6), at(wag, 1.2, -8), 0.75), rod(at(wag, 1.2, -8), at(wag * 2, 2.6, -11), 0.65, 0.5)],
      { group: `${id}-tail`, weight: 1.3 },
    );
    const feet = SIDES.flatMap((side) =>
      [2, -3].map((z) => {
        const [forward] = footStep((step ?? 0) * 2 + (side * z > 0 ? 0.5 : 0) + index * 0.3, 1, 0);
        return ball(
          ...placeIn(frame, at(side * 2, 0.6, z + (step === undefined ? 0 : forward))),
          0.9 * s,
          0.7 * s,
          1.2 * s,
        );
      }),
    );
    limb(`${id}-feet`, feet, { group: id });
    mass(`${id}-body`, frame, [ball(0, 2.7 * s, -1.6 * s, 2.9 * s, 2.7 * s, 3.9 * s)], {
      group: id,
      isCalm: true,
    });
    if (isLaden) {
      put(
        `${id}-load`,
        frame,
        index % 2 ? "rust" : "steel",
        [
          index % 2
            ? box(at(0, 6, -2), at(1.7, 1.5, 1.7), 0.5)
            : rod(at(-1.8, 5.8, -2), at(1.8, 6.4, -2), 1.9 * s),
        ],
        { group: `${id}-load` },
      );
    }
    const head = childFrame(frame, at(0, 3.1, 3.2));
    mass(
      id,
      head,
      [ball(0, 0, 0, 2.1 * s, 1.9 * s, 2.2 * s), rod(at(0, -0.4, 1), at(0, -0.8, 3.6), 1.2 * s, 0.6 * s)],
      { group: `${id}-head`, blend: 0.8 },
    );
    put(`${id}-nose`, head, "rose", [ball(0, -0.7 * s, 4 * s, 0.7)], { group: `${id}-head` });
    for (const side of SIDES)
      mass(`${id}-ear${side}`, head, [ball(side * 1.7 * s, 1.9 * s, -0.8 * s, 1.2 * s, 1.3 * s, 0.7)], {
        group: `${id}-ear`,
        light: 0.2,
      });
    return {
      head,
      headRadius: 2 * s,
      eyes: { apart: 0.55, up: 0.2 },
      back: [0, -3].map((z) => placeIn(frame, at(0, 5, z))),
    };
  };

/** Beating wings, a small head and a fan of a tail. */
const drawBird: DrawMember = ({ mass, put, pose, step }, { id, index, frame, size: s, isDown }) => {
  const at = (x: number, y: number, z: number): Vector => [x * s, y * s, z * s];
  const beat = isDown ? -0.4 : Math.sin(((step ?? pose.stride) * 2 + index * 0.37) * Math.PI * 2);
  for (const side of SIDES) {
    const tip = at(side * 7.4, 1 + beat * 5, -1.6);
    put(
      `${id}-wing${side}`,
      frame,
      "own-body",
      [
        rod(at(side * 1.4, 1, 0.4), tip, 1.7 * s, 0.7),
        rod(at(side * 1.4, 0.6, -1.4), at(side * 5, 0.8 + beat * 3, -2.6), 1.5 * s, 0.8),
      ],
      {
        group: `${id}-wing`,
        light: 0.1,
        paint: (x) => (Math.abs(x) > 5.8 * s ? "night" : undefined),
      },
    );
  }
  mass(
    `${id}-body`,
    frame,
    [ball(0, 0, -0.4 * s, 2.3 * s, 2.2 * s, 3.3 * s), rod(at(0, 0, -2.6), at(0, 0.2, -6), 1.4 * s, 1.7 * s)],
    { group: id, blend: 0.8 },
  );
  const head = childFrame(frame, at(0, 2, 2.8));
  put(id, head, ACCENT, [ball(0, 0, 0, 1.7 * s)], { group: `${id}-head` });
  put(`${id}-beak`, head, "straw", [rod(at(0, -0.3, 1.2), at(0, -0.6, 2.8), 0.7, 0.4)], {
    group: `${id}-head`,
    weight: 1.2,
  });
  return { head, headRadius: 1.7 * s, eyes: { apart: 0.6, up: 0.2 }, back: [] };
};

/** A cube with a light, held up by nothing that can be seen. */
const drawBot: DrawMember = ({ mass, put, pose }, { id, index, frame, size: s, isDown }) => {
  const turned = childFrame(frame, [0, 0, 0], { y: 40 + index * 30 + pose.stride * 90, x: 35 });
  mass(id, turned, [box([0, 0, 0], [2 * s, 2 * s, 2 * s], 0.5)], { group: id });
  put(`${id}-light`, frame, isDown ? "night" : ACCENT, [ball(0, 0, 2.6 * s, 1.2 * s)], {
    group: `${id}-light`,
    light: 0.3,
    weight: 1.3,
  });
  const pins = SIDES.map((side) => rod([side * 2.4 * s, 0, 0], [side * 5 * s, 1.4 * s, -1], 0.6));
  put(`${id}-pins`, frame, "iron", pins, { group: `${id}-pins`, weight: 1.4 });
  return { head: frame, headRadius: 2 * s, back: [] };
};

/** A seed under a parasol of threads. */
const drawSpore: DrawMember = ({ mass, put }, { id, frame, size: s }) => {
  const threads = Array.from({ length: 6 }, (_, index) => {
    const angle = (index / 6) * Math.PI * 2;
    return rod([0, 2 * s, 0], [Math.sin(angle) * 4 * s, 5.4 * s, Math.cos(angle) * 4 * s], 0.6);
  });
  put(`${id}-threads`, frame, ACCENT, threads, { group: `${id}-threads`, weight: 1.5, hasNoOutline: true });
  mass(id, frame, [ball(0, 0, 0, 2.1 * s, 2.5 * s, 2.1 * s)], { group: id, hasNoOutline: false });
  return { head: frame, headRadius: 2 * s, back: [] };
};

const drawWasp: DrawMember = ({ mass, put, step, pose }, { id, index, frame, size: s, isDown }) => {
  const beat = isDown ? 0 : Math.sin(((step ?? pose.stride) * 3 + index * 0.4) * Math.PI * 2) * 2;
  const wings = SIDES.map((side) => ball(side * 3.2 * s, (2.4 + beat) * s, -0.6 * s, 2.6 * s, 0.6, 1.5 * s));
  put(`${id}-wings`, frame, "glow", wings, { group: `${id}-wings`, light: 0.3 });
  mass(
    `${id}-body`,
    frame,
    [ball(0, 0, -2.4 * s, 1.7 * s, 1.6 * s, 3 * s), rod([0, -0.2, -4.6 * s], [0, -1, -7 * s], 0.8, 0.3)],
    { group: id, paint: (_x, _y, z) => (Math.abs(((z + 30) % 2.4) - 1.2) < 0.6 ? ACCENT : undefined) },
  );
  const head = childFrame(frame, [0, 0.2, 1.6 * s]);
  mass(id, head, [ball(0, 0, 0, 1.7 * s)], { group: `${id}-head` });
  return { head, headRadius: 1.7 * s, eyes: { apart: 0.6, up: 0.1 }, back: [] };
};

const ON_THE_GROUND: readonly Place[] = [
  [1, 11, 0, 0, 1.15],
  [-12, 4, 0, 20, 1],
  [12.6, 0, 0, -24, 1.05],
  [-3, -11, 0, 10, 1],
];
const IN_THE_AIR: readonly Place[] = [
  [0, 6, 10, 0, 1.2],
  [-12, 2, 19, 14, 1],
  [11, 0, 17, -16, 1.05],
  [-1, -3, 27, 8, 0.9],
];

export const SWARMS = {
  rats: swarm(ON_THE_GROUND, drawRat()),
  /** They climb over each other like a wave. */
  ratPile: swarm(
    [
      [-7, 10, 0, 14, 1.1],
      [8, 9, 0, -16, 1.1],
      [0, 1, 6.4, 0, 1.15],
      [-12, -3, 0, 34, 1],
      [12.4, -4, 0, -30, 1],
      [1, -5, 12, 6, 1.1],
    ],
    drawRat(),
  ),
  packRats: swarm(ON_THE_GROUND, drawRat(true)),
  birds: swarm(IN_THE_AIR, drawBird, true),
  bots: swarm(IN_THE_AIR, drawBot, true),
  spores: swarm(IN_THE_AIR, drawSpore, true),
  wasps: swarm(IN_THE_AIR, drawWasp, true),
} satisfies Record<string, DrawBody>;
