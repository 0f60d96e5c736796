/**
 * Default sounds for battles and new levels, from the starter library. If a project doesn't contain a sound, nothing
 * plays.
 */
export const DEFAULT_SOUNDS = {
  swing: "asset-sfx-attack",
  shot: "asset-sfx-bow-shot",
  spell: "asset-sfx-cast",
  cut: "asset-sfx-sword-hit",
  pierce: "asset-sfx-pierce-hit",
  enemyFalls: "asset-sfx-enemy-die",
  partyHurt: "asset-sfx-damage",
  partyFalls: "asset-sfx-player-die",
  block: "asset-sfx-guard",
  parry: "asset-sfx-parry",
  healing: "asset-sfx-heal",
  confirmation: "asset-sfx-confirm",
  levelUp: "asset-sfx-level-up",
} as const;
