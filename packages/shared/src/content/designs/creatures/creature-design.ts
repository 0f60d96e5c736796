/*
 * Defines what describes a creature: the allowed values for its look, and the schema that checks a
 * design and fills in its defaults. The constant arrays feed both the union types and the schema's
 * enums, so a value added to an array reaches both.
 */
import { z } from "zod";
import { DesignColorSchema } from "../people/character-design";

export const CREATURE_DESIGN_VERSION = 1;

export const CREATURE_BODIES = [
  "blob",
  "quadruped",
  "flyer",
  "crawler",
  "serpent",
  "hulk",
  "swarm",
  "floater",
] as const;
export type CreatureBody = (typeof CREATURE_BODIES)[number];
export const CREATURE_SURFACES = ["solid", "gel", "chitin", "fur", "metal", "bone", "vapour"] as const;
export type CreatureSurface = (typeof CREATURE_SURFACES)[number];
export const CREATURE_FEATURES = [
  "none",
  "eyes",
  "single-eye",
  "horns",
  "spines",
  "mandibles",
  "antennae",
  "tendrils",
  "glow",
  "cracks",
] as const;
export type CreatureFeature = (typeof CREATURE_FEATURES)[number];
export const CREATURE_SIZES = ["small", "medium", "large"] as const;
export type CreatureSize = (typeof CREATURE_SIZES)[number];

/**
 * Only `body` and `color` must be given. The inferred type is that of the parsed output, so fields
 * with defaults are always present in a `CreatureDesign`.
 */
export const CreatureDesignSchema = z.object({
  version: z.int().min(1).default(CREATURE_DESIGN_VERSION),
  body: z.enum(CREATURE_BODIES),
  surface: z.enum(CREATURE_SURFACES).default("solid"),
  feature: z.enum(CREATURE_FEATURES).default("none"),
  size: z.enum(CREATURE_SIZES).default("medium"),
  color: DesignColorSchema,
  accent: DesignColorSchema.default("#f2e2a8"),
  outline: DesignColorSchema.default("#141119"),
});
export type CreatureDesign = z.infer<typeof CreatureDesignSchema>;
