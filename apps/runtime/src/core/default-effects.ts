/**
 * Pictures from the starter art for skills without an effect of their own. Games without these pictures show no
 * effect.
 */
export const DEFAULT_EFFECTS = {
  impact: "asset-effect-impact",
  healing: "asset-effect-healing",
  buff: "asset-effect-buff",
  dangerArea: "asset-effect-aoe-marker",
  summon: "asset-effect-summon",
} as const;
