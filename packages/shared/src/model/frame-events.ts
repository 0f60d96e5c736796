/*
 * Describes the actions attached to animation frames as a union told apart by `type`. The particle
 * variant has defaults for all its numbers and its color, so it parses from just a type and an
 * attachment, whereas a projectile must state its asset, speed and lifetime.
 */
import { z } from "zod";
import { HexColorSchema, IdentifierSchema } from "./identifiers";

/**
 * Looser than `IdentifierSchema`: spaces and other signs are allowed, within 1 to 80 characters.
 * The particle and projectile variants share it.
 */
const attachmentId = z.string().min(1).max(80);

/** An action that runs when its animation frame appears. */
export const AnimationFrameEventSchema = z.discriminatedUnion("type", [
  z.object({
    type: z.literal("sound"),
    assetId: IdentifierSchema,
    volume: z.number().min(0).max(1).default(1),
  }),
  z.object({
    type: z.literal("particle"),
    assetId: IdentifierSchema.optional(),
    attachmentId,
    count: z.int().min(1).max(200).default(12),
    color: HexColorSchema.default("#ffd9a0"),
    speed: z.number().min(0).max(2000).default(90),
    spreadDegrees: z.number().min(0).max(180).default(180),
    lifetimeMs: z.int().min(16).max(10_000).default(450),
    gravity: z.number().min(-2000).max(2000).default(320),
    size: z.number().min(0.05).max(64).default(3),
    endScale: z.number().min(0).max(8).default(0.2),
  }),
  z.object({
    type: z.literal("projectile"),
    assetId: IdentifierSchema,
    attachmentId,
    speed: z.number().positive(),
    lifetimeMs: z.int().min(1),
  }),
  z.object({ type: z.literal("footstep") }),
  z.object({ type: z.literal("invulnerability"), enabled: z.boolean() }),
  z.object({ type: z.literal("movement"), x: z.number(), y: z.number() }),
  z.object({
    type: z.literal("camera-shake"),
    intensity: z.number().min(0).max(1),
    durationMs: z.int().min(1),
  }),
]);
export type AnimationFrameEvent = z.infer<typeof AnimationFrameEventSchema>;
