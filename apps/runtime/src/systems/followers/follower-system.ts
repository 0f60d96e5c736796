import type { Combatant } from "@halvane/shared/combat/combatants";
import type { ProjectileEvent } from "@halvane/shared/combat/muzzle";
import type { PartyDecision } from "@halvane/shared/combat/party-behavior";
import type { Actor } from "@halvane/shared/model/actors";
import type { AnimationFrame } from "@halvane/shared/model/animations";
import { ownValue } from "@halvane/shared/model/own-value";
import type { Skill } from "@halvane/shared/model/skills";
import type { Stats } from "@halvane/shared/model/stats";
import type { RandomSource } from "@halvane/shared/rules/random";
import type Phaser from "phaser";
import {
  type EnemyVisual,
  type EntitySprite,
  type FollowerAiState,
  type GameWorld,
  type PartyFollower,
  presentFollowers,
} from "../../core/game-world";
import type { RuntimeState } from "../../core/runtime-state";
import type { RuntimeUi } from "../../ui/runtime-ui";
import type { ProjectileSystem } from "../battle/projectile-system";
import type { CombatFeedback, Hits, MapLookups, RecordLookups } from "../callbacks";
import type { Box } from "../movement/action-motion";
import { FollowerActions } from "./follower-actions";
import { FollowerDamage } from "./follower-damage";
import { FollowerMovement } from "./follower-movement";
import type { PartyAiSystem } from "./party-ai-system";

export interface FollowerCallbacks extends RecordLookups, MapLookups, CombatFeedback, Pick<Hits, "hitEnemy"> {
  state: RuntimeState;
  ui: RuntimeUi;
  random: RandomSource;
  /** The actor's stats, including current statuses. */
  battleStats(actor: Actor): Stats;
  /** The walls and solid events near a sprite. */
  motionObstacles(sprite: EntitySprite): Box[];
  inflictSkillStatuses(target: Combatant, skill: Skill): void;
  onStateChanged(state: RuntimeState): void;
}

export interface FollowerServices {
  scene: Phaser.Scene;
  world: GameWorld;
  partyAi: PartyAiSystem;
  projectiles: ProjectileSystem;
  callbacks: FollowerCallbacks;
  /** Returns the member's sprite, or undefined for a member who is hidden or in the reserve. */
  allySprite(actorId: string): EntitySprite | undefined;
}

const DECISION_PERIOD_MS = 200;
const IDLE = { ruleId: null, action: "follow", coolingDown: false } as const;
const FALLEN: PartyDecision = { ...IDLE, reason: "defeated → follow" };
const HIDDEN: PartyDecision = { ...IDLE, reason: "hidden → follow" };

/**
 * The followers, who walk behind the player and fight alongside. They aren't part of the battle simulation, which
 * ends when the controlled member falls. Instead, temporary combatants are created for each hit.
 */
export class FollowerSystem {
  readonly #services: FollowerServices;
  readonly #movement: FollowerMovement;
  readonly #actions: FollowerActions;
  readonly #damage: FollowerDamage;

  constructor(services: Omit<FollowerServices, "allySprite">) {
    this.#services = { ...services, allySprite: (actorId) => this.allySprite(actorId) };
    this.#damage = new FollowerDamage(this.#services);
    this.#movement = new FollowerMovement(this.#services);
    this.#actions = new FollowerActions(this.#services, this.#damage);
  }

  /** Call this every frame: updates the followers' decisions and advances their actions. */
  tickAi(): void {
    const { player, combat, gameOver, busy, partyFollowers, followersVisible } = this.#services.world;
    if (!player) return;
    for (const follower of partyFollowers) {
      const actor = this.#services.callbacks.actorById(follower.actorId);
      if (!actor) continue;
      const { ai } = follower;
      const isDown = (ownValue(this.#services.callbacks.state.actorHp, actor.id) ?? 1) <= 0;
      this.#movement.lay(follower, actor, isDown && (combat !== undefined || gameOver));
      if (isDown) {
        dropAll(ai, FALLEN);
        continue;
      }
      if (!followersVisible) {
        dropAll(ai, HIDDEN);
        continue;
      }
      if (!busy && this.#services.scene.time.now >= ai.nextDecisionAt) {
        ai.decision = this.#services.partyAi.decide(follower, actor);
        ai.nextDecisionAt = this.#services.scene.time.now + DECISION_PERIOD_MS;
      }
      this.#actions.advance(follower, actor);
      if (!busy && !this.#actions.isActing(follower)) this.#actions.begin(follower, actor);
    }
  }

  /** Call this after the scene has recreated the followers. */
  takePlaces(): void {
    this.#movement.takePlaces();
  }

  update(deltaMs: number): void {
    this.#movement.update(deltaMs);
  }

  /** Returns the member's sprite, or undefined for a member who is hidden or in the reserve. */
  allySprite(actorId: string): EntitySprite | undefined {
    const { world } = this.#services;
    if (actorId === world.controlledActorId) return world.player;
    return presentFollowers(world).find((follower) => follower.actorId === actorId)?.object;
  }

  combatantFor(actorId: string): Combatant | undefined {
    return this.#damage.combatantFor(actorId);
  }

  /** Heals or supports a party member. The caster can be any member. */
  helpAlly(caster: Actor, skill: Skill, targetId: string): void {
    this.#damage.helpAlly(caster, skill, targetId);
  }

  takeHit(enemy: EnemyVisual, actorId: string, skill: Skill): void {
    this.#damage.takeHit(enemy, actorId, skill);
  }

  onProjectileFrame(follower: PartyFollower, event: ProjectileEvent, frame: AnimationFrame): void {
    this.#actions.onProjectileFrame(follower, event, frame);
  }
}

/** Cancels all actions of a follower who has fallen or is hidden. */
function dropAll(ai: FollowerAiState, decision: PartyDecision): void {
  ai.decision = decision;
  delete ai.swing;
  delete ai.rangedCast;
  delete ai.timedCast;
}
