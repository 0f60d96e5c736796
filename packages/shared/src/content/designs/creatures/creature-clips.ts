/*
 * Turns a creature design into animation clips and a sheet asset by feeding creature geometry to
 * the generators in the people folder. Attachment points follow the pose of each frame, while the
 * hurt and attack boxes come from the size metrics and ignore the pose. Coordinates are relative
 * to the feet, with negative y upward.
 */
import type { AnimationBox, AnimationClip, AttachmentPoint } from "../../../model/animations";
import type { Asset } from "../../../model/assets";
import { directionVector8, type VisualDirection } from "../../../model/directions";
import { rectangleBox } from "../../starter/figures/cast-geometry";
import { wholePixels } from "../../starter/figures/whole-pixels";
import { characterSheetAsset, type SheetRequest } from "../people/generated-assets";
import { attachmentsAt, type ClipRequest, generatedClips } from "../people/generated-clips";
import type { CreatureBody, CreatureDesign } from "./creature-design";
import { creatureMetrics } from "./creature-metrics";
import { creatureAnchors } from "./creature-parts";
import { creaturePose } from "./creature-poses";

/**
 * The zero origin replaces the default of `creatureAnchors`, which would shift the points by the
 * position of the feet in a frame.
 */
export const creatureFrameAttachments = (
  design: CreatureDesign,
  direction: VisualDirection,
  action: string,
  frame: number,
  count: number,
): AttachmentPoint[] =>
  attachmentsAt(
    creatureAnchors(design, direction, creaturePose(design.body, action, frame, count), {
      originX: 0,
      originY: 0,
    }),
  );

export function creatureBodyBoxes(design: CreatureDesign): AnimationBox[] {
  const { halfWidth, height, hover } = creatureMetrics(design);
  // Hover counts as height, so a medium flyer gets 1.4 * (9 + 12) = 29.4, rounded to 29. The
  // minimum of 6 keeps tiny bodies hittable.
  const tall = Math.max(6, Math.round(1.4 * (height + hover)));
  return [
    rectangleBox("body", "hurt", [0, -Math.round(tall / 2), Math.max(6, Math.round(2 * halfWidth)), tall]),
  ];
}

export function creatureAttackBox(design: CreatureDesign, direction: VisualDirection): AnimationBox {
  const { halfWidth, height, hover } = creatureMetrics(design);
  const { x, y } = directionVector8(direction);
  const reach = Math.round(0.9 * halfWidth);
  const side = Math.round(Math.max(10, 1.4 * halfWidth));
  // Vertical reach is shortened to 70 %. For a medium quadruped facing southeast, reach is 10, so
  // x is about 7 and y is -7.7 + 4.95, rounded to -3.
  return rectangleBox("primary-attack", "attack", [
    wholePixels(x * reach),
    wholePixels(-0.7 * (height + hover) + 0.7 * y * reach),
    side,
    side,
  ]);
}

/**
 * Bodies that don't touch the ground, so their clips get no footsteps.
 */
const AIRBORNE: ReadonlySet<CreatureBody> = new Set(["flyer", "floater"]);

export const creatureClips = ({ design, ...request }: ClipRequest<CreatureDesign>): AnimationClip[] =>
  generatedClips(request, {
    attachments: (...frame) => creatureFrameAttachments(design, ...frame),
    bodyBoxes: () => creatureBodyBoxes(design),
    attackBox: (direction) => creatureAttackBox(design, direction),
    hasFootsteps: !AIRBORNE.has(design.body),
    tags: ["generated-creature", design.body],
  });

export const creatureSheetAsset = ({
  body,
  ...request
}: SheetRequest & { readonly body: CreatureBody }): Asset => ({
  ...characterSheetAsset(request),
  tags: ["generated-creature", body, "eight-direction"],
});
