/*
 * Answers questions about what followers want to do, without keeping any state of its own. A
 * decision comes straight from the follower's `ai` record; the searches for enemies, skills and
 * injured allies find nothing, and the cooldown methods change nothing.
 */
import type { Actor } from "@halvane/shared/model/actors";
import type { Skill } from "@halvane/shared/model/skills";
import type Phaser from "phaser";
import type { EnemyVisual, GameWorld, PartyFollower } from "../../core/game-world";
import type { RuntimeState } from "../../core/runtime-state";
import type { RecordLookups } from "../callbacks";
import type { PartyDecision } from "./party-decision";

export interface PartyAiCallbacks extends RecordLookups {
  state: RuntimeState;
}

/** What each follower wants to do next. They only follow so far. */
export class PartyAiSystem {
  constructor(_scene: Phaser.Scene, _world: GameWorld, _callbacks: PartyAiCallbacks) {}

  decide(follower: PartyFollower, _actor: Actor): PartyDecision {
    // Hands out the stored object itself, not a copy, so a caller that changes it changes the
    // follower's decision.
    return follower.ai.decision;
  }

  nearestAliveEnemy(_x: number, _y: number): EnemyVisual | undefined {
    return undefined;
  }

  basicSkill(_actor: Actor, _follower?: PartyFollower): Skill | undefined {
    return undefined;
  }

  /** In pixels. */
  attackReach(_follower: PartyFollower, _actor: Actor): number {
    // With a reach of 0, no enemy at a distance counts as within range.
    return 0;
  }

  resolveDecisionSkill(_actor: Actor, _decision: PartyDecision): Skill | undefined {
    return undefined;
  }

  stampCooldown(_actor: Actor, _decision: PartyDecision, _skill?: Skill): void {}

  delayCooldown(_actor: Actor, _decision: PartyDecision, _delayMs: number): void {}

  mostInjuredAlly(): { actorId: string; hpFraction: number } | undefined {
    return undefined;
  }

  /**
   * A new array on each call, so the caller may add to it.
   */
  debugLines(): string[] {
    return [];
  }
}
