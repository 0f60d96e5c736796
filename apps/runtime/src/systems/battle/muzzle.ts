import { attachmentWorld } from "@halvane/shared/combat/geometry";
import type { AnimationFrame } from "@halvane/shared/model/animations";
import type { VisualDirection } from "@halvane/shared/model/directions";
import type { AnimationFrameEvent } from "@halvane/shared/model/frame-events";
import type { Point } from "@halvane/shared/model/identifiers";
import { directionVector } from "../../core/directions";
import type { EntitySprite } from "../../core/game-world";

export type ProjectileEvent = Extract<AnimationFrameEvent, { type: "projectile" }>;

/** The point that the frame names for a shot to leave from, if it names any. */
export function muzzleOf(
  sprite: EntitySprite,
  direction: VisualDirection,
  event: ProjectileEvent | undefined,
  frame: AnimationFrame | undefined,
): Point | undefined {
  const point = (id: string) => attachmentWorld(frame, id, sprite.x, sprite.y, sprite.scaleX || 1);
  const named = event?.attachmentId ?? "arrow-origin";
  const muzzle = point(named) ?? point("spell-origin");
  const otherHand = named === "main-hand" ? point("off-hand") : undefined;
  if (!muzzle || !otherHand) return muzzle;
  // An archer's main hand draws the string; the arrow leaves from the other.
  const ahead = directionVector(direction);
  const lead = (otherHand.x - muzzle.x) * ahead.x + (otherHand.y - muzzle.y) * ahead.y;
  return lead > 0 ? otherHand : muzzle;
}
