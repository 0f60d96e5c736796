import type { Point } from "@halvane/shared/model/identifiers";
import type Phaser from "phaser";
import { type EntitySprite, type EventObject, entryBody } from "../../core/game-world";

/** A rectangle in world pixels, from its upper left corner. */
export interface Box {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** Touching bodies may overlap by less than this, because numbers are rounded. */
export const NOISE_PIXELS = 0.01;
const LONGEST_STEP_PIXELS = 4;
/**
 * Limits the number of steps, in case of a mistyped speed. Longer steps don't pass through walls either; they only
 * slide less smoothly.
 */
const MOST_STEPS = 1000;

/**
 * Collision detection: returns how far a box can move before obstacles and bounds stop it. It slides along obstacles.
 */
export function constrainActionMotion(
  footprint: Readonly<Box>,
  dx: number,
  dy: number,
  obstacles: readonly Readonly<Box>[],
  bounds?: Readonly<Box>,
): Point {
  const wantedSteps = Math.ceil(Math.max(Math.abs(dx), Math.abs(dy)) / LONGEST_STEP_PIXELS);
  const steps = clamp(wantedSteps, 1, MOST_STEPS);
  const inWay = obstacles.filter((obstacle) => sweepTouches(footprint, dx, dy, obstacle));
  const { width, height } = footprint;
  let { x, y } = footprint;
  for (let step = 0; step < steps; step += 1) {
    let stepX = dx / steps;
    for (const obstacle of inWay) {
      if (!rangesOverlap(y + NOISE_PIXELS, height - 2 * NOISE_PIXELS, obstacle.y, obstacle.height)) continue;
      stepX = stopBefore(stepX, x, width, obstacle.x, obstacle.width);
    }
    if (bounds) stepX = clamp(stepX, bounds.x - x, bounds.x + bounds.width - width - x);
    x += stepX;

    let stepY = dy / steps;
    for (const obstacle of inWay) {
      if (!rangesOverlap(x + NOISE_PIXELS, width - 2 * NOISE_PIXELS, obstacle.x, obstacle.width)) continue;
      stepY = stopBefore(stepY, y, height, obstacle.y, obstacle.height);
    }
    if (bounds) stepY = clamp(stepY, bounds.y - y, bounds.y + bounds.height - height - y);
    y += stepY;
  }
  return { x: x - footprint.x, y: y - footprint.y };
}

function sweepTouches(box: Readonly<Box>, dx: number, dy: number, obstacle: Readonly<Box>): boolean {
  return (
    obstacle.x < box.x + box.width + Math.max(0, dx) &&
    obstacle.x + obstacle.width > box.x + Math.min(0, dx) &&
    obstacle.y < box.y + box.height + Math.max(0, dy) &&
    obstacle.y + obstacle.height > box.y + Math.min(0, dy)
  );
}

/** Enlarges a box by this much on each side. A negative value shrinks it. */
export function grown({ x, y, width, height }: Readonly<Box>, by: number): Box {
  return { x: x - by, y: y - by, width: width + 2 * by, height: height + 2 * by };
}

export function boxesMeet(box: Readonly<Box>, other: Readonly<Box>): boolean {
  return (
    rangesOverlap(box.x, box.width, other.x, other.width) &&
    rangesOverlap(box.y, box.height, other.y, other.height)
  );
}

function rangesOverlap(start: number, length: number, otherStart: number, otherLength: number): boolean {
  return otherStart < start + length && otherStart + otherLength > start;
}

/** An obstacle that the box already overlaps doesn't stop it, so that the box can leave. */
function stopBefore(
  step: number,
  start: number,
  length: number,
  otherStart: number,
  otherLength: number,
): number {
  if (step > 0 && otherStart >= start + length - NOISE_PIXELS)
    return Math.min(step, otherStart - start - length);
  if (step < 0 && otherStart + otherLength <= start + NOISE_PIXELS)
    return Math.max(step, otherStart + otherLength - start);
  return step;
}

function clamp(value: number, minimum: number, maximum: number): number {
  return Math.min(Math.max(value, minimum), maximum);
}

/**
 * Returns the ground under a character, based on its sprite: the physics body only follows at the next physics step.
 */
export function footprintOf(object: EventObject, body: Phaser.Physics.Arcade.Body): Box {
  return {
    x: object.x + (body.offset.x - object.displayOriginX) * object.scaleX,
    y: object.y + (body.offset.y - object.displayOriginY) * object.scaleY,
    width: body.sourceWidth * Math.abs(object.scaleX),
    height: body.sourceHeight * Math.abs(object.scaleY),
  };
}

/** Returns the ground that a solid object occupies. Undefined if the object isn't solid now. */
export function occupiedGround(object: EventObject): Box | undefined {
  const body = entryBody(object);
  if (!body?.enable) return undefined;
  if (!("sourceWidth" in body)) return { x: body.x, y: body.y, width: body.width, height: body.height };
  return footprintOf(object, body);
}

/** Moves a sprite by a fixed distance. Stops at walls. */
export function tweenActionMotion(
  scene: Phaser.Scene,
  sprite: EntitySprite,
  dx: number,
  dy: number,
  durationMs: number,
  ease: string,
  obstacles: () => readonly Box[],
): Phaser.Tweens.Tween {
  let done = 0;
  const tween = scene.tweens.addCounter({
    from: 0,
    to: 1,
    duration: durationMs,
    ease,
    onUpdate: () => {
      if (!sprite.active) {
        tween.stop();
        return;
      }
      const progress = tween.getValue() ?? 1;
      const share = progress - done;
      done = progress;
      moveSprite(scene, sprite, dx * share, dy * share, obstacles);
    },
  });
  return tween;
}

function moveSprite(
  scene: Phaser.Scene,
  sprite: EntitySprite,
  dx: number,
  dy: number,
  obstacles: () => readonly Box[],
): void {
  const { body } = sprite;
  if (!body || !("sourceWidth" in body) || !body.enable) {
    sprite.setPosition(sprite.x + dx, sprite.y + dy);
    return;
  }
  const bounds = body.collideWorldBounds ? scene.physics.world.bounds : undefined;
  const allowed = constrainActionMotion(footprintOf(sprite, body), dx, dy, obstacles(), bounds);
  sprite.setPosition(sprite.x + allowed.x, sprite.y + allowed.y);
  body.setVelocity(0, 0);
  body.updateFromGameObject();
  // Otherwise the physics step would treat the difference as a movement of its own.
  body.prev.copy(body.position);
  body.prevFrame.copy(body.position);
}
