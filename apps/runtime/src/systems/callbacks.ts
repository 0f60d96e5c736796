import type { Combatant } from "@halvane/shared/combat/combatants";
import type { DamageResult } from "@halvane/shared/combat/damage";
import type { WorldCircle } from "@halvane/shared/combat/hit-shapes";
import type { Actor } from "@halvane/shared/model/actors";
import type { Point } from "@halvane/shared/model/identifiers";
import type { GameMap } from "@halvane/shared/model/maps";
import type { Skill } from "@halvane/shared/model/skills";
import type { Stats } from "@halvane/shared/model/stats";
import type { EnemyVisual, EntitySprite } from "../core/game-world";

export interface AnimatedRecord {
  animationSetId?: string | undefined;
  spriteAssetId?: string | undefined;
}

/** The scene's operations that several systems call. Each system's record picks what it needs. */
export interface RecordLookups {
  actorById(actorId: string): Actor | undefined;
  skillById(skillId: string): Skill | undefined;
  skillIdsOf(actor: Actor): string[];
  /** The sheet: level growth, equipment and bonuses, without statuses. */
  statsOf(actor: Actor): Stats;
  spriteOf(actor: Actor): string | undefined;
  setKeyOf(owner: AnimatedRecord): string | undefined;
  nameOf(actor: Actor): string;
}

export interface MapLookups {
  currentMap(): GameMap;
  /** Absent in an arena, which has no walls. */
  wallMap(): GameMap | undefined;
  /** The divisor of walking speed at a pixel position. */
  terrainCost(x: number, y: number): number;
  /** In tiles, the leader's first; absent: the party trails in line. */
  formationOffsets(): readonly Point[] | undefined;
  /** Whether figures face eight ways or four. */
  eightWay(): boolean;
}

export interface CombatFeedback {
  showEffect(assetId: string, x: number, y: number): void;
  /** The skill's own animation or effect, else the usual one. */
  playSkillEffect(skill: Skill, at: Point, userId: string, usualEffect: string): void;
  showDangerArea(area: WorldCircle, durationMs: number): void;
  /** Points over a head; "drained" is an enemy whom a status has hurt. */
  showNumber(sprite: EntitySprite, meaning: "healed" | "hurt" | "drained", amount: number): void;
  /** What a blow does to a party member; `guarded`: part of it was blocked. */
  showPartyHit(sprite: EntitySprite, result: DamageResult, guarded: boolean): void;
  /** The height at which feedback over the figure is drawn; `ratio` 0 is the feet, 1 the head. */
  aboveHead(sprite: EntitySprite, ratio?: number): number;
}

/** What becomes of a blow that has touched somebody. */
export interface Hits {
  hitEnemy(attacker: Combatant, enemy: EnemyVisual, skill: Skill): DamageResult;
  /** `shot`: where it is. All else comes from where the enemy stands. */
  hitPlayer(enemy: EnemyVisual, skill: Skill, shot?: Readonly<Point>): void;
}
