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

/**
 * Reports a hero who can't hurt enemies, and characters without attack animations. The controlled character's attacks
 * work without an animation, but nothing moves on the screen.
 */
export function* checkFighters(project: CheckedProject): Issues {
  const { maps, manifest, animations, database, records, memory } = project;
  const { startsBattle, joiningActorIds } = readAllEvents(project);
  const hasFights = startsBattle || maps.some((map) => map.encounterSteps > 0 && map.encounters.length > 0);
  if (!hasFights) return;
  const figures = memory.getOrCompute(attackDirections, animations, database.skills);
  const { startingActorId, gameplay } = manifest.settings;
  const hero = records.actors.get(startingActorId);
  // Followers can do the attacking for a healer.
  if (hero && joiningActorIds.size === 0 && onlyHelps(hero, project)) {
    yield warning(
      `actor-only-helps:${hero.id}`,
      `Actor: ${hero.name}`,
      "This actor starts the game alone and has no skill that hurts enemies.",
      "Tick an attack among the actor's skills, or choose one as the weapon's \"Primary / melee action\".",
    );
  }
  const followerIds = gameplay.characterSwitching ? joiningActorIds : [];
  for (const actorId of new Set([startingActorId, ...followerIds])) {
    const actor = records.actors.get(actorId);
    const directions = figures.get(actor?.animationSetId ?? actor?.spriteAssetId ?? "");
    if (!actor || !directions) continue;
    // Directions without a clip use the one that faces south.
    const missing = CARDINAL_DIRECTIONS.filter((to) => !directions.has(to) && !directions.has("south"));
    if (missing.length === 0) continue;
    const facing = directions.size > 0 ? ` facing ${anyOf(missing)}` : "";
    yield hint(
      `actor-attack:${actor.id}`,
      `Actor: ${actor.name}`,
      `This actor has no attack animation${facing}, so attacks${facing && " that way"} aren't visible in battle.`,
      'Choose an animation set with attacks, or make a "sword-attack1" clip. A clip that faces south works for every direction.',
    );
  }
}

/**
 * Whether the actor can only heal. Actors without any skill still have a plain attack, but if all skills heal, the
 * attack key heals too.
 */
function onlyHelps(actor: Actor, { manifest, database, records }: CheckedProject): boolean {
  const worn = equippedItems(manifest.settings.equipSlots, actor.startingEquipment, database.items);
  const skills = [...actor.skillIds, ...equipmentActionSkillIds(worn)].flatMap(
    (id) => records.skills.get(id) ?? [],
  );
  return skills.length > 0 && skills.every(helpsAllies);
}

/** The directions in which each animated character has an attack animation. */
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
