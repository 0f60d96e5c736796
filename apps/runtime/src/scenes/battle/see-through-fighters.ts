import type { EntitySprite } from "../../core/game-world";
import { touchesFigure } from "../../systems/battle/contact";
import { aboveHead } from "../figures/figure-extras";
import type { GameScene } from "../game-scene";

const FADE_MS = 150;
const OPACITY_SEEN_THROUGH = 0.5;
/** The height of the player's chest, as a fraction of the height of the head. */
const CHEST = 0.5;

/**
 * Fades enemies and followers that hide the player in battle. A boss is so tall that a player behind it would be
 * completely invisible.
 */
export function fadeCoveringFighters(scene: GameScene, deltaMs: number): void {
  const { world } = scene;
  const { player } = world;
  // After a victory, the defeated enemies fade out.
  if (!player || world.finishingBattle) return;
  const chest = { shape: "circle", x: player.x, y: aboveHead(scene, player, CHEST), radius: 1 } as const;
  const fade = (fighter: EntitySprite) => {
    const covers = world.combat && fighter.y > player.y && touchesFigure(world, chest, fighter);
    const alpha = fighter.alpha + (covers ? -deltaMs : deltaMs) / FADE_MS;
    fighter.setAlpha(Math.min(1, Math.max(OPACITY_SEEN_THROUGH, alpha)));
  };
  for (const { object, fallen } of world.enemyVisuals) if (!fallen) fade(object);
  for (const { object } of world.partyFollowers) fade(object);
}
