import { z } from "zod";
import { HexColorSchema, IdentifierSchema } from "./identifiers";

/** An element. Skills and damage rates reference it by its `key`, not by its `id`. */
export const ElementDefinitionSchema = z.object({
  id: IdentifierSchema,
  name: z.string().min(1).max(60),
  key: z.string().min(1).max(80),
  color: HexColorSchema.default("#d8d3c6"),
  iconAssetId: IdentifierSchema.optional(),
});
export type ElementDefinition = z.infer<typeof ElementDefinitionSchema>;

/** Damage multipliers by element key. A missing key means 1, and 0 means immune. */
export const ElementRatesSchema = z.record(z.string().min(1).max(80), z.number().min(0).max(10));
export type ElementRates = z.infer<typeof ElementRatesSchema>;

export const DEFAULT_ELEMENTS: readonly ElementDefinition[] = [
  { id: "element-physical", name: "Physical", key: "physical", color: "#d8d3c6" },
  { id: "element-fire", name: "Fire", key: "fire", color: "#f07a3c" },
  { id: "element-ice", name: "Ice", key: "ice", color: "#7ec8e8" },
  { id: "element-lightning", name: "Lightning", key: "lightning", color: "#f2d24a" },
  { id: "element-nature", name: "Nature", key: "nature", color: "#79c05a" },
  { id: "element-light", name: "Light", key: "light", color: "#ffe9a8" },
  { id: "element-dark", name: "Dark", key: "dark", color: "#8a6bb5" },
];
