import { attackActions } from "../../combat/skill-actions";
import { helpsAllies } from "../../combat/skill-targets";
import type { Actor } from "../../model/actors";
import { type AnimationClip, clipOwnerKey } from "../../model/animations";
import { CARDINAL_DIRECTIONS, type VisualDirection } from "../../model/directions";
import type { Skill } from "../../model/skills";
import { equipmentActionSkillIds, equippedItems } from "../../rules/equipment";
import { anyOf } from "../../text/listed";
import type { CheckedProject } from "../checked-project";
import { readAllEvents } from "../events/read-commands";
import { hint, type Issues, warning } from "../issue";

/** Whom the player leads strikes without pictures of it, too, but a figure that moves otherwise seems to do nothing. */
export function* checkFighters(project: CheckedProject): Issues {
  const { maps, manifest, animations, database, records, memory } = project;
  const { startsBattle, joiningActorIds } = readAllEvents(project);
  const hasFights = startsBattle || maps.some((map) => map.encounterSteps > 0 && map.encounters.length > 0);
  if (!hasFights) return;
  const figures = memory.recall(attackDirections, animations, database.skills);
  const { startingActorId, gameplay } = manifest.settings;
  const hero = records.actors.get(startingActorId);
  // Companions strike for a healer.
  if (hero && joiningActorIds.size === 0 && onlyHelps(hero, project)) {
    yield warning(
      `actor-only-helps:${hero.id}`,
      `Actor: ${hero.name}`,
      "This actor begins the game without a skill that hurts enemies, and fights alone.",
      'Tick an attack among the actor\'s skills, or choose one as the "Primary / melee action" of the weapon.',
    );
  }
  const companionIds = gameplay.characterSwitching ? joiningActorIds : [];
  for (const actorId of new Set([startingActorId, ...companionIds])) {
    const actor = records.actors.get(actorId);
    const directions = figures.get(actor?.animationSetId ?? actor?.spriteAssetId ?? "");
    if (!actor || !directions) continue;
    // Clips that face south serve every direction.
    const missing = CARDINAL_DIRECTIONS.filter((to) => !directions.has(to) && !directions.has("south"));
    if (missing.length === 0) continue;
    const facing = directions.size > 0 ? ` facing ${anyOf(missing)}` : "";
    yield hint(
      `actor-attack:${actor.id}`,
      `Actor: ${actor.name}`,
      `This actor has no attack animation${facing}, so attacks${facing && " that way"} don't show in battle.`,
      'Choose an animation set with attacks, or make a "sword-attack1" clip. Facing south, it serves every direction.',
    );
  }
}

/** Whoever knows no skill at all strikes without one; a healer's key to strike heals. */
function onlyHelps(actor: Actor, { manifest, database, records }: CheckedProject): boolean {
  const worn = equippedItems(manifest.settings.equipSlots, actor.startingEquipment, database.items);
  const skills = [...actor.skillIds, ...equipmentActionSkillIds(worn)].flatMap(
    (id) => records.skills.get(id) ?? [],
  );
  return skills.length > 0 && skills.every(helpsAllies);
}

/** For each animated figure the directions in which it has an attack. */
function attackDirections(
  clips: readonly AnimationClip[],
  skills: readonly Skill[],
): ReadonlyMap<string, ReadonlySet<VisualDirection>> {
  const attacks = attackActions(skills);
  const figures = new Map<string, Set<VisualDirection>>();
  for (const clip of clips) {
    const figure = clipOwnerKey(clip);
    const directions = figures.get(figure) ?? new Set();
    figures.set(figure, attacks.has(clip.action) ? directions.add(clip.direction) : directions);
  }
  return figures;
}
