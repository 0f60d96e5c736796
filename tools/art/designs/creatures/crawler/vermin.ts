import { snapToPixels } from "../../../figures/solid/camera";
import { ball, rod, tube } from "../../../figures/solid/solids";
import { childFrame, placeIn, type Vector } from "../../../figures/solid/vectors";
import { ACCENT, type Anatomy, type DrawBody, footStep, headFrame, SIDES, type Stage } from "../stage";
import { drawJointedLegs } from "./legs";

/** The trunk, which lies upside down in the end. */
function trunkOf({ pose, root, pixel, coil }: Stage, height: number) {
  const isOver = pose.collapse > 0.6;
  const rise = height * (1 - pose.collapse * 0.45) + pose.bob + coil * 2;
  const body = childFrame(root, [0, rise, 0], {
    z: isOver ? 180 : pose.collapse * 40,
    x: coil ? -30 : pose.reach > 2 ? -14 : 0,
  });
  return { rise, body: snapToPixels(body, pixel) };
}

/** A round abdomen behind eight long legs. */
const paintSpider: DrawBody = (stage) => {
  const { mass } = stage;
  const { rise, body } = trunkOf(stage, 7);
  drawJointedLegs(stage, rise, {
    pairs: 4,
    spacing: 2.6,
    fan: 2.5,
    hip: 2.6,
    knee: [8, 6.4],
    foot: 14,
    thickness: 0.95,
  });
  mass("abdomen", body, [ball(0, 2, -6, 5.6, 5.2, 6)], {
    group: "abdomen",
    isCalm: true,
    paint: (x, y, z) =>
      y > 3 && (Math.abs(x) < 1.2 || Math.abs(Math.abs(x) + z + 4) < 0.9) ? ACCENT : undefined,
  });
  mass("thorax", body, [ball(0, 0, 1.4, 3.6, 3, 3.6)], { group: "thorax" });
  const head = headFrame(stage, childFrame(body, [0, 0.6, 5]), 6);
  mass("head", head, [ball(0, 0, 0, 3.1, 2.8, 2.8)], { group: "head" });
  mass(
    "fangs",
    head,
    SIDES.map((side) => rod([side * 1.2, -1.6, 2], [side * 1.4, -4, 2.8], 1.1, 0.4)),
    { group: "fangs", light: 0.4 },
  );
  return {
    head,
    headRadius: 3,
    eyes: { apart: 0.5, up: 0.3 },
    back: [2, -4, -10].map((z) => placeIn(body, [0, 5, z])),
  };
};

/** A long row of plates that winds over the ground on many short legs. */
const paintCentipede: DrawBody = (stage) => {
  const { mass, limb, pose, root, step, pixel, coil } = stage;
  const down = pose.collapse;
  const count = 8;
  const phase = step ?? pose.stride * 0.3;
  const links = Array.from({ length: count }, (_, index) => {
    const sway = Math.sin(phase * Math.PI * 2 - index * 0.85) * (0.6 + index * 0.34);
    const rear =
      index === 0
        ? Math.max(0, pose.reach) * 0.7 + 1.8
        : index === 1
          ? Math.max(0, pose.reach) * 0.35 + 0.8
          : 0;
    const raised = coil * Math.max(0, 4 - index);
    return snapToPixels(
      childFrame(
        root,
        [
          sway,
          3.4 + (rear + pose.bob * 0.4) * (1 - down) - down + raised * 3.6,
          11 - index * 3.6 - raised * 2,
        ],
        {
          z: down * (index % 2 ? 70 : 120),
        },
      ),
      pixel,
    );
  });
  links.forEach((link, index) => {
    if (index === 0) return;
    const girth = 3.5 - index * 0.16;
    for (const side of SIDES) {
      const [forward, up] = footStep((step ?? 0) * 2 + index * 0.3 + (side > 0 ? 0.5 : 0), 1.2, 1.2);
      const foot: Vector = placeIn(link, [
        side * (girth + 3.6),
        -2.6 + up * 0.8,
        step === undefined ? 0 : forward,
      ]);
      const knee = placeIn(link, [side * (girth + 2), 1.4, 0]);
      limb(
        `leg${side}${index}`,
        [rod(placeIn(link, [side * girth * 0.7, 0, 0]), knee, 0.9), rod(knee, foot, 0.8, 0.5)],
        { group: `leg${side}${index}`, weight: 1.3 },
      );
    }
    mass(`link${index}`, link, [ball(0, 0, 0, girth, 2.7, 2.7)], {
      group: `link${index}`,
      paint: (x, y) => (y > 1.2 && Math.abs(x) < 0.9 ? ACCENT : undefined),
    });
  });
  const head = headFrame(stage, childFrame(links[0]!, [0, 0.4, 0.4]), 8 * (1 - down));
  mass("head", head, [ball(0, 0, 0, 4.1, 3, 3.6)], { group: "head" });
  return {
    head,
    headRadius: 3.7,
    eyes: { apart: 0.55, up: 0.3 },
    back: [1, 3, 6].map((index) => placeIn(links[index]!, [0, 2.4, 0])),
  };
};

