import type { AnimationFrame } from "../model/animations";
import { directionVector8, type VisualDirection } from "../model/directions";
import type { AnimationFrameEvent } from "../model/frame-events";
import type { Point } from "../model/identifiers";
import { splitByDirection } from "./directions";
import { attachmentWorld } from "./geometry";

export type ProjectileEvent = Extract<AnimationFrameEvent, { type: "projectile" }>;

/** Fractions of the character's height. */
const CHEST = { ahead: 0.35, up: 0.48, aheadVertically: 0.19 } as const;

const MOST_ASIDE_PIXELS = 8;

/** The attachment point where a shot starts, or undefined if the frame has none. x and y are the shooter's feet. */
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
  // An archer's main hand draws the string, so the arrow starts at the other hand.
  const ahead = directionVector8(direction);
  const lead = (otherHand.x - muzzle.x) * ahead.x + (otherHand.y - muzzle.y) * ahead.y;
  return lead > 0 ? otherHand : muzzle;
}

/**
 * The start of a party member's shot: the attachment point, moved closer to the firing line, so that an arrow from a
 * hand beside the body hits a small enemy straight ahead. Undefined if the frame has no point.
 */
export function partyMuzzle(
  feet: Point & { scaleX?: number },
  direction: VisualDirection,
  event: ProjectileEvent | undefined,
  frame: AnimationFrame | undefined,
): Point | undefined {
  const muzzle = muzzleOf(feet, direction, event, frame);
  return muzzle && nearFiringLine(muzzle, { x: feet.x, y: muzzle.y }, direction);
}

/**
 * Moves the start of a shot closer to the firing line. Shots fly straight ahead, so a shot from a giant's hand, far
 * above or beside the line, would always miss. `aim` is a point on the line to the target.
 */
export function nearFiringLine(muzzle: Point, aim: Point, direction: VisualDirection): Point {
  const { along, aside } = splitByDirection({ x: muzzle.x - aim.x, y: muzzle.y - aim.y }, direction);
  const share = Math.min(1, MOST_ASIDE_PIXELS / (Math.hypot(aside.x, aside.y) || 1));
  return { x: aim.x + along.x + aside.x * share, y: aim.y + along.y + aside.y * share };
}

/**
 * The point on the ground below the start of a shot, ahead of the shooter's feet. If the shooter faces north or
 * south, it's the position of the feet, because the picture doesn't show whether a hand is held forward or high.
 */
export function groundBelow(muzzle: Point, feet: Point, direction: VisualDirection): Point {
  const ahead = directionVector8(direction);
  const distance = ahead.x === 0 ? 0 : Math.max(0, (muzzle.x - feet.x) / ahead.x);
  return { x: feet.x + ahead.x * distance, y: feet.y + ahead.y * distance };
}

/** The start of a shot if the frame has no point for it: in front of the chest. */
export function chestMuzzle(feet: Point, height: number, direction: VisualDirection): Point {
  const { x, y } = directionVector8(direction);
  return {
    x: feet.x + x * Math.round(height * CHEST.ahead),
    y: feet.y - Math.round(height * CHEST.up) + y * Math.round(height * CHEST.aheadVertically),
  };
}
