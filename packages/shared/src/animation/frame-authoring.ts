import type { AnimationBox, AnimationClip, AnimationFrame } from "../model/animations";
import type { HitShape } from "../model/hit-shapes";
import type { Point } from "../model/identifiers";
import { createId } from "../model/record-ids";

/** Every function here changes the frame or clip that it is given. */

const PROJECTILE_ORIGIN = "arrow-origin";
/** A little ahead of a figure's chest. */
const NEW_POINT = { x: 20, y: -20 };
const NEW_ATTACK = { x: 24, y: -16, width: 28, height: 24 };
const RELEASE = { speed: 360, lifetimeMs: 1800 };

export interface CellSize {
  frameWidth: number;
  frameHeight: number;
}

/** Beside a small figure too: what lies further out than its cell is large counts as a mistake. */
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

/** Another shape begins at its usual size, where the box was. */
export function reshaped({ x, y }: HitShape, shape: HitShape["shape"]): HitShape {
  return shape === "circle" ? { shape, x, y, radius: 12 } : { shape, x, y, width: 24, height: 24 };
}

/** Gives every frame of the clip these body and hurt boxes in place of its own. */
export function setBodyAndHurtBoxes(clip: AnimationClip, boxes: readonly AnimationBox[]): void {
  for (const frame of clip.frames) {
    const others = frame.boxes.filter((box) => !isBodyOrHurt(box));
    frame.boxes = [...others, ...structuredClone(boxes)];
  }
}

/** A point's name as it is stored: small letters, digits and single dashes between them. */
export function pointName(text: string): string {
  const name = text
    .toLowerCase()
    .replace(/[^a-z0-9-]/g, "")
    .replace(/-+/g, "-")
    .replace(/^-|-$/g, "");
  return name || "point";
}

/** The frame's events follow the point, unless another one still has the name that they use. */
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

/** Lets a projectile go from the bow or the hand; a frame that has neither gets a point for it. */
export function addProjectileRelease(frame: AnimationFrame, assetId: string, cell: CellSize): void {
  const named = (name: string) => frame.attachments.find(({ id }) => id === name)?.id;
  let attachmentId = named(PROJECTILE_ORIGIN) ?? named("main-hand");
  if (!attachmentId) {
    addPoint(frame, cell);
    attachmentId = PROJECTILE_ORIGIN;
  }
  frame.events.push({ type: "projectile", assetId, attachmentId, ...RELEASE });
}