/** Broader than long, behind two raised claws. */
const paintCrab: DrawBody = (stage) => {
  const { mass, limb, pose, coil } = stage;
  const { rise, body } = trunkOf(stage, 6.4);
  drawJointedLegs(stage, rise, {
    pairs: 3,
    spacing: 3.4,
    fan: 1.7,
    hip: 5,
    knee: [11, 4],
    foot: 14.6,
    thickness: 1.4,
  });
  mass(
    "shell",
    body,
    [ball(0, 1, -1.4, 8.8, 4.6, 6.6), tube([-1.6, 0.6], [9.4, 7], [9, 6.8], { z: -1.2, topZ: -1.2 })],
    {
      group: "shell",
      blend: 1.4,
      paint: (x, y, z) => (y > 2.4 && Math.abs(((x * 0.7 + z + 40) % 5) - 2.5) < 0.9 ? ACCENT : undefined),
    },
  );
  for (const side of SIDES) {
    const raise = 5.6 + pose.spread * 2 - pose.collapse * 7 + coil * 6;
    const elbow = placeIn(body, [side * 9.6, 2, 6]);
    const wrist = placeIn(body, [side * 9, raise, 8.4 + Math.max(0, pose.reach) * 0.3]);
    limb(`arm${side}`, [rod(placeIn(body, [side * 6, 0, 3.4]), elbow, 1.7), rod(elbow, wrist, 1.7, 2)], {
      group: `arm${side}`,
      light: 0,
    });
    const claw = { ...body, origin: wrist };
    mass(
      `claw${side}`,
      claw,
      [
        ball(0, 1.4, 0, 2.9, 3, 2.5),
        rod([side * 1.2, 3, 0], [side * 0.4, 7.2, 0.6], 1.5, 0.5),
        rod([-side * 1.6, 3, 0], [-side * 2, 6.4, 0.6], 1.1, 0.4),
      ],
      {
        group: `claw${side}`,
        light: 0.15,
      },
    );
  }
  const head = headFrame(stage, childFrame(body, [0, 1.2, 5]), 6);
  mass("head", head, [ball(0, 0, 0, 3.4, 2.6, 2.4)], { group: "head" });
  return {
    head,
    headRadius: 3.2,
    eyes: { apart: 0.55, up: 0.4 },
    back: [2, -1, -5].map((z) => placeIn(body, [0, 5, z])),
  };
};

/** A flat disc that sticks to the ground. */
const paintTick: DrawBody = (stage) => {
  const { mass } = stage;
  const { rise, body } = trunkOf(stage, 4);
  drawJointedLegs(stage, rise - 0.6, {
    pairs: 3,
    spacing: 4.4,
    fan: 1.5,
    hip: 6,
    knee: [10, 1.6],
    foot: 12,
    thickness: 1.3,
  });
  mass("shell", body, [ball(0, 1.4, -2, 8.6, 5, 9.4)], {
    group: "shell",
    isCalm: true,
    paint: (x, y, z) => (y > 2 && Math.abs(Math.hypot(x, z + 2) - 5) < 0.8 ? ACCENT : undefined),
  });
  const head = headFrame(stage, childFrame(body, [0, 0, 7.6]), 4);
  mass("head", head, [ball(0, 0, 0, 2.9, 2.3, 2.6)], { group: "head" });
  return {
    head,
    headRadius: 2.8,
    eyes: { apart: 0.5, up: 0.4 },
    back: [3, -2, -7].map((z) => placeIn(body, [0, 6, z])),
  };
};

const ROACHES = [
  [1, 9, -8, 1.5],
  [-11, -2, 28, 1.3],
  [11, -4, -26, 1.35],
] as const;

/** Too many to count: flat shining backs that scuttle over each other. */
const paintRoaches: DrawBody = (stage) => {
  const { put, limb, pose, root, step, pixel, coil } = stage;
  return ROACHES.map(([x, z, turn, size], index): Anatomy => {
    const id = `member${index}`;
    const isOver = pose.collapse * 5 > index + 1.2;
    const scurry = Math.sin(((step ?? pose.stride) + index * 0.37) * Math.PI * 2) * 1.6;
    const lunge = index === 0 ? Math.max(0, pose.reach) * 0.5 : Math.max(0, pose.reach) * 0.25;
    const body = snapToPixels(
      childFrame(root, [x * (1 - coil * 0.4), 2.4 * size + coil * 3, z + scurry + lunge], {
        y: turn,
        x: coil * -28,
        z: isOver ? 180 : 0,
      }),
      pixel,
    );
    for (const side of SIDES) {
      const legs = [2.4, 0, -2.6].map((along, leg): ReturnType<typeof rod> => {
        const [forward] = footStep((step ?? 0) * 2 + leg * 0.5 + index * 0.2, 0.9, 0);
        return rod(
          placeIn(body, [side * 2 * size, 0, along * size]),
          placeIn(body, [
            side * 5 * size,
            isOver ? 1.4 : -1.6,
            (along * 1.5 + (step === undefined ? 0 : forward)) * size,
          ]),
          0.65,
        );
      });
      limb(`${id}-legs${side}`, legs, { group: `${id}-legs`, weight: 1.3 });
    }
    put(id, body, "own-body", [ball(0, 0, -0.8 * size, 2.9 * size, 2.1 * size, 5 * size)], {
      group: id,
      grain: (px, py, pz) => (py > 0 && pz < 2 * size && Math.abs(px) < 0.5 ? -1.2 : 0),
    });
    put(`${id}-neck`, body, ACCENT, [ball(0, 0.3, 3 * size, 2.2 * size, 1.7 * size, 1.6 * size)], {
      group: id,
    });
    const head = childFrame(body, [0, 0, 4 * size]);
    return { head, headRadius: 1.7 * size, back: [] };
  });
};

export const VERMIN = {
  spider: paintSpider,
  centipede: paintCentipede,
  crab: paintCrab,
  tick: paintTick,
  roaches: paintRoaches,
} satisfies Record<string, DrawBody>;
