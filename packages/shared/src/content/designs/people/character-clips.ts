/*
 * Builds a person's clips by handing the shared generator callbacks for what differs between
 * figures. For each frame the generator passes direction, action, index and count; these select a
 * pose, the pose moves the anchors, and the anchors become attachment points.
 */
import type { AnimationBox, AnimationClip, AttachmentPoint } from "../../../model/animations";
import { directionVector8, type VisualDirection } from "../../../model/directions";
import { rectangleBox } from "../../starter/figures/cast-geometry";
import { humanoidBodyBoxes } from "../../starter/figures/starter-clips";
import { wholePixels } from "../../starter/figures/whole-pixels";
import { characterAnchors } from "./character-anchors";
import type { CharacterDesign } from "./character-design";
import { characterPose } from "./character-poses";
import { attachmentsAt, type ClipRequest, generatedClips } from "./generated-clips";

/** The hit box of a generated character's attack. */
export function attackBox(direction: VisualDirection): AnimationBox {
  // South-west gives about (-0.71, 0.71), so the box lands at x -6 and y -14, and east gives (8,
  // -19).
  const { x, y } = directionVector8(direction);
  return rectangleBox("primary-attack", "attack", [wholePixels(x * 8), Math.round(-19 + y * 7), 14, 14]);
}

/**
 * The zero origin makes positions relative to the feet, as `attachmentsAt` expects.
 */
export const frameAttachments = (
  design: CharacterDesign,
  direction: VisualDirection,
  action: string,
  frame: number,
  count: number,
): AttachmentPoint[] =>
  attachmentsAt(
    characterAnchors(design, direction, characterPose(action, frame, count), { originX: 0, originY: 0 }),
  );

export const characterClips = ({ design, ...request }: ClipRequest<CharacterDesign>): AnimationClip[] =>
  generatedClips(request, {
    attachments: (...frame) => frameAttachments(design, ...frame),
    bodyBoxes: humanoidBodyBoxes,
    attackBox,
    hasFootsteps: true,
    tags: ["generated-character"],
  });
