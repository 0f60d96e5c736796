import type { Skill } from "../model/skills";

const SHOOTING = ["bow-release", "cast", "fire-projectile", "ranged-attack"];
const STRIKING = [
  "sword-attack1",
  "sword-attack",
  "attack",
  "basic-attack",
  "hammer-attack1",
  "staff-attack",
  "knife-attack",
  "shield-bash",
];

/** The actions that a skill is animated from when its own has no clip, the fittest first. */
export function substituteActions({ projectileAssetId }: Skill): readonly string[] {
  return projectileAssetId ? SHOOTING : STRIKING;
}
