import { ball, rod, tube } from "../../../figures/solid/solids";
import { type Frame, placeIn, type Vector, WORLD } from "../../../figures/solid/vectors";
import { drawLens } from "../machines";
import { ACCENT, type Anatomy, type DrawBody, headFrame, SIDES, type Stage } from "../stage";

interface Winding {
  /** How high the front is raised, and which share of the body is raised. */
  readonly height: number;
  readonly raised: number;
  readonly length: number;
  readonly sway: number;
  readonly girth: number;
  /** Thickness of the tail, relative to the front. */
  readonly taper: number;
  /** Share of the length in front of the center. */
  readonly ahead?: number;
}

interface Coil {
  readonly place: Vector;
  readonly girth: number;
}

const LINKS = 12;

/**
 * The curve of a body that winds over the ground, with a raised front that moves back before an attack. It sinks to
 * the ground when defeated.
 */
function windingOf(
  { pose, root, windUp }: Stage,
  { height, raised, length, sway, girth, taper, ahead = 0.42 }: Winding,
): readonly Coil[] {
  const down = pose.collapse;
  // A head that points toward the player is raised and pulled back. Otherwise it would hide the neck and the body.
  const toward = Math.max(0, root.z[2]) ** 2 * (1 - down);
  return Array.from({ length: LINKS }, (_, index) => {
    const along = index / (LINKS - 1);
    const wave = Math.sin(Math.PI * 2 * (pose.stride + along * 1.25));
    const up = Math.max(0, 1 - along / raised) ** 1.2;
    const radius = girth * (1 - along * (1 - taper));
    const reach = Math.max(0, pose.reach) * up * 0.7;
    return {
      place: placeIn(root, [
        wave * sway * (1 + toward * 0.9) * (0.15 + along),
        radius * 0.86 + (height + windUp * 6 + toward * 3) * up * (1 - down * 0.96) + pose.bob * up,
        length * (ahead - along) +
          up * 1.5 +
          reach +
          down * up * 4 -
          (windUp * 9 + toward * (1 - windUp) * 7) * up,
      ]),
      girth: radius,
    };
  });
}

const tubeOf = (coils: readonly Coil[]) =>
  coils.slice(1).map((coil, index) => rod(coils[index]!.place, coil.place, coils[index]!.girth, coil.girth));

function headOf(stage: Stage, coils: readonly Coil[], tip = 10): Frame {
  return headFrame(stage, { ...stage.root, origin: coils[0]!.place }, tip * (1 - stage.pose.collapse));
}

const backOf = (coils: readonly Coil[]): readonly Vector[] =>
  [1, 4, 7].map((index) => {
    const { place, girth } = coils[index]!;
    return [place[0], place[1] + girth * 0.8, place[2]];
  });

/** A raised neck with a spread hood. */
const paintCobra: DrawBody = (stage) => {
  const { mass, put, pose } = stage;
  const coils = windingOf(stage, {
    height: 17,
    raised: 0.3,
    length: 20,
    sway: 7,
    girth: 3.2,
    taper: 0.3,
    ahead: 0.2,
  });
  mass("body", WORLD, tubeOf(coils.slice(3)), { group: "body", blend: 1 });
  mass("neck", WORLD, tubeOf(coils.slice(0, 5)), { group: "neck", blend: 1 });
  const head = headOf(stage, coils);
  const hood = { ...head, origin: placeIn(head, [0, -5, -1]) };
  const width = 8.4 * (1 - pose.collapse * 0.4) + Math.max(0, pose.spread);
  mass("hood", hood, [ball(0, 0, 0, width, 6.4, 1.9)], {
    group: "hood",
    isCalm: true,
    paint: (x, y, z) => {
      if (z > 0) return Math.abs(x) < 2.2 && Math.abs(((y + 20) % 2.6) - 1.3) < 0.9 ? ACCENT : undefined;
      return Math.abs(Math.hypot(Math.abs(x) - 2.8, y) - 1.5) < 0.7 ? ACCENT : undefined;
    },
  });
  mass("head", head, [ball(0, 0.4, 0, 3.9, 3, 3.7), rod([0, -0.4, 2], [0, -0.8, 4.8], 2.3, 1.8)], {
    group: "head",
    blend: 1.4,
  });
  const tongue = pose.reach > 0 || Math.sin(pose.stride * Math.PI * 4) > 0.6;
  if (tongue && !pose.collapse)
    put("tongue", head, "scarlet", [rod([0, -1.8, 5.6], [0, -2.4, 8.6], 0.5)], {
      group: "tongue",
      weight: 1.6,
    });
  return { head, headRadius: 3.8, eyes: { apart: 0.64, up: 0.24 }, back: backOf(coils) };
};

/** A long, smooth and low body with a fin from the nape to the tail. */
const paintEel: DrawBody = (stage) => {
  const { mass } = stage;
  const coils = windingOf(stage, { height: 8, raised: 0.34, length: 23, sway: 6.4, girth: 3.7, taper: 0.34 });
  const fin = coils.slice(2).map(({ place: [x, y, z], girth }): Vector => [x, y + girth + 1.8, z]);
  mass(
    "fin",
    WORLD,
    fin.slice(1).map((to, index) => rod(fin[index]!, to, 1.5, 1.3)),
    { group: "fin", light: 0.3, paint: () => ACCENT },
  );
  mass("body", WORLD, tubeOf(coils.slice(1)), { group: "body", blend: 1 });
  const end = coils.at(-1)!.place;
  mass("tail", { ...stage.root, origin: end }, [ball(0, 1, -2.4, 0.9, 3.6, 3.6)], {
    group: "fin",
    paint: () => ACCENT,
  });
  const head = headOf(stage, coils, 6);
  mass("head", head, [ball(0, 0.2, 0, 4.4, 3.6, 4.2), rod([0, -0.6, 2], [0, -1, 6], 3, 2.2)], {
    group: "head",
    blend: 1.4,
    isPale: (_x, y) => y < -1.2,
  });
  for (const side of SIDES) {
    mass(`gill${side}`, head, [rod([side * 3.6, -0.6, -1.6], [side * 7, 0.4, -4.4], 1.3, 0.5)], {
      group: `gill${side}`,
      paint: () => ACCENT,
    });
  }
  return { head, headRadius: 4.2, eyes: { apart: 0.7, up: 0.42 }, back: backOf(coils) };
};

