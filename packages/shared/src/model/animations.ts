import { z } from "zod";
import { VisualDirectionSchema } from "./directions";
import { AnimationFrameEventSchema } from "./frame-events";
import { HitShapeSchema } from "./hit-shapes";
import { IdentifierSchema } from "./identifiers";

export const CANONICAL_ATTACHMENT_IDS = [
  "main-hand",
  "off-hand",
  "bow-grip",
  "arrow-origin",
  "sword-origin",
  "staff-origin",
  "spell-origin",
  "head",
  "head-top",
  "chest",
  "feet",
  "center",
  "shadow",
  "sword-grip",
  "sword-tip",
  "shield-center",
  "bowstring-hand",
] as const;

export const AttachmentPointSchema = z.object({
  id: z
    .string()
    .min(1)
    .max(40)
    .regex(/^[a-z0-9]+(?:-[a-z0-9]+)*$/, "Use kebab-case letters, numbers, and dashes."),
  x: z.number(),
  y: z.number(),
});
export type AttachmentPoint = z.infer<typeof AttachmentPointSchema>;

export const ANIMATION_BOX_KINDS = ["body", "hurt", "attack", "interaction", "detection"] as const;

export const AnimationBoxSchema = z.object({
  id: IdentifierSchema,
  kind: z.enum(ANIMATION_BOX_KINDS),
  shape: HitShapeSchema,
  damageMultiplier: z.number().min(0).max(100).default(1),
});
export type AnimationBox = z.infer<typeof AnimationBoxSchema>;

export const AnimationFrameSchema = z.object({
  frame: z.int().min(0),
  durationMs: z.int().min(16).max(10_000),
  attachments: z.array(AttachmentPointSchema).default([]),
  boxes: z.array(AnimationBoxSchema).default([]),
  events: z.array(AnimationFrameEventSchema).default([]),
});
export type AnimationFrame = z.infer<typeof AnimationFrameSchema>;

/**
 * A weapon or effect sheet that is drawn over the body, frame by frame. It has the same cells as the body's sheet.
 */
export const OverlaySchema = z.object({
  kind: z.enum(["weapon", "effect"]),
  assetId: IdentifierSchema,
  frameWidth: z.int().min(1),
  frameHeight: z.int().min(1),
  originX: z.number(),
  originY: z.number(),
  layer: z.enum(["auto", "front", "behind"]).default("auto"),
});
export type Overlay = z.infer<typeof OverlaySchema>;

const framePositions = z.array(z.int().min(0));

export const AnimationClipSchema = z.object({
  id: IdentifierSchema,
  name: z.string().min(1).max(160),
  assetId: IdentifierSchema,
  action: z.string().min(1).max(120),
  direction: VisualDirectionSchema,
  frames: z.array(AnimationFrameSchema).min(1),
  loop: z.boolean(),
  holdFinalFrame: z.boolean().default(false),
  movementLock: z.boolean().default(false),
  rotationLock: z.boolean().default(true),
  interruptible: z.boolean().default(true),
  overlays: z.array(OverlaySchema).max(4).optional(),
  phases: z
    .object({ startupFrames: framePositions, activeFrames: framePositions, recoveryFrames: framePositions })
    .optional(),
  cancelWindows: z.array(z.object({ startFrame: z.int().min(0), endFrame: z.int().min(0) })).default([]),
  mirrorSource: IdentifierSchema.optional(),
  // If true, the cells are flipped horizontally about the feet.
  mirrored: z.boolean().optional(),
  ownerId: IdentifierSchema.optional(),
  endBehavior: z.enum(["idle", "hold", "remove"]).default("idle"),
  tags: z.array(z.string()).default([]),
});
export type AnimationClip = z.infer<typeof AnimationClipSchema>;

/** The animation set that a clip belongs to. Together with action and direction, it identifies the clip. */
export function clipOwnerKey(clip: Pick<AnimationClip, "assetId" | "ownerId">): string {
  return clip.ownerId ?? clip.assetId;
}

/** Whether the clip plays once and then keeps showing its last frame, like the clip of an opening chest. */
export function holdsLastFrame({ loop, holdFinalFrame }: AnimationClip): boolean {
  return !loop && holdFinalFrame;
}
