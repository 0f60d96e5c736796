import type { Enemy } from "../model/enemies";

/**
 * Behavior rules of a melee enemy: attack nearby targets with a skill, and approach distant ones. The rules' ids
 * begin with `scope`.
 */
export const closeCombat = (
  scope: string,
  skillId: string,
  threshold: number,
  cooldownMs: number,
): Enemy["behavior"] => [
  {
    id: `${scope}-attack`,
    priority: 1,
    condition: "target-near",
    threshold,
    action: "use-skill",
    skillId,
    cooldownMs,
    enabled: true,
  },
  {
    id: `${scope}-approach`,
    priority: 2,
    condition: "always",
    threshold: 0,
    action: "approach",
    cooldownMs: 0,
    enabled: true,
  },
];
