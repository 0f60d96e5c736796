import { SHOOTING, STRIKING } from "../../combat/skill-actions";
import { helpsAllies } from "../../combat/skill-targets";
import { type AnimationClip, clipOwnerKey } from "../../model/animations";
import { CARDINAL_DIRECTIONS, type VisualDirection } from "../../model/directions";
import type { Skill } from "../../model/skills";
import { anyOf } from "../../text/listed";
import type { CheckedProject } from "../checked-project";
import { readAllEvents } from "../events/read-commands";
import { type Issues, warning } from "../issue";

/** Whom the player leads can only strike with pictures of it, once the figure has any at all. All others strike without. */
export function* checkFighters(project: CheckedProject): Issues {
  const { maps, manifest, animations, database, records, memory } = project;
  const { startsBattle, joiningActorIds } = readAllEvents(project);
  const hasFights = startsBattle || maps.some((map) => map.encounterSteps > 0 && map.encounters.length > 0);
  if (!hasFights) return;
  const figures = memory.recall(attackDirections, animations, database.skills);
  const { startingActorId, gameplay } = manifest.settings;
  const companionIds = gameplay.characterSwitching ? joiningActorIds : [];
  for (const actorId of new Set([startingActorId, ...companionIds])) {
    const actor = records.actors.get(actorId);
    const directions = figures.get(actor?.animationSetId ?? actor?.spriteAssetId ?? "");
    if (!actor || !directions) continue;
    // Clips that face south serve every direction.
    const missing = CARDINAL_DIRECTIONS.filter((to) => !directions.has(to) && !directions.has("south"));
    if (missing.length === 0) continue;
    const facing = directions.size > 0 ? ` facing ${anyOf(missing)}` : "";
    yield warning(
      `actor-attack:${actor.id}`,
      `Actor: ${actor.name}`,
      `This actor has no attack animation${facing}, so players can't strike${facing && " that way"} in battles.`,
      'Choose an animation set with attacks, or make a "sword-attack1" clip. Facing south, it serves every direction.',
    );
  }
}

/** For each animated figure the directions in which it has an attack. */
function attackDirections(
  clips: readonly AnimationClip[],
  skills: readonly Skill[],
): ReadonlyMap<string, ReadonlySet<VisualDirection>> {
  const ofSkills = skills.flatMap((skill) => (helpsAllies(skill) ? [] : (skill.animationAction ?? [])));
  const attacks = new Set([...STRIKING, ...SHOOTING, ...ofSkills]);
  const figures = new Map<string, Set<VisualDirection>>();
  for (const clip of clips) {
    const figure = clipOwnerKey(clip);
    const directions = figures.get(figure) ?? new Set();
    figures.set(figure, attacks.has(clip.action) ? directions.add(clip.direction) : directions);
  }
  return figures;
}
