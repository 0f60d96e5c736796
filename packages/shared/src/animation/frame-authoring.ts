import type { AnimationBox, AnimationClip, AnimationFrame } from "../model/animations";
import type { HitShape } from "../model/hit-shapes";
import type { Point } from "../model/identifiers";
import { createId } from "../model/record-ids";

// In this file, functions without a return value change the given frame or clip in place.

const PROJECTILE_ORIGIN = "arrow-origin";
/** Slightly in front of a character's chest. */
const NEW_POINT = { x: 20, y: -20 };
const NEW_ATTACK = { x: 24, y: -16, width: 28, height: 24 };
const RELEASE = { speed: 360, lifetimeMs: 1800 };

export interface CellSize {
  frameWidth: number;
  frameHeight: number;
}

/**
 * Keeps a new box or point close to small characters: validation reports anything further out than the size of the
 * cell.
 */
const besideFigure = ({ x, y }: Point, { frameWidth, frameHeight }: CellSize): Point => ({
  x: Math.min(x, frameWidth),
  y: Math.max(y, -frameHeight),
});

export function addAttackBox(frame: AnimationFrame, cell: CellSize): void {
  frame.boxes.push({
    id: createId("box"),
    kind: "attack",
    damageMultiplier: 1,
    shape: { shape: "rectangle", ...NEW_ATTACK, ...besideFigure(NEW_ATTACK, cell) },
  });
}

export const isBodyOrHurt = ({ kind }: AnimationBox) => kind === "body" || kind === "hurt";

/** Changes a box to a different shape, which has its default size and the old position. */
export function changeShape({ x, y }: HitShape, shape: HitShape["shape"]): HitShape {
  return shape === "circle" ? { shape, x, y, radius: 12 } : { shape, x, y, width: 24, height: 24 };
}

/** Replaces the body and hurt boxes in every frame of the clip. */
export function setBodyAndHurtBoxes(clip: AnimationClip, boxes: readonly AnimationBox[]): void {
  for (const frame of clip.frames) {
    const others = frame.boxes.filter((box) => !isBodyOrHurt(box));
    frame.boxes = [...others, ...structuredClone(boxes)];
  }
}

/** Converts a point's name to lowercase and removes everything except letters, digits and single dashes. */
export function pointName(text: string): string {
  const name = text
    .toLowerCase()
    .replace(/[^a-z0-9-]/g, "")
    .replace(/-+/g, "-")
    .replace(/^-|-$/g, "");
  return name || "point";
}

/** Renames a point and updates the frame's events, unless another point still has the old name. */
export function renamePoint(frame: AnimationFrame, position: number, name: string): void {
  const point = frame.attachments[position];
  if (!point) return;
  const previous = point.id;
  point.id = name;
  if (frame.attachments.some(({ id }) => id === previous)) return;
  for (const event of frame.events) {
    if ("attachmentId" in event && event.attachmentId === previous) event.attachmentId = name;
  }
}

export function addPoint(frame: AnimationFrame, cell: CellSize): void {
  const isTaken = (name: string) => frame.attachments.some(({ id }) => id === name);
  let id = PROJECTILE_ORIGIN;
  for (let number = 2; isTaken(id); number += 1) id = `${PROJECTILE_ORIGIN}-${number}`;
  frame.attachments.push({ id, ...besideFigure(NEW_POINT, cell) });
}

/** Adds an event that releases a projectile from the bow or hand. If the frame has neither point, one is added. */
export function addProjectileRelease(frame: AnimationFrame, assetId: string, cell: CellSize): void {
  const named = (name: string) => frame.attachments.find(({ id }) => id === name)?.id;
  let attachmentId = named(PROJECTILE_ORIGIN) ?? named("main-hand");
  if (!attachmentId) {
    addPoint(frame, cell);
    attachmentId = PROJECTILE_ORIGIN;
  }
  frame.events.push({ type: "projectile", assetId, attachmentId, ...RELEASE });
}
