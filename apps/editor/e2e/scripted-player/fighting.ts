import type { EnemyAttack } from "@halvane/runtime/core/game-world";
import { hold, keysTowards, press } from "./key-presses";
import { scene } from "./running-game";

/** How long a human needs to notice the start of an attack. */
const NOTICES_AFTER_MS = 260;
const ATTACK_DISTANCE = 36;
const SAFE_DISTANCE = 64;
/**
 * Within this distance, the player rarely turns toward the enemy, because a hero who walks into an enemy can't block.
 */
const NEAR = 28;
const TURNS_EVERY = 4;
/** The number of hits that the player tries after each enemy attack. */
const HITS = 3;
const HURT_SHARE = 0.4;
const DRINKS_EVERY_MS = 1500;

/** Time before a blast at which the player rolls. An earlier roll would end before the blast hits. */
const ROLLS_BEFORE_MS = 180;

const noticedAt = new WeakMap<EnemyAttack, number>();
let hitsLeft = HITS;
let wasAttacking = false;
let drankAt = 0;
let glances = 0;

/** Plays a few frames of a battle: blocks the enemy's attack, hits back, and heals when health is low. */
export async function fight(): Promise<void> {
  const { world, time } = scene();
  const { player, combat, enemyVisuals } = world;
  const hero = combat?.combatants[0];
  if (!player || !hero || world.finishingBattle) {
    hold();
    return window.playFrames(4);
  }
  const enemies = enemyVisuals
    .filter(({ combatant }) => combatant.alive)
    .map((enemy) => {
      const [x, y] = [enemy.object.x - player.x, enemy.object.y - player.y];
      return { ...enemy, x, y, distance: Math.hypot(x, y) };
    })
    .sort((one, other) => one.distance - other.distance);
  if (hero.hp < hero.stats.maxHp * HURT_SHARE && time.now - drankAt > DRINKS_EVERY_MS) {
    drankAt = time.now;
    press("Digit1");
  }
  const isAttacking = world.playerSwing !== undefined;
  if (wasAttacking && !isAttacking) hitsLeft -= 1;
  wasAttacking = isAttacking;

  for (const { attack, x, y, distance } of enemies) {
    if (!attack || (attack.resolved && !attack.release)) continue;
    const noticed = noticedAt.get(attack) ?? time.now + NOTICES_AFTER_MS;
    noticedAt.set(attack, noticed);
    if (time.now < noticed || (distance > SAFE_DISTANCE * 2 && !attack.release)) continue;
    hitsLeft = HITS;
    const { release } = attack;
    if (release?.blastPoint) {
      hold(...keysTowards(-x || 1, -y));
      const isRolling = (hero.invulnerableUntilMs ?? 0) > combat.timeMs;
      if (release.atMs - combat.timeMs < ROLLS_BEFORE_MS && !isRolling) press("KeyR");
    } else if (time.now - noticed < 40) hold(...keysTowards(x, y));
    else hold("KeyF");
    return window.playFrames(2);
  }
  const [nearest] = enemies;
  if (!nearest) hold();
  // Hits stagger all enemies except bosses, so there is no reason to step back.
  else if (hitsLeft > 0 || !nearest.definition.boss) {
    glances += 1;
    if (nearest.distance > NEAR || glances % TURNS_EVERY === 0) hold(...keysTowards(nearest.x, nearest.y));
    else hold();
    if (nearest.distance < ATTACK_DISTANCE && !isAttacking) press("Space");
  } else if (nearest.distance < SAFE_DISTANCE) hold(...keysTowards(-nearest.x, -nearest.y));
  else {
    hold();
    // If the enemy isn't attacking, steps forward for one hit.
    hitsLeft = nearest.attack ? 0 : 1;
  }
  return window.playFrames(3);
}
