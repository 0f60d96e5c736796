/*
 * Works out what hits, blasts and support skills do to HP when a follower gives or takes them. A
 * follower has no lasting combatant: one is built from the HP and MP in the runtime state, used
 * for the calculation and then dropped, so a result counts only once it is written back to
 * `state.actorHp`. The controlled member differs, because a running battle holds a combatant for
 * that member, which has to be changed itself. Hits on enemies go through the `hitEnemy` callback,
 * while the code here decides who is touched and how strong the hit is.
 */
import { applyHealing, type Combatant, createCombatant } from "@halvane/shared/combat/combatants";
import { dealDamage } from "@halvane/shared/combat/damage";
import type { Actor } from "@halvane/shared/model/actors";
import type { AnimationFrame } from "@halvane/shared/model/animations";
import type { Point } from "@halvane/shared/model/identifiers";
import { ownValue } from "@halvane/shared/model/own-value";
import type { Skill } from "@halvane/shared/model/skills";
import { DEFAULT_EFFECTS } from "../../core/default-effects";
import type { EnemyVisual, FollowerSwing, PartyFollower } from "../../core/game-world";
import { t } from "../../core/runtime-text";
import { touchesFigure, touchingAttackBox } from "../battle/contact";
import { blastCircle, blastEffect } from "../battle/skill-kinds";
import { stagger } from "../battle/stagger";
import type { FollowerServices } from "./follower-system";

/** As a fraction of the character's height. */
const EFFECT_HEIGHT = 0.5;

/** Applies the damage and healing that followers deal and receive. */
export class FollowerDamage {
  readonly #services: FollowerServices;

  constructor(services: FollowerServices) {
    this.#services = services;
  }

  /** Creates a combatant for one hit. Undefined for the controlled member, who is part of the battle simulation. */
  combatantFor(actorId: string): Combatant | undefined {
    // A temporary copy of the controlled member would hold HP apart from the simulation's own
    // combatant, so that id gives undefined, just as an unknown actor does.
    const actor =
      actorId === this.#services.world.controlledActorId
        ? undefined
        : this.#services.callbacks.actorById(actorId);
    return actor && this.#createFighter(actor);
  }

  /** Applies an enemy's hit to a follower. Followers can't block or parry hits. */
  takeHit(enemy: EnemyVisual, actorId: string, skill: Skill): void {
    const { combat } = this.#services.world;
    const { state, ui, random } = this.#services.callbacks;
    const combatant = this.combatantFor(actorId);
    const sprite = this.#services.allySprite(actorId);
    // Without a sprite the member is hidden or in the reserve, and the hit is dropped before any
    // damage is rolled.
    if (!combat || !combatant || !sprite) return;
    const result = dealDamage(enemy.combatant, combatant, skill, combat.timeMs, random);
    this.#services.callbacks.showPartyHit(sprite, result, false);
    // A hit for 0 is still shown, but changes no HP and inflicts no statuses.
    if (result.amount === 0) return;
    // The combatant is gone after this call. The next one starts from this stored value, so
    // without this line each hit would meet the old HP.
    state.actorHp[actorId] = combatant.hp;
    this.#services.callbacks.inflictSkillStatuses(combatant, skill);
    if (result.defeated) {
      ui.showToast(t("battle.memberFallen", "{name} has fallen.", { name: combatant.name }), "error");
    }
    this.#services.callbacks.onStateChanged(state);
  }

