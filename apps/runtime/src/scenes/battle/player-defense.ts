import type { Skill } from "@halvane/shared/model/skills";
import type { EnemyVisual } from "../../core/game-world";
import type { IncomingHit } from "../../systems/callbacks";
import type { GameScene } from "../game-scene";

// Guarding, parrying and hurtful floors have no effect yet.

export function updateGuard(_scene: GameScene, _locked: boolean): void {}

export function resolveIncomingHit(_scene: GameScene, skill: Skill, _x: number, _y: number): IncomingHit {
  return { skill, guard: "none" };
}

export function rewardParry(_scene: GameScene, _attacker?: EnemyVisual): void {}

/** True when the floor has knocked the controlled character out. */
export function updateTerrainDamage(_scene: GameScene, _deltaMs: number): boolean {
  return false;
}
