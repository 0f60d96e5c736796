/** Pictures from the starter art, for skills that name no effect of their own. A game without them shows none. */
export const DEFAULT_EFFECTS = {
  impact: "asset-effect-impact",
  healing: "asset-effect-healing",
  buff: "asset-effect-buff",
  dangerArea: "asset-effect-aoe-marker",
  summon: "asset-effect-summon",
} as const;
