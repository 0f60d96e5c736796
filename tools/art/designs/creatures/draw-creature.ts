import type { CreatureBody, CreatureDesign } from "@halvane/shared/content/designs/creatures/creature-design";
import { creatureMetrics } from "@halvane/shared/content/designs/creatures/creature-metrics";
import { creaturePose } from "@halvane/shared/content/designs/creatures/creature-poses";
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { type Heading, headingFrame } from "../../figures/heading";
import { TURN_TO_LIE } from "../../figures/quadruped";
import type { Part, View } from "../../figures/render/part";
import { renderParts } from "../../figures/render/render";
import type { DrawFrame } from "../../figures/sheets";
import { childFrame, WORLD } from "../../figures/solid/vectors";
import { colorDrawing, type DesignColors } from "../colors";
import { drawGeneratedSheet } from "../sheet";
import { paintBlob } from "./bodies/blob";
import { paintCrawler } from "./bodies/crawler";
import { paintFloater } from "./bodies/floater";
import { paintFlyer } from "./bodies/flyer";
import { paintHulk } from "./bodies/hulk";
import { paintQuadruped } from "./bodies/quadruped";
import { paintSerpent } from "./bodies/serpent";
import { paintSwarm } from "./bodies/swarm";
import { eyeStamps, growFeature } from "./features";
import type { Anatomy, DrawBody, Stage } from "./stage";
import { skinOf } from "./surfaces";

const BODY_PAINTERS: Readonly<Record<CreatureBody, DrawBody>> = {
  blob: paintBlob,
  quadruped: paintQuadruped,
  flyer: paintFlyer,
  crawler: paintCrawler,
  serpent: paintSerpent,
  hulk: paintHulk,
  swarm: paintSwarm,
  floater: paintFloater,
};

/**
 * How many half widths a body stands behind the middle of its frame. Feet that reach out toward the player would
 * otherwise leave the frame at its lower edge.
 */
const SET_BACK: Readonly<Partial<Record<CreatureBody, number>>> = {
  quadruped: 0.7,
  crawler: 1.3,
  serpent: 1.3,
};

function drawCreatureFrame(
  design: CreatureDesign,
  action: string,
  frame: number,
  count: number,
  heading: Heading,
  view: Omit<View, "zoom">,
): ImageBuffer {
  const parts: Part[] = [];
  const skin = skinOf(design);
  const pose = creaturePose(design.body, action, frame, count);
  const metrics = creatureMetrics(design);
  const stage: Stage = {
    design,
    metrics,
    pose,
    root: childFrame(
      headingFrame(heading, [0, 0, -metrics.halfWidth * (SET_BACK[design.body] ?? 0.5)]),
      [0, 0, pose.lean + pose.reach * 0.6],
      {
        y: TURN_TO_LIE[heading] * pose.collapse,
      },
    ),
    step: action === "walk" || action === "run" ? frame / count : undefined,
    put: (id, place, ramp, solids, options) => parts.push({ id, frame: place, ramp, solids, ...options }),
    mass: (id, place, solids, options) =>
      parts.push({
        id,
        frame: place,
        ramp: skin.ramp,
        solids: solids.map(skin.shape),
        ...options,
        ...skin.options,
        paint: (x, y, z) => skin.options.paint?.(x, y, z) ?? options?.paint?.(x, y, z),
      }),
    limb: (id, solids, options) =>
      parts.push({
        id,
        frame: WORLD,
        ramp: skin.ramp,
        solids,
        hasNoOutline: skin.options.hasNoOutline,
        light: -0.12,
        ...options,
      }),
  };
  const drawn = BODY_PAINTERS[design.body](stage);
  const bodies: readonly Anatomy[] = "head" in drawn ? [drawn] : drawn;
  const idOf = (index: number) => (bodies.length > 1 ? `member${index}` : "head");
  bodies.forEach((anatomy, index) => {
    growFeature(stage, anatomy, idOf(index));
  });
  const eyes = bodies.flatMap((anatomy, index) => eyeStamps(stage, anatomy, idOf(index), view));
  return renderParts(parts, { ...view, zoom: 1 }, eyes);
}

/** Draws a design's frames in marks, which `creatureColors` exchanges for its colours. */
export const drawCreature =
  (design: CreatureDesign): DrawFrame =>
  (...frame) =>
    drawCreatureFrame(design, ...frame);

export const creatureColors = ({ color, accent, outline }: CreatureDesign): DesignColors => ({
  materials: { "own-body": color, "own-accessory": accent },
  outline,
});

/** The finished sheet of a design. */
export const creatureSheet = (design: CreatureDesign): ImageBuffer =>
  colorDrawing(drawGeneratedSheet(drawCreature(design)), creatureColors(design));
