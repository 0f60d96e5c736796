import { defaultAction } from "@halvane/shared/combat/skill-actions";
import { helpsAllies } from "@halvane/shared/combat/skill-targets";
import type { Actor } from "@halvane/shared/model/actors";
import type { EventRun } from "../../systems/events/running/event-runs";
import { skillIdsOf } from "../action-skills";
import type { GameScene } from "../game-scene";
import { updateHud } from "../hud";
import { passTime } from "../pass-time";
import { setVitals, vitalsOf } from "../vitals";
import { shoot } from "./player-actions";
import { strike } from "./player-combo";

const SEEN_AFTER_MS = 320;

/**
 * Makes a party member use a skill for an event. The controlled character attacks as if the player had pressed the
 * key; a follower only pays the cost. Resolves when the animation has been visible for a moment.
 */
export async function forceSkill(
  scene: GameScene,
  { signal }: EventRun,
  actor: Actor,
  skillId: string,
): Promise<void> {
  const { records, world, time } = scene;
  const skill = records.skills.get(skillId);
  if (!skill || !skillIdsOf(scene, actor).includes(skillId)) return;
  const isPlayed = actor.id === world.controlledActorId;
  // Lets an attack in progress finish, so that it still hits.
  if (isPlayed) await passTime(scene, world.actionLockedUntil - time.now);
  if (signal.aborted) return;
  const vitals = vitalsOf(scene, actor);
  if (vitals.mp < skill.resourceCost) return;
  setVitals(scene, actor, { ...vitals, mp: vitals.mp - skill.resourceCost });
  if (isPlayed && vitals.hp > 0) {
    if (skill.projectileAssetId) shoot(scene, skill);
    else strike(scene, skill, helpsAllies(skill) ? (skill.animationAction ?? "cast") : defaultAction(skill));
  }
  updateHud(scene);
  await passTime(scene, SEEN_AFTER_MS);
}
