import type { CreaturePose } from "@halvane/shared/content/designs/creatures/creature-poses";
import { createImage, type ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { withOutline } from "../../../drawing/outline";
import { INK, RAMPS } from "../../../drawing/palette";
import { pastePicture, setPixel } from "../../../drawing/picture";
import type { Heading } from "../../../figures/heading";
import type { View } from "../../../figures/render/part";
import { BOT, LADEN_RATS, PIGEON, RAT, ROACH, type SmallAnimal, SPORE } from "./animals";

/** Position of a member in pixels: beside and ahead of the center, and above the ground. */
type Place = readonly [beside: number, ahead: number, above: number];

interface Swarm {
  readonly animals: readonly SmallAnimal[];
  readonly places: readonly Place[];
  /** Whether the swarm is in the air. Its members then have the same positions on the screen for every heading. */
  readonly isFlying?: boolean;
}

/** The state of a swarm in one frame. */
export interface SwarmMoment {
  readonly pose: CreaturePose;
  /** Phase of a walk or run, from 0 to 1; undefined in all other actions. */
  readonly step?: number;
  /** 1 during the wind-up of an attack, otherwise 0. */
  readonly windUp: number;
  readonly heading: Heading;
}

/** Vertical scale of the ground, because of the camera's angle. */
const FORESHORTENED = 0.62;
/** Height of a swarm's center above the feet of other creatures, so that the whole swarm fits into its frame. */
const MIDDLE = 12;

/** The visible side of an animal for each heading, and how far its nose points down or up the screen. */
const SIGHTS = [
  { side: "front", slope: 0 },
  { side: "side", slope: 0.26 },
  { side: "side", slope: 0 },
  { side: "side", slope: -0.26 },
  { side: "back", slope: 0 },
  { side: "side", slope: -0.26, isMirrored: true },
  { side: "side", slope: 0, isMirrored: true },
  { side: "side", slope: 0.26, isMirrored: true },
] as const;

/** Draws an animal with its outline: the darkest tone of its body on the lit side, otherwise ink. */
function drawAnimal(
  { letters, ...sides }: SmallAnimal,
  heading: Heading,
  step: 0 | 1,
  isOnItsBack: boolean,
): ImageBuffer {
  const sight = SIGHTS[heading];
  const upright = sides[sight.side][step];
  const rows = isOnItsBack ? [...upright].reverse() : upright;
  const width = Math.max(...rows.map((row) => row.length));
  const drop = Math.ceil(Math.abs(sight.slope) * width);
  const image = createImage(width + 2, rows.length + drop + 2);
  rows.forEach((row, y) => {
    [...row].forEach((mark, x) => {
      if (mark === ".") return;
      const [ramp, level] = letters[mark] ?? ["own-body" as const, Number(mark)];
      const sunk = Math.round((sight.slope > 0 ? width - 1 - x : x) * Math.abs(sight.slope));
      const column = "isMirrored" in sight ? width - 1 - x : x;
      setPixel(image, column + 1, y + sunk + 1, ramp === "ink" ? INK : RAMPS[ramp][level]!);
    });
  });
  return withOutline(image, INK, RAMPS["own-body"][0]);
}

/**
 * Draws a swarm, which spreads and contracts. Before an attack, it gathers and rises, with one member in front. When
 * it is defeated, its members fall one by one.
 */
function drawSwarm(
  { animals, places, isFlying = false }: Swarm,
  { pose, step, windUp, heading }: SwarmMoment,
  view: Omit<View, "zoom">,
): ImageBuffer {
  const angle = (heading * Math.PI) / 4;
  const spread = 0.88 + pose.scatter * 0.24 - windUp * 0.4;
  const members = places.map(([beside, ahead, above], index) => {
    const phase = (step ?? pose.stride) * Math.PI * 2 + index * 2.1;
    const isDown = pose.collapse * (places.length + 1) > index + 1.2;
    const lunge = pose.lean - windUp * 3 + Math.max(0, pose.reach) * (index === 0 ? 0.9 : 0.5);
    const forward = isDown ? 0 : lunge;
    const turn = isFlying ? 0 : angle;
    const hover = isFlying
      ? Math.sin(phase) * 1.6 + pose.bob
      : step === undefined
        ? 0
        : Math.max(0, Math.sin(phase));
    return {
      right: (beside * Math.cos(turn) - ahead * Math.sin(turn)) * spread - forward * Math.sin(angle),
      nearness: (beside * Math.sin(turn) + ahead * Math.cos(turn)) * spread + forward * Math.cos(angle),
      height: isDown ? Math.min(above, 0) : above + hover + windUp * 4,
      picture: drawAnimal(
        animals[index % animals.length]!,
        heading,
        Math.sin(phase * (isFlying ? 2 : 1)) > 0 ? 1 : 0,
        isDown,
      ),
    };
  });
  const image = createImage(view.width, view.height);
  for (const { right, nearness, height, picture } of members.sort((a, b) => a.nearness - b.nearness)) {
    const left = view.originX + right - picture.width / 2;
    const bottom = view.originY - MIDDLE + nearness * FORESHORTENED - height;
    pastePicture(image, picture, Math.round(left), Math.round(bottom - picture.height / 2));
  }
  return image;
}

/** The members are close together, so that an attack on the swarm's center hits them. */
const ON_THE_GROUND: readonly Place[] = [
  [1, 10, 0],
  [-9, 1, 0],
  [9, -1, 0],
  [0, -10, 0],
];
const IN_THE_AIR: readonly Place[] = [
  [0, 9, -1],
  [-9, 0, 5],
  [9, -3, 3],
  [0, -10, 9],
];

const SWARMS = {
  rats: { animals: [RAT], places: ON_THE_GROUND },
  /** Rats that climb over each other. */
  ratPile: {
    animals: [RAT],
    places: [
      [-6, 10, 0],
      [8, 8, 0],
      [0, 1, 7],
      [-10, -4, 0],
      [9, -5, 0],
    ],
  },
  packRats: { animals: LADEN_RATS, places: ON_THE_GROUND },
  birds: { animals: [PIGEON], places: IN_THE_AIR, isFlying: true },
  bots: { animals: [BOT], places: IN_THE_AIR, isFlying: true },
  spores: { animals: [SPORE], places: IN_THE_AIR, isFlying: true },
  roaches: { animals: [ROACH], places: ON_THE_GROUND },
} satisfies Record<string, Swarm>;

export type SwarmName = keyof typeof SWARMS;
export const isSwarm = (breed: string): breed is SwarmName => Object.hasOwn(SWARMS, breed);
export const drawSwarmFrame = (name: SwarmName, moment: SwarmMoment, view: Omit<View, "zoom">): ImageBuffer =>
  drawSwarm(SWARMS[name], moment, view);
