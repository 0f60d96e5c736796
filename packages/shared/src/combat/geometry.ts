import type { AnimationBox, AnimationClip, AnimationFrame, AttachmentPoint } from "../model/animations";
import { directionVector8 } from "../model/directions";
import type { Point } from "../model/identifiers";
import { memoize } from "../model/memoize";

type BoxKind = AnimationBox["kind"];

const NO_BOXES: readonly AnimationBox[] = [];
const sortedBoxes = memoize((_frame: AnimationFrame): Partial<Record<BoxKind, AnimationBox[]>> => ({}));

/** The frame's boxes of one kind. They are cached, because battles need them in every frame of the game. */
export function frameBoxes(frame: AnimationFrame | undefined, kind: BoxKind): readonly AnimationBox[] {
  if (!frame) return NO_BOXES;
  const sorted = sortedBoxes(frame);
  sorted[kind] ??= frame.boxes.filter((box) => box.kind === kind);
  return sorted[kind];
}

/** The attachment point relative to the feet. */
export function frameAttachment(frame: AnimationFrame | undefined, attachmentId: string): Point | undefined {
  const point = frame?.attachments.find((attachment) => attachment.id === attachmentId);
  return point && { x: point.x, y: point.y };
}

/** The attachment point in map pixels. */
export function attachmentWorld(
  frame: AnimationFrame | undefined,
  attachmentId: string,
  originX: number,
  originY: number,
  scale = 1,
): Point | undefined {
  const point = frameAttachment(frame, attachmentId);
  return point && { x: originX + point.x * scale, y: originY + point.y * scale };
}

/** How far the clip's attack boxes reach in front of the feet, before scaling. */
export const clipAttackReach = (clip: AnimationClip | undefined): number => (clip ? attackReach(clip) : 0);

const attackReach = memoize((clip: AnimationClip) => {
  const ahead = directionVector8(clip.direction);
  const reachOf = ({ shape }: AnimationBox) => {
    const center = shape.x * ahead.x + shape.y * ahead.y;
    if (shape.shape === "circle") return center + shape.radius;
    return center + (shape.width / 2) * Math.abs(ahead.x) + (shape.height / 2) * Math.abs(ahead.y);
  };
  const boxes = clip.frames.flatMap((frame) => frameBoxes(frame, "attack"));
  return boxes.reduce((reach, box) => Math.max(reach, reachOf(box)), 0);
});

/** The default boxes and attachment points for a new character frame of this size. */
export function characterFrameDefaults(
  frameWidth: number,
  frameHeight: number,
): { boxes: AnimationBox[]; attachments: AttachmentPoint[] } {
  const bodyWidth = Math.max(6, Math.round(frameWidth * 0.27));
  const bodyHeight = Math.max(6, Math.round(frameHeight * 0.18));
  const hurtWidth = Math.max(bodyWidth, Math.round(frameWidth * 0.36));
  const hurtHeight = Math.max(12, Math.round(frameHeight * 0.62));
  return {
    boxes: [standingBox("body", bodyWidth, bodyHeight), standingBox("hurt", hurtWidth, hurtHeight)],
    attachments: [
      { id: "feet", x: 0, y: 0 },
      { id: "main-hand", x: Math.round(frameWidth * 0.12), y: -Math.round(frameHeight * 0.3) },
    ],
  };
}

const standingHurtBoxes = new Map<string, readonly AnimationBox[]>();

/** The hurt boxes for a picture without any: those of a standing character. */
export function defaultHurtBoxes(width: number, height: number): readonly AnimationBox[] {
  const size = `${width}×${height}`;
  let boxes = standingHurtBoxes.get(size);
  if (!boxes) {
    boxes = characterFrameDefaults(width, height).boxes.filter(({ kind }) => kind === "hurt");
    standingHurtBoxes.set(size, boxes);
  }
  return boxes;
}

function standingBox(kind: "body" | "hurt", width: number, height: number): AnimationBox {
  const shape = { shape: "rectangle" as const, x: 0, y: -height / 2, width, height };
  return { id: kind, kind, damageMultiplier: 1, shape };
}
