import type { EventHost } from "@halvane/shared/events/host";
import { applyOperation } from "@halvane/shared/events/values";
import type { Actor } from "@halvane/shared/model/actors";
import type { ActorTarget, ValueOperation } from "@halvane/shared/model/event-values";
import { ownValue } from "@halvane/shared/model/own-value";
import { boundStatModifier } from "@halvane/shared/model/stats";
import { applyExperience, experienceForLevel, maximumLevel } from "@halvane/shared/rules/levels";
import { ACTION_SLOTS } from "../../core/action-slots";
import { levelOf } from "../../core/actor-progress";
import { updateHud } from "../../ui/hud";
import { currentActor, statsOf } from "../actors";
import { assignActionSkill, equipItem } from "../equipment";
import type { GameScene } from "../game-scene";
import { useItemOn } from "../item-use";
import { fitVitals, refillVitals } from "../vitals";

type ActorCommands = Pick<
  Required<EventHost>,
  | "restoreParty"
  | "useItem"
  | "changeHp"
  | "changeMp"
  | "changeStats"
  | "changeEquipment"
  | "changeSkills"
  | "changeStatusEffect"
  | "fullRecover"
  | "changeLevel"
  | "changeExperience"
>;

/** How events change the strength and the state of the party's members. */
export function actorCommands(scene: GameScene): ActorCommands {
  const { state } = scene;
  const change = (target: ActorTarget, apply: (actor: Actor) => void) => {
    for (const actor of actorsOf(scene, target)) apply(actor);
    updateHud(scene);
  };
  return {
    restoreParty: () => change({ kind: "party" }, (actor) => refillVitals(scene, actor)),
    useItem: (itemId, actorId) => useItemOn(scene, itemId, actorId),
    changeHp: (target, operation, amount, allowKnockout) =>
      change(target, (actor) => changeVital(scene, actor, "Hp", operation, amount, allowKnockout ? 0 : 1)),
    changeMp: (target, operation, amount) =>
      change(target, (actor) => changeVital(scene, actor, "Mp", operation, amount, 0)),
    changeStats: (target, stat, operation, amount) =>
      change(target, (actor) => {
        const bonuses = { ...ownValue(state.actorStatBonuses, actor.id) };
        const bonus = Math.round(applyOperation(bonuses[stat] ?? 0, operation, amount));
        bonuses[stat] = boundStatModifier(stat, bonus);
        state.actorStatBonuses[actor.id] = bonuses;
        fitVitals(scene, actor);
      }),
    changeEquipment: (actorId, slotId, itemId) => equipItem(scene, actorId, slotId, itemId),
    changeSkills: (target, skillId, learn) =>
      change(target, (actor) => changeSkill(scene, actor, skillId, learn)),
    changeStatusEffect: (target, statusEffectId, apply) =>
      change(target, ({ id }) => changeMembership(state.actorStatusEffectIds, id, statusEffectId, apply)),
    fullRecover: (target) =>
      change(target, (actor) => {
        refillVitals(scene, actor);
        state.actorStatusEffectIds[actor.id] = [];
      }),
    changeLevel: (target, operation, amount) =>
      change(target, (actor) => {
        const wanted = Math.round(applyOperation(levelOf(state, actor), operation, amount));
        const level = Math.min(maximumLevel(actor), Math.max(1, wanted));
        state.actorLevel[actor.id] = level;
        state.actorExperience[actor.id] = experienceForLevel(actor, level);
        fitVitals(scene, actor);
      }),
    changeExperience: (target, operation, amount) =>
      change(target, (actor) => {
        const current = ownValue(state.actorExperience, actor.id) ?? 0;
        const wanted = Math.round(applyOperation(current, operation, amount));
        // Experience is never taken away.
        const progress = { level: levelOf(state, actor), experience: current };
        if (wanted > current) applyExperience(progress, actor, wanted - current);
        state.actorLevel[actor.id] = progress.level;
        state.actorExperience[actor.id] = progress.experience;
        fitVitals(scene, actor);
      }),
  };
}

/** Those whom a command means, in the party's order. */
export function actorsOf(scene: GameScene, target: ActorTarget): Actor[] {
  if (target.kind === "leader") return [currentActor(scene)];
  const actorIds = target.kind === "party" ? scene.state.partyActorIds : [target.actorId];
  return actorIds.flatMap((actorId) => scene.records.actors.get(actorId) ?? []);
}

function changeVital(
  scene: GameScene,
  actor: Actor,
  vital: "Hp" | "Mp",
  operation: ValueOperation,
  amount: number,
  least: number,
): void {
  const stored = scene.state[`actor${vital}`];
  const most = statsOf(scene, actor)[`max${vital}`];
  const wanted = Math.round(applyOperation(ownValue(stored, actor.id) ?? most, operation, amount));
  stored[actor.id] = Math.min(most, Math.max(least, wanted));
}

function changeSkill(scene: GameScene, { id }: Actor, skillId: string, learn: boolean): void {
  const { actorLearnedSkillIds, actorForgottenSkillIds, actorActionSkills } = scene.state;
  changeMembership(actorLearnedSkillIds, id, skillId, learn);
  changeMembership(actorForgottenSkillIds, id, skillId, !learn);
  if (learn) return;
  const bound = ownValue(actorActionSkills, id) ?? {};
  for (const slot of ACTION_SLOTS) if (ownValue(bound, slot) === skillId) assignActionSkill(scene, id, slot);
}

function changeMembership(
  lists: Record<string, string[]>,
  ownerId: string,
  memberId: string,
  belongs: boolean,
): void {
  const others = (ownValue(lists, ownerId) ?? []).filter((id) => id !== memberId);
  const already = others.length < (ownValue(lists, ownerId)?.length ?? 0);
  if (belongs && already) return;
  lists[ownerId] = belongs ? [...others, memberId] : others;
}
