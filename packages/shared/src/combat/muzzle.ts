import type { AnimationFrame } from "../model/animations";
import { directionVector8, type VisualDirection } from "../model/directions";
import type { AnimationFrameEvent } from "../model/frame-events";
import type { Point } from "../model/identifiers";
import { alongAndAside } from "./directions";
import { attachmentWorld } from "./geometry";

export type ProjectileEvent = Extract<AnimationFrameEvent, { type: "projectile" }>;

/** Shares of the figure's height. */
const CHEST = { ahead: 0.35, up: 0.48, aheadVertically: 0.19 } as const;

const MOST_ASIDE_PIXELS = 8;

/** The point that the frame names for a shot to leave from, if it names any. The shooter's place is its feet. */
export function muzzleOf(
  { x, y, scaleX }: Point & { scaleX?: number },
  direction: VisualDirection,
  event: ProjectileEvent | undefined,
  frame: AnimationFrame | undefined,
): Point | undefined {
  const point = (id: string) => attachmentWorld(frame, id, x, y, scaleX || 1);
  const named = event?.attachmentId ?? "arrow-origin";
  const muzzle = point(named) ?? point("spell-origin");
  const otherHand = named === "main-hand" ? point("off-hand") : undefined;
  if (!muzzle || !otherHand) return muzzle;
  // An archer's main hand draws the string; the arrow leaves from the other.
  const ahead = directionVector8(direction);
  const lead = (otherHand.x - muzzle.x) * ahead.x + (otherHand.y - muzzle.y) * ahead.y;
  return lead > 0 ? otherHand : muzzle;
}

/**
 * Shots fly straight ahead: the hand of a giant is so far up, or to the side, that all of his would miss. The point
 * nearest to the muzzle from which they don't; `aim` lies on the line to the target.
 */
export function nearFiringLine(muzzle: Point, aim: Point, direction: VisualDirection): Point {
  const { along, aside } = alongAndAside({ x: muzzle.x - aim.x, y: muzzle.y - aim.y }, direction);
  const share = Math.min(1, MOST_ASIDE_PIXELS / (Math.hypot(aside.x, aside.y) || 1));
  return { x: aim.x + along.x + aside.x * share, y: aim.y + along.y + aside.y * share };
}

/**
 * The place on the ground below a shot that leaves: on the line that leads ahead from the shooter's feet. Seen from
 * before or behind, an arm that reaches ahead looks like one that is held high, so there it begins at the feet.
 */
export function groundBelow(muzzle: Point, feet: Point, direction: VisualDirection): Point {
  const ahead = directionVector8(direction);
  const distance = ahead.x === 0 ? 0 : Math.max(0, (muzzle.x - feet.x) / ahead.x);
  return { x: feet.x + ahead.x * distance, y: feet.y + ahead.y * distance };
}

/** Where a shot leaves that no frame names a point for: ahead of the chest. */
export function chestMuzzle(feet: Point, height: number, direction: VisualDirection): Point {
  const { x, y } = directionVector8(direction);
  return {
    x: feet.x + x * Math.round(height * CHEST.ahead),
    y: feet.y - Math.round(height * CHEST.up) + y * Math.round(height * CHEST.aheadVertically),
  };
}