/** Steel rings on a bundle of wires, with a plug for a head. */
const paintCable: DrawBody = (stage) => {
  const { mass, put } = stage;
  const coils = windingOf(stage, {
    height: 15,
    raised: 0.36,
    length: 22,
    sway: 7,
    girth: 2.7,
    taper: 0.8,
    ahead: 0.28,
  });
  put("wires", WORLD, "night", tubeOf(coils.map(({ place, girth }) => ({ place, girth: girth * 0.78 }))), {
    group: "wires",
    paint: (x, _y, z) => (Math.abs(((x + z * 0.4 + 60) % 5) - 2.5) < 0.6 ? ACCENT : undefined),
  });
  coils.slice(1).forEach(({ place, girth }, index) => {
    mass(
      `ring${index}`,
      { ...stage.root, origin: place },
      [ball(0, 0, 0, girth * 1.22, girth * 1.22, girth * 0.9)],
      { group: `ring${index}`, light: 0.1 },
    );
  });
  const head = headOf(stage, coils, 4);
  mass(
    "head",
    head,
    [tube([-2.4, 3.4], [3.6, 3.6], [4.4, 4.4], { rounding: 1 }), ball(0, 0, 0.6, 4.4, 3.8, 4.2)],
    { group: "head", blend: 1 },
  );
  for (const [x, y] of [
    [-2.2, 1.6],
    [2.2, 1.6],
    [0, -2.2],
  ] as const) {
    const open = 1 + Math.max(0, stage.pose.reach) * 0.09;
    put(`prong${x}${y}`, head, ACCENT, [rod([x, y, 3.6], [x * open * 1.2, y * open * 1.2, 8], 1, 0.6)], {
      group: `prong${x}${y}`,
      weight: 1.3,
    });
  }
  drawLens(stage, "lens", head, [0, 0.2, 4], 1.9);
  return { head, headRadius: 4.2, back: backOf(coils) };
};

/** A mouth without a face: a ring of teeth at the end of a heavy body. */
const paintMaw: DrawBody = (stage) => {
  const { mass, put, pose } = stage;
  const coils = windingOf(stage, { height: 11, raised: 0.42, length: 19, sway: 4.4, girth: 5.2, taper: 0.5 });
  mass("body", WORLD, tubeOf(coils.slice(3)), { group: "body", blend: 1 });
  mass("neck", WORLD, tubeOf(coils.slice(0, 5)), { group: "neck", blend: 1 });
  const head = headOf(stage, coils, 14);
  const open = 4.4 + Math.max(0, pose.reach) * 0.14 + Math.max(0, pose.spread) - pose.collapse * 2.4;
  mass("head", head, [ball(0, 0, 0, 6.2, 6, 5)], { group: "head" });
  put("throat", head, "scarlet", [ball(0, 0, 2.6, open, open, 3.2)], {
    group: "throat",
    steps: [-0.2, 0.5, 1.2, 2],
    paint: (x, y) => (Math.hypot(x, y) < open * 0.56 ? "ink" : undefined),
  });
  const teeth = Array.from({ length: 7 }, (_, index) => {
    const angle = (index / 7) * Math.PI * 2 + 0.4;
    const at = (radius: number, z: number): Vector => [Math.sin(angle) * radius, Math.cos(angle) * radius, z];
    return rod(at(open + 0.7, 4), at(open * 0.5, 6), 1.1, 0.3);
  });
  put("teeth", head, "bone", teeth, { group: "teeth", weight: 1.3, light: 0.3 });
  return { head, headRadius: 6, back: backOf(coils) };
};

/** A worm whose head has opened into a flower. */
const paintBloom: DrawBody = (stage) => {
  const { mass, put, pose } = stage;
  const coils = windingOf(stage, {
    height: 15,
    raised: 0.36,
    length: 20,
    sway: 6,
    girth: 3.2,
    taper: 0.5,
    ahead: 0.3,
  });
  mass("body", WORLD, tubeOf(coils), { group: "body", blend: 1 });
  const head = headOf(stage, coils, 16);
  const open = 1 + Math.max(0, pose.spread) * 0.12 - pose.collapse * 0.4;
  for (let petal = 0; petal < 6; petal++) {
    const angle = (petal / 6) * Math.PI * 2 + 0.52;
    const [x, y] = [Math.sin(angle), Math.cos(angle)];
    put(
      `petal${petal}`,
      head,
      ACCENT,
      [rod([x * 3, y * 3, 0], [x * 8.4 * open, y * 7.6 * open, 2.4 - open * 2], 2.6, 1.5)],
      { group: `petal${petal}`, light: y * 0.16 },
    );
  }
  mass("head", head, [ball(0, 0, 0.8, 4.3, 4.1, 3.4)], { group: "head" });
  return { head, headRadius: 4.2, eyes: { apart: 0.48, up: 0.14 }, back: backOf(coils) } satisfies Anatomy;
};

export const SERPENTS = {
  cobra: paintCobra,
  eel: paintEel,
  cable: paintCable,
  maw: paintMaw,
  bloom: paintBloom,
} satisfies Record<string, DrawBody>;
