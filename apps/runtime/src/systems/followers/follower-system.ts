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
  /** The sheet with the current statuses folded in. */
  battleStats(actor: Actor): Stats;
  /** The walls and solid events near a sprite. */
  motionObstacles(sprite: EntitySprite): Box[];
  inflictSkillStatuses(target: Combatant, skill: Skill): void;
  onStateChanged(state: RuntimeState): void;
}

/** What the followers work with. */
export interface FollowerServices {
  scene: Phaser.Scene;
  world: GameWorld;
  partyAi: PartyAiSystem;
  projectiles: ProjectileSystem;
  callbacks: FollowerCallbacks;
  /** The sprite that shows a member; one who is in reserve or hidden has none. */
  allySprite(actorId: string): EntitySprite | undefined;
}

const DECISION_PERIOD_MS = 200;
const IDLE = { ruleId: null, action: "follow", coolingDown: false } as const;
const FALLEN: PartyDecision = { ...IDLE, reason: "defeated → follow" };
const HIDDEN: PartyDecision = { ...IDLE, reason: "hidden → follow" };

/**
 * The members who walk behind the player and fight for him. They are no fighters of the battle's simulation, which
 * ends when the controlled member falls: what they deal and take is reckoned with fighters made for one blow.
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

  /** Once a frame: makes up the followers' minds, and carries on with what they have begun. */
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

  /** Once the scene has made the followers anew. */
  takePlaces(): void {
    this.#movement.takePlaces();
  }

  update(deltaMs: number): void {
    this.#movement.update(deltaMs);
  }

  /** The sprite that shows a member; one who is in reserve or hidden has none. */
  allySprite(actorId: string): EntitySprite | undefined {
    const { world } = this.#services;
    if (actorId === world.controlledActorId) return world.player;
    return presentFollowers(world).find((follower) => follower.actorId === actorId)?.object;
  }

  combatantFor(actorId: string): Combatant | undefined {
    return this.#damage.combatantFor(actorId);
  }

  /** A heal or a blessing on a member of the party, whoever casts it. */
  helpAlly(caster: Actor, skill: Skill, targetId: string): void {
    this.#damage.helpAlly(caster, skill, targetId);
  }

  /** An enemy's blow on a follower, who neither guards nor parries. */
  takeHit(enemy: EnemyVisual, actorId: string, skill: Skill): void {
    this.#damage.takeHit(enemy, actorId, skill);
  }

  onProjectileFrame(follower: PartyFollower, event: ProjectileEvent, frame: AnimationFrame): void {
    this.#actions.onProjectileFrame(follower, event, frame);
  }
}

/** Whoever is down, or not to be seen, only follows. */
function dropAll(ai: FollowerAiState, decision: PartyDecision): void {
  ai.decision = decision;
  delete ai.swing;
  delete ai.rangedCast;
  delete ai.timedCast;
}
