import { BLOBS } from "./blob/blobs";
import type { BreedName } from "./breeds";
import { VERMIN } from "./crawler/vermin";
import { paintWalker } from "./crawler/walker";
import { FLOATERS } from "./floater/floaters";
import { FLYING_ANIMALS } from "./flyer/animals";
import { DRONES } from "./flyer/drones";
import { MECHS } from "./hulk/mechs";
import { STONES } from "./hulk/stones";
import { BONE_PAINTERS } from "./quadruped/bones";
import { paintFrame } from "./quadruped/frame";
import { HOUND_PAINTERS } from "./quadruped/hounds";
import { SERPENTS } from "./serpent/serpents";
import type { DrawBody } from "./stage";
import type { SwarmName } from "./swarm/swarms";

/** Draw functions for all breeds made of solids. `swarm/swarms.ts` draws the others. */
export const PAINTERS: Readonly<Record<Exclude<BreedName, SwarmName>, DrawBody>> = {
  ...BLOBS,
  ...HOUND_PAINTERS,
  ...BONE_PAINTERS,
  frame: paintFrame,
  ...FLYING_ANIMALS,
  ...DRONES,
  ...VERMIN,
  walker: paintWalker,
  ...SERPENTS,
  ...STONES,
  ...MECHS,
  ...FLOATERS,
};
