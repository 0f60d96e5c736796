import { z } from "zod";

/** A color in a character or creature design: #rgb, #rrggbb or #rrggbbaa. */
export const DesignColorSchema = z
  .string()
  .regex(/^#(?:[0-9a-fA-F]{3}|[0-9a-fA-F]{6}|[0-9a-fA-F]{8})$/, "Use a hex colour.");

export const CHARACTER_DESIGN_VERSION = 1;
const DEFAULT_OUTLINE = "#171923";

export const PART_SLOTS = ["body", "bottom", "shoes", "top", "hair", "face", "eyes", "accessory"] as const;
export type PartSlot = (typeof PART_SLOTS)[number];

/** The part in each slot of a humanoid figure, and its color. An empty string leaves the slot empty. */
export const CharacterDesignSchema = z.object({
  version: z.int().min(1).default(CHARACTER_DESIGN_VERSION),
  parts: z.record(z.enum(PART_SLOTS), z.string()),
  colors: z.partialRecord(z.enum(PART_SLOTS), DesignColorSchema),
  outline: DesignColorSchema.default(DEFAULT_OUTLINE),
});
export type CharacterDesign = z.infer<typeof CharacterDesignSchema>;

/** Creates the design of a plain person. Each call returns a new record. */
export const defaultCharacterDesign = (): CharacterDesign => ({
  version: CHARACTER_DESIGN_VERSION,
  parts: {
    body: "average",
    bottom: "trousers",
    shoes: "boots",
    top: "shirt",
    face: "clean",
    eyes: "neutral",
    hair: "short",
    accessory: "none",
  },
  colors: {},
  outline: DEFAULT_OUTLINE,
});
