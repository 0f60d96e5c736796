import type { Combatant, Team } from "@halvane/shared/combat/combatants";
import type { DamageResult } from "@halvane/shared/combat/damage";
import type { AnimationFrame } from "@halvane/shared/model/animations";
import type { VisualDirection } from "@halvane/shared/model/directions";
import type { AnimationFrameEvent } from "@halvane/shared/model/frame-events";
import type { Point } from "@halvane/shared/model/identifiers";
import type { GameMap } from "@halvane/shared/model/maps";
import type { Skill } from "@halvane/shared/model/skills";
import type Phaser from "phaser";
import type { EnemyVisual, EntitySprite, GameWorld } from "../../core/game-world";
import type { ApplySkill, CombatFeedback, PlayerDefense } from "../callbacks";

export type ProjectileEvent = Extract<AnimationFrameEvent, { type: "projectile" }>;

export interface ProjectileCallbacks
  extends PlayerDefense,
    Pick<CombatFeedback, "showDamageNumber" | "aboveHead"> {
  applySkill: ApplySkill;
  applyFollowerSkillDamage(attacker: Combatant, target: EnemyVisual, skill: Skill): DamageResult | undefined;
  followerCombatant(actorId: string): Combatant | undefined;
  currentActorId(): string;
  /** The map whose walls stop shots; absent in a separate arena, which has none. */
  wallMap(): GameMap | undefined;
}

export interface ProjectileLaunch {
  x: number;
  y: number;
  direction: VisualDirection;
  assetId: string;
  skill: Skill;
  attackerId: string;
  team: Team;
  /** Pixels per second. */
  speed: number;
  lifetimeMs: number;
}

/** The shots in flight. None leave yet. */
export class ProjectileSystem {
  constructor(_scene: Phaser.Scene, _world: GameWorld, _callbacks: ProjectileCallbacks) {}

  spawn(_launch: ProjectileLaunch): void {}

  spawnPlayerProjectile(_skill: Skill, _event?: ProjectileEvent, _frame?: AnimationFrame): void {}

  onPlayerProjectileFrame(_event: ProjectileEvent, _frame: AnimationFrame): void {}

  /** Where a shot starts when no clip frame names a point. */
  fallbackOrigin(sprite: EntitySprite, _direction: VisualDirection): Point {
    return { x: sprite.x, y: sprite.y };
  }

  update(): void {}
}
