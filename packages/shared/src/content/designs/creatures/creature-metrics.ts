import type { CreatureBody, CreatureDesign, CreatureSize } from "./creature-design";

/** A body's proportions, in pixels except for the two counts. */
export interface CreatureMetrics {
  readonly halfWidth: number;
  readonly height: number;
  /** The gap between the ground and a body that flies. */
  readonly hover: number;
  /** Thickness of legs, arms and tails. */
  readonly limb: number;
  readonly limbsPerSide: number;
  /** Number of bodies in a swarm. */
  readonly members: number;
}

export const SIZE_SCALE: Readonly<Record<CreatureSize, number>> = { small: 0.68, medium: 1, large: 1.34 };

const metrics = (
  halfWidth: number,
  height: number,
  { hover = 0, limb = 0, limbsPerSide = 0, members = 1 }: Partial<CreatureMetrics> = {},
): CreatureMetrics => ({ halfWidth, height, hover, limb, limbsPerSide, members });

const MEDIUM: Readonly<Record<CreatureBody, CreatureMetrics>> = {
  blob: metrics(10, 13),
  quadruped: metrics(11, 11, { limb: 2.5, limbsPerSide: 2 }),
  flyer: metrics(6, 9, { hover: 12, limb: 2, limbsPerSide: 1 }),
  crawler: metrics(9, 8, { limb: 1.6, limbsPerSide: 3 }),
  serpent: metrics(6, 10),
  hulk: metrics(12, 22, { limb: 4.5, limbsPerSide: 1 }),
  swarm: metrics(4, 5, { limb: 1.2, members: 5 }),
  floater: metrics(8, 10, { hover: 10, limb: 1.4, limbsPerSide: 3 }),
};

export function creatureMetrics({ body, size }: Pick<CreatureDesign, "body" | "size">): CreatureMetrics {
  const medium = MEDIUM[body];
  const scale = SIZE_SCALE[size];
  return {
    ...medium,
    halfWidth: medium.halfWidth * scale,
    height: medium.height * scale,
    hover: medium.hover * scale,
    limb: Math.max(1, medium.limb * scale),
  };
}