  /** Hits each enemy once per swing, with the first attack box that touches it. */
  strike({ object, actorId }: PartyFollower, swing: FollowerSwing, frame: AnimationFrame): void {
    const { combat, enemyVisuals } = this.#services.world;
    if (!combat) return;
    for (const enemy of enemyVisuals) {
      const { combatant } = enemy;
      if (!combatant.alive || swing.hitTargetIds.has(combatant.id)) continue;
      const box = touchingAttackBox(this.#services.world, frame, object, enemy.object);
      if (!box) continue;
      // The set belongs to the swing and outlasts this frame. An enemy that no box touches isn't
      // added, so a later frame of the same swing can still hit it.
      swing.hitTargetIds.add(combatant.id);
      const attacker = this.combatantFor(actorId);
      if (!attacker) continue;
      // The box scales the power of this hit only, in a copy of the skill: 15 with a multiplier of
      // 1.5 becomes 23.
      const basePower = Math.round(swing.skill.basePower * box.damageMultiplier);
      const { amount } = this.#services.callbacks.hitEnemy(attacker, enemy, { ...swing.skill, basePower });
      if (amount > 0) stagger(enemy, combat.timeMs, swing.skill);
    }
  }

  /**
   * Hits every living enemy that the circle touches, with the skill's full power. Unlike a swing,
   * a blast remembers no targets, so calling this twice for one cast would hit twice. The effect
   * is shown even if nobody is touched.
   */
  blast(caster: Actor, skill: Skill, place: Readonly<Point>): void {
    const { combat, enemyVisuals } = this.#services.world;
    const attacker = this.combatantFor(caster.id);
    if (!combat || !attacker) return;
    const circle = blastCircle(skill, place);
    this.#services.callbacks.showEffect(...blastEffect(skill, circle));
    for (const enemy of enemyVisuals) {
      if (enemy.combatant.alive && touchesFigure(this.#services.world, circle, enemy.object))
        this.#services.callbacks.hitEnemy(attacker, enemy, skill);
    }
  }

  /** Heals or supports a party member. Does nothing for members in the reserve. */
  helpAlly(caster: Actor, skill: Skill, targetId: string): void {
    const target = this.#services.callbacks.actorById(targetId);
    const sprite = this.#services.allySprite(targetId);
    if (!target || !sprite) return;
    const heals = skill.basePower < 0;
    const middle = { x: sprite.x, y: this.#services.callbacks.aboveHead(sprite, EFFECT_HEIGHT) };
    const usualEffect = heals ? DEFAULT_EFFECTS.healing : DEFAULT_EFFECTS.buff;
    this.#services.callbacks.playSkillEffect(skill, middle, caster.id, usualEffect);
    const fighter = this.#services.world.combat?.combatants[0];
    // Statuses must reach the combatant that the battle uses, if the target has one.
    const helped = fighter?.id === targetId ? fighter : this.#createFighter(target);
    this.#services.callbacks.inflictSkillStatuses(helped, skill);
    if (!heals) return;
    const { magicAttack } = this.#services.callbacks.statsOf(caster);
    // Healing skills have negative power, hence the minus: power -20, magic attack 10 and scaling
    // 0.5 give 20 + 5 = 25. The result is at least 1.
    const amount = Math.max(1, Math.round(-skill.basePower + magicAttack * skill.attackScaling));
    const healed = this.#heal(target, amount);
    if (healed > 0) this.#services.callbacks.showNumber(sprite, "healed", healed);
  }

  /**
   * Stored HP and MP replace the initial values. A member without an entry counts as unhurt, with
   * full HP and MP. `alive` has to follow the stored HP, so that a fallen member isn't treated as
   * standing.
   */
  #createFighter(actor: Actor): Combatant {
    const { statsOf, nameOf, state } = this.#services.callbacks;
    const stats = statsOf(actor);
    const combatant = createCombatant(actor.id, nameOf(actor), "party", stats, actor.elementRates);
    combatant.hp = ownValue(state.actorHp, actor.id) ?? stats.maxHp;
    combatant.mp = ownValue(state.actorMp, actor.id) ?? stats.maxMp;
    combatant.alive = combatant.hp > 0;
    return combatant;
  }

  /**
   * Returns the HP actually gained, not the amount offered: from 90 of 100 HP, an amount of 30
   * stores 100 and returns 10. For the member in the simulation, the combatant is healed first and
   * the state copies its HP, which keeps both equal.
   */
  #heal({ id }: Actor, amount: number): number {
    const { state, actorById, statsOf } = this.#services.callbacks;
    const fighter = this.#services.world.combat?.combatants[0];
    if (fighter?.id === id) {
      const healed = applyHealing(fighter, amount);
      state.actorHp[id] = fighter.hp;
      return healed;
    }
    const { maxHp } = statsOf(actorById(id)!);
    const before = ownValue(state.actorHp, id) ?? maxHp;
    state.actorHp[id] = Math.min(maxHp, before + amount);
    return state.actorHp[id] - before;
  }
}
