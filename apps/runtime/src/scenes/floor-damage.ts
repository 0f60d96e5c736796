import { tintFigure } from "../visual/figures/figure-tint";
import { currentActor } from "./actors";
import { playBattleSound } from "./battle/battle-sounds";
import { showNumber } from "./battle/floating-numbers";
import { showGameOver } from "./battle/game-over";
import type { GameScene } from "./game-scene";
import { vitalsOf } from "./vitals";

const HURT = { tint: 0xffb0a0, tintMs: 100 } as const;

/** Applies the damage of the floor. Returns true if it has defeated the controlled character. */
export function updateFloorDamage(scene: GameScene, deltaMs: number): boolean {
  const { world, state, terrain } = scene;
  const { player, combat } = world;
  if (!player || world.busy || world.finishingBattle || world.battleMode === "separate-arena") return false;
  const damage = terrain.damageTick(deltaMs, terrain.at(player.x, player.y).damage);
  if (damage <= 0) return false;
  const actor = currentActor(scene);
  const before = vitalsOf(scene, actor).hp;
  const hp = Math.max(0, before - damage);
  state.actorHp[actor.id] = hp;
  const fighter = combat?.combatants[0];
  if (fighter) {
    fighter.hp = hp;
    fighter.alive = hp > 0;
  }
  if (hp < before) {
    showNumber(scene, player, "hurt", before - hp);
    tintFigure(scene, player, HURT.tint, HURT.tintMs);
    playBattleSound(scene, "partyHurt", player);
    scene.dependencies.onStateChanged(state);
  }
  if (hp > 0) return false;
  if (combat) {
    scene.battle.beginFinish("defeat");
  } else {
    playBattleSound(scene, "partyFalls", player);
    showGameOver(scene);
  }
  return true;
}
