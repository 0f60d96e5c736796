/** Pictures from the starter art, for skills that name no effect of their own. A game without them shows none. */
export const USUAL_EFFECTS = {
  impact: "asset-effect-impact",
  healing: "asset-effect-healing",
  buff: "asset-effect-buff",
  blastWarning: "asset-effect-warning",
  summon: "asset-effect-summon",
} as const;
