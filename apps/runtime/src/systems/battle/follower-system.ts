/*
 * Finds the sprite that stands for a party member on the map. It reads the shared world at the
 * moment of the call, so a change of leader or followers shows at once. The frame methods leave
 * the world as it is, and the combat methods return undefined, which callers have to handle as "no
 * result".
 */
import type { Combatant } from "@halvane/shared/combat/combatants";
import type { DamageResult } from "@halvane/shared/combat/damage";
import type { Actor } from "@halvane/shared/model/actors";
import type { AnimationFrame } from "@halvane/shared/model/animations";
import type { Skill } from "@halvane/shared/model/skills";
import type { Stats } from "@halvane/shared/model/stats";
import type Phaser from "phaser";
import type { EnemyVisual, EntitySprite, GameWorld, PartyFollower } from "../../core/game-world";
import type { RuntimeState } from "../../core/runtime-state";
import type { CombatFeedback, InflictSkillStatuses, MapLookups, RecordLookups } from "../callbacks";
import type { PartyAiSystem } from "./party-ai-system";
import type { ProjectileEvent, ProjectileSystem } from "./projectile-system";

export interface FollowerCallbacks extends RecordLookups, MapLookups, CombatFeedback {
  state: RuntimeState;
  /** The sheet with the current statuses folded in. */
  battleStats(actor: Actor): Stats;
  addThreat(enemy: EnemyVisual, actorId: string, amount: number): void;
  showEnemyHitFeedback(enemy: EnemyVisual, skill: Skill, defeated: boolean): void;
  inflictSkillStatuses: InflictSkillStatuses;
}

/** Moves the members who walk behind the player, and fights for them. They stand where they were placed. */
export class FollowerSystem {
  /**
   * The one constructor argument that is kept; allySprite() needs nothing else.
   */
  readonly #world: GameWorld;

  constructor(
    _scene: Phaser.Scene,
    world: GameWorld,
    _partyAi: PartyAiSystem,
    _projectiles: ProjectileSystem,
    _callbacks: FollowerCallbacks,
  ) {
    this.#world = world;
  }

  tickAi(): void {}

  update(_deltaMs: number): void {}

  /** The sprite that shows a member; a reserve member has none. */
  allySprite(actorId: string): EntitySprite | undefined {
    // The controlled actor is shown by the player sprite, so this comes before the search among
    // the followers. The result is undefined while there is no player sprite.
    if (actorId === this.#world.controlledActorId) return this.#world.player;
    return this.#world.partyFollowers.find((follower) => follower.actorId === actorId)?.object;
  }

  /**
   * Undefined for any id, so callers can't rely on a follower having a combatant.
   */
  combatantFor(_actorId: string): Combatant | undefined {
    return undefined;
  }

  /**
   * Leaves the enemy untouched. Undefined means that no hit was worked out, which is different
   * from a hit for 0 damage.
   */
  applySkillDamage(
    _attacker: Combatant,
    _enemy: EnemyVisual,
    _skill: Skill,
    _damageMultiplier = 1,
  ): DamageResult | undefined {
    return undefined;
  }

  onProjectileFrame(_follower: PartyFollower, _event: ProjectileEvent, _frame: AnimationFrame): void {}
}
