import type { EntitySprite } from "../../core/game-world";
import { touchesFigure } from "../../systems/battle/contact";
import { aboveHead } from "../figures/figure-extras";
import type { GameScene } from "../game-scene";

const FADE_MS = 150;
const OPACITY_SEEN_THROUGH = 0.6;
/** The height of the player's shoulders, as a fraction of the height of the head. */
const SHOULDERS = 0.5;
/** The distance from the player's middle to each shoulder, in pixels. */
const SHOULDER_PIXELS = 8;

/**
 * Fades enemies and followers that hide the player in battle. A boss is so tall that a player behind it would be
 * completely invisible.
 */
export function fadeCoveringFighters(scene: GameScene, deltaMs: number): void {
  const { world } = scene;
  const { player } = world;
  // After a victory, the defeated enemies fade out.
  if (!player || world.finishingBattle) return;
  const y = aboveHead(scene, player, SHOULDERS);
  const covers = (fighter: EntitySprite, x: number) =>
    touchesFigure(world, { shape: "circle", x, y, radius: 1 }, fighter);
  const fade = (fighter: EntitySprite) => {
    // Fighters at the player's height or below are drawn over the player. They hide the player only if they are taller
    // and cover both shoulders. Their height is checked too, because the hurt boxes of low animals are too tall.
    const hidesPlayer =
      world.combat &&
      fighter.y >= player.y &&
      aboveHead(scene, fighter, 1) < y &&
      covers(fighter, player.x - SHOULDER_PIXELS) &&
      covers(fighter, player.x + SHOULDER_PIXELS);
    const alpha = fighter.alpha + (hidesPlayer ? -deltaMs : deltaMs) / FADE_MS;
    fighter.setAlpha(Math.min(1, Math.max(OPACITY_SEEN_THROUGH, alpha)));
  };
  for (const { object, fallen } of world.enemyVisuals) if (!fallen) fade(object);
  for (const { object } of world.partyFollowers) fade(object);
}
