import { z } from "zod";
import { AnimationFrameEventSchema } from "./frame-events";
import { IdentifierSchema } from "./identifiers";
import { RecordNameSchema } from "./record-names";

export const BATTLE_ANIMATION_ANCHORS = ["target", "attacker", "screen"] as const;
export type BattleAnimationAnchor = (typeof BATTLE_ANIMATION_ANCHORS)[number];

export const BattleAnimationFrameSchema = z.object({
  assetId: IdentifierSchema,
  frameIndex: z.int().min(0).max(4095).default(0),
  durationMs: z.int().min(8).max(10_000).default(60),
  offsetX: z.number().min(-2000).max(2000).default(0),
  offsetY: z.number().min(-2000).max(2000).default(0),
  scale: z.number().min(0.05).max(16).default(1),
  rotation: z.number().min(-3600).max(3600).default(0),
  opacity: z.number().min(0).max(1).default(1),
  events: z.array(AnimationFrameEventSchema).max(16).default([]),
});
export type BattleAnimationFrame = z.infer<typeof BattleAnimationFrameSchema>;

export const BattleAnimationSchema = z.object({
  id: IdentifierSchema,
  name: RecordNameSchema,
  description: z.string().max(2000).default(""),
  anchor: z.enum(BATTLE_ANIMATION_ANCHORS).default("target"),
  frames: z.array(BattleAnimationFrameSchema).min(1).max(120),
  tags: z.array(z.string()).default([]),
});
export type BattleAnimation = z.infer<typeof BattleAnimationSchema>;
