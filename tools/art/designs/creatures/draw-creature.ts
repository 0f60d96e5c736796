/*
 * Turns a creature design into images, one frame at a time, and colors the finished sheet. For
 * each frame, the pose and heading give a root frame, and a stage collects the parts that the
 * breed's painter adds. The painter returns where the heads are, so features and eyes can come
 * only after it. Swarm breeds leave early and are drawn by a function of their own.
 */
import type {
  CreatureBody,
  CreatureDesign,
  CreatureSize,
} from "@halvane/shared/content/designs/creatures/creature-design";
import { creaturePose } from "@halvane/shared/content/designs/creatures/creature-poses";
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { type Heading, headingFrame } from "../../figures/heading";
import { TURN_TO_LIE } from "../../figures/quadruped";
import type { Part, View } from "../../figures/render/part";
import { renderParts } from "../../figures/render/render";
import type { DrawFrame } from "../../figures/sheets";
import { childFrame, WORLD } from "../../figures/solid/vectors";
import { colorDrawing, type DesignColors } from "../colors";
import { drawGeneratedSheet, type SheetGrid } from "../sheet";
import { type BreedName, breedOf } from "./breeds";
import { eyeStamps, growFeature } from "./features";
import { PAINTERS } from "./painters";
import type { Anatomy, Stage } from "./stage";
import { skinOf } from "./surfaces";
import { drawSwarmFrame, isSwarm } from "./swarm/swarms";

const ZOOM: Readonly<Record<CreatureSize, number>> = { small: 0.9, medium: 1, large: 1.18 };

/** How far a body is behind the center of its frame, so that limbs that reach toward the player aren't cut off. */
const SET_BACK: Readonly<Record<CreatureBody, number>> = {
  blob: 8,
  quadruped: 9.4,
  flyer: 3,
  crawler: 10,
  serpent: 12,
  hulk: 11.4,
  swarm: 13.4,
  floater: 3,
};

/** How many pixels a creature moves back before an attack, so that players see the attack coming. */
const DRAWN_BACK = 4;

function drawCreatureFrame(
  design: CreatureDesign,
  breed: BreedName,
  action: string,
  frame: number,
  count: number,
  heading: Heading,
  view: Omit<View, "zoom">,
): ImageBuffer {
  const pose = creaturePose(design.body, action, frame, count);
  const windUp = action === "attack" && frame === 0 ? 1 : 0;
  // Progress through the step cycle, such as 2 / 8 = 0.25, or undefined in actions without steps.
  const step = action === "walk" || action === "run" ? frame / count : undefined;
  if (isSwarm(breed)) return drawSwarmFrame(breed, { pose, step, windUp, heading }, view);

  const parts: Part[] = [];
  const skin = skinOf(design);
  const zoom = ZOOM[design.size];
  // In the first frame of an attack, windUp is 1 and takes DRAWN_BACK off the forward offset. The
  // turn around y grows with the collapse.
  const root = childFrame(
    headingFrame(heading, [0, 0, -SET_BACK[design.body]]),
    [0, 0, pose.lean + pose.reach * 0.6 - windUp * DRAWN_BACK],
    { y: TURN_TO_LIE[heading] * pose.collapse },
  );
  // One image pixel in model units is 1 / zoom, about 1.11 for a small creature, so painters can
  // snap bodies to whole pixels.
  const stage: Stage = {
    design,
    pose,
    root,
    windUp,
    pixel: 1 / zoom,
    step,
    put: (id, place, ramp, solids, options) => parts.push({ id, frame: place, ramp, solids, ...options }),
    // Unlike put, this sends the solids and options through the skin, so the design's surface can
    // change them.
    mass: (id, place, solids, options) =>
      parts.push({
        id,
        frame: place,
        ramp: skin.ramp,
        solids: solids.map(skin.shape),
        ...skin.over(options),
      }),
    // The points must be in world space already. The options come last, so a caller can override
    // the light and outline.
    limb: (id, solids, options) =>
      parts.push({
        id,
        frame: WORLD,
        ramp: skin.ramp,
        solids,
        hasNoOutline: skin.hasNoOutline,
        light: -0.12,
        ...options,
      }),
  };
  const drawn = PAINTERS[breed](stage);
  const bodies: readonly Anatomy[] = "head" in drawn ? [drawn] : drawn;
  // Eyes are stamped on the part with this id, so a painter that returns one body with eyes must
  // call its face part "head".
  const idOf = (index: number) => (bodies.length > 1 ? `member${index}` : "head");
  bodies.forEach((anatomy, index) => {
    growFeature(stage, anatomy, idOf(index));
  });
  const eyes = bodies.flatMap((anatomy, index) => eyeStamps(stage, anatomy, idOf(index), { ...view, zoom }));
  return renderParts(parts, { ...view, zoom }, eyes);
}

/** Draws the frames of a design in placeholder colors, which `creatureColors` replaces. */
export const drawCreature =
  (design: CreatureDesign, breed = breedOf(design)): DrawFrame =>
  (...frame) =>
    drawCreatureFrame(design, breed, ...frame);

export const creatureColors = ({ color, accent, outline }: CreatureDesign): DesignColors => ({
  materials: { "own-body": color, "own-accessory": accent },
  outline,
});

/** Draws the sheet of a design in its colors. */
export const creatureSheet = (design: CreatureDesign, breed?: BreedName, grid?: SheetGrid): ImageBuffer =>
  colorDrawing(drawGeneratedSheet(drawCreature(design, breed), grid), creatureColors(design));
