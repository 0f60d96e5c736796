/**
 * Default effects for skills without their own, from the starter library. If a project doesn't contain a picture,
 * nothing is shown, except for a plain mark of dangerous ground.
 */
export const DEFAULT_EFFECTS = {
  impact: "asset-effect-impact",
  healing: "asset-effect-healing",
  buff: "asset-effect-buff",
  dangerArea: "asset-effect-aoe-marker",
  summon: "asset-effect-summon",
} as const;
