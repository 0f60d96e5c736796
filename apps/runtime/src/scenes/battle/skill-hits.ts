import { applyDamage, type Combatant } from "@halvane/shared/combat/combatants";
import { calculateDamage, type DamageResult } from "@halvane/shared/combat/damage";
import type { CombatSimulation } from "@halvane/shared/combat/simulation";
import { BadTiming } from "@halvane/shared/combat/skill-activation";
import { applySkillStatuses } from "@halvane/shared/combat/statuses";
import { ownValue } from "@halvane/shared/model/own-value";
import type { Skill } from "@halvane/shared/model/skills";
import { renewStatusTimes } from "../../core/actor-statuses";
import { failureText } from "../../core/failure-text";
import type { EnemyVisual } from "../../core/game-world";
import { USUAL_EFFECTS } from "../../core/usual-effects";
import type { GameScene } from "../game-scene";
import { showEnemyHitFeedback, showImmunity } from "./hit-feedback";
import { showEffect } from "./skill-effects";

const EFFECT_ABOVE_FEET_PIXELS = 18;

/** Strikes a fighter of the battle with the skill. `activated`: it was paid for when it began. */
export function applySkill(
  scene: GameScene,
  attacker: Combatant,
  target: Combatant,
  skill: Skill,
  enemy?: EnemyVisual,
  activated = false,
): DamageResult | undefined {
  const { combat } = scene.world;
  if (!combat) return undefined;
  const isDodged = target.invulnerableUntilMs > combat.timeMs;
  try {
    const result = resolve(scene, combat, attacker, target, skill, activated);
    if (enemy) showEnemyHitFeedback(scene, enemy, skill, attacker.id, result.defeated);
    else
      showEffect(
        scene,
        skill.effectAssetId ?? USUAL_EFFECTS.impact,
        target.x,
        target.y - EFFECT_ABOVE_FEET_PIXELS,
      );
    const struck = enemy?.object ?? scene.world.player;
    if (struck && result.effectiveness === "immune") showImmunity(scene, struck);
    if (!isDodged) inflictSkillStatuses(scene, target, skill);
    return result;
  } catch (error) {
    if (!(error instanceof BadTiming)) scene.ui.showToast(failureText(error), "error");
    return undefined;
  }
}

function resolve(
  { dependencies: { random } }: GameScene,
  combat: CombatSimulation,
  attacker: Combatant,
  target: Combatant,
  skill: Skill,
  activated: boolean,
): DamageResult {
  if (attacker.team === "party") {
    const strike = activated ? combat.resolveSkillHit : combat.useSkill;
    return strike.call(combat, attacker.id, target.id, skill, random);
  }
  const result = calculateDamage(attacker, target, skill, random);
  const amount = applyDamage(target, result.amount, combat.timeMs);
  return { ...result, amount, defeated: !target.alive };
}

/** Party members keep in the state what they have caught, so that it can outlast the battle. */
export function inflictSkillStatuses({ state, bundle }: GameScene, target: Combatant, skill: Skill): void {
  if (skill.statusEffectIds.length === 0 || !target.alive) return;
  const added = applySkillStatuses(target, skill, bundle.database.statusEffects).map(({ id }) => id);
  if (target.team !== "party") return;
  renewStatusTimes(state, target.id, skill.statusEffectIds);
  if (added.length === 0) return;
  const known = ownValue(state.actorStatusEffectIds, target.id) ?? [];
  state.actorStatusEffectIds[target.id] = [...known, ...added.filter((id) => !known.includes(id))];
}
