import { type DamageResult, elementColor } from "@halvane/shared/combat/damage";
import type { Point } from "@halvane/shared/model/identifiers";
import type { Skill } from "@halvane/shared/model/skills";
import type { EnemyVisual, EntitySprite } from "../../core/game-world";
import { endAttack, standsFirm } from "../../systems/battle/stagger";
import { flashFigure, tintFigure } from "../../visual/figures/figure-tint";
import { tipOver } from "../../visual/figures/lying-figure";
import { setKeyOf } from "../actors";
import { aboveHead } from "../figures/figure-extras";
import type { GameScene } from "../game-scene";
import { playBattleSound } from "./battle-sounds";
import { showEffectiveness, showNumber } from "./floating-numbers";
import { stopForHit } from "./hit-stop";
import { playPlayerAction } from "./player-actions";
import { playSkillEffect } from "./skill-effects";

const HIT_FLASH_MS = 70;
const WHITE = 0xffffff;
/** Where blows strike a figure, as a share of its height. */
const CHEST = 0.38;
const SPARKS = {
  count: 14,
  speed: 165,
  spread: Math.PI,
  direction: 0,
  lifetimeMs: 380,
  gravity: 460,
  size: 4.5,
  endScale: 0.1,
} as const;

/** Of an enemy without a picture of lying down, who is soon gone. */
const BEATEN_ALPHA = 0.55;

const ENEMY_NUMBER = { plain: "#ffffff", critical: "#ffd94d", countered: "#ffe9a8" } as const;
const HURT = { tint: 0xf4a0a0, number: "#ff9d8a", stopMs: 45 } as const;
const BLOCKED = { tint: 0xa8c8ff, number: "#9fd8ff", stopMs: 25 } as const;
const ARMORED_TINT = 0xffd0b0;
const HURT_TINT_MS = 90;
const PARTY_NUMBER_HEIGHT = 0.8;

export function showEnemyDamage(
  scene: GameScene,
  { object }: EnemyVisual,
  { amount, critical, effectiveness }: DamageResult,
  countered = false,
): void {
  const color = ENEMY_NUMBER[countered ? "countered" : critical ? "critical" : "plain"];
  const large = critical || countered;
  showNumber(scene, object.x, aboveHead(scene, object), { amount, color, large, effectiveness });
}

/** A blow that does no harm has no number, but looks like any other: this tells why nothing comes of it. */
export function showImmunity(scene: GameScene, sprite: EntitySprite): void {
  showEffectiveness(scene, sprite.x, aboveHead(scene, sprite), "immune");
}

/** Spark, flash, sound and reeling, whoever has struck. */
export function showEnemyHitFeedback(
  scene: GameScene,
  enemy: EnemyVisual,
  skill: Skill,
  attackerId: string,
  defeated: boolean,
): void {
  const { object, combatant, definition, direction } = enemy;
  const chest = { x: combatant.x, y: combatant.y - Math.round(object.displayHeight * CHEST) };
  playSkillEffect(scene, skill, chest, attackerId);
  emitSparks(scene, chest, elementColor(skill.element, scene.bundle.database.elements));
  playBattleSound(scene, skill.projectileAssetId ? "pierce" : "cut", object);
  flashFigure(scene, object, WHITE, HIT_FLASH_MS);
  if (defeated) {
    fellEnemy(scene, enemy);
  } else if (!standsFirm(enemy)) {
    const setKey = setKeyOf(scene, definition);
    if (setKey) scene.world.animations?.play(object, setKey, "hurt", direction, true);
  }
}

/** The enemy lies down and stays there; once. */
export function fellEnemy(scene: GameScene, enemy: EnemyVisual): void {
  if (enemy.fallen) return;
  enemy.fallen = true;
  const { object, definition, direction } = enemy;
  endAttack(enemy);
  object.body!.enable = false;
  playBattleSound(scene, "enemyFalls", object);
  const setKey = setKeyOf(scene, definition);
  const clip = setKey && scene.world.animations?.play(object, setKey, "defeat", direction, true);
  if (!clip) tipOver(object, BEATEN_ALPHA);
}

function emitSparks({ layers }: GameScene, { x, y }: Point, color: string): void {
  layers.particles.emit({ x, y, color, ...SPARKS });
}

/** Number, colour and sound over a member who has lost health; the controlled one reels as well. */
export function showPartyHit(
  scene: GameScene,
  sprite: EntitySprite,
  { amount, effectiveness }: DamageResult,
  guarded: boolean,
): void {
  const { tint, number: color } = guarded ? BLOCKED : HURT;
  const controlled = sprite === scene.world.player;
  const armored = controlled && !guarded && heroStandsFirm(scene);
  tintFigure(scene, sprite, armored ? ARMORED_TINT : tint, HURT_TINT_MS);
  const y = aboveHead(scene, sprite, PARTY_NUMBER_HEIGHT);
  showNumber(scene, sprite.x, y, { amount, color, effectiveness });
  playBattleSound(scene, guarded ? "block" : "partyHurt", sprite);
  if (!controlled || armored) return;
  if (!guarded && scene.time.now >= scene.world.actionLockedUntil) {
    scene.movement.halt();
    playPlayerAction(scene, "hurt");
  }
  stopForHit(scene, guarded ? BLOCKED.stopMs : HURT.stopMs);
}

/** Some actions are not broken off by blows. */
function heroStandsFirm({ world }: GameScene): boolean {
  return [world.playerSwing, world.playerCast].some((action) => action?.skill.superArmor);
}
