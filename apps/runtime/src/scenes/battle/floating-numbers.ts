import { type Effectiveness, effectivenessLabel } from "@halvane/shared/combat/damage";
import type Phaser from "phaser";
import type { EntitySprite } from "../../core/game-world";
import { DEPTH } from "../../visual/figures/depths";
import { addOutlinedText } from "../../visual/figures/outlined-font";
import { aboveHead } from "../figures/figure-extras";
import type { GameScene } from "../game-scene";

const NUMBER = { size: 12, largeSize: 15, rise: 26, durationMs: 650 } as const;
const WORD = {
  size: 10,
  above: 13,
  rise: 36,
  durationMs: 750,
  weakColor: "#ffb347",
  color: "#9fd8ff",
} as const;

interface Look {
  color: string;
  /** 0 is at the feet, 1 at the head. */
  height?: number;
  large?: boolean;
}

const MEANINGS = {
  struck: { color: "#ffffff" },
  critical: { color: "#ffd94d", large: true },
  countered: { color: "#ffe9a8", large: true },
  drained: { color: "#ffffff", height: 0.8 },
  hurt: { color: "#ff9d8a", height: 0.8 },
  blocked: { color: "#9fd8ff", height: 0.8 },
  parried: { color: "#ffffff", height: 0.9, large: true },
  healed: { color: "#8aff9d" },
  harmed: { color: "#ff8a8a" },
  refreshed: { color: "#8ad0ff", height: 1.35 },
} satisfies Record<string, Look>;

/** Shows lost or gained points rising above a character. For hits, also whether the element was effective. */
export function showNumber(
  scene: GameScene,
  sprite: EntitySprite,
  meaning: keyof typeof MEANINGS,
  amount: number,
  effectiveness?: Effectiveness,
): void {
  const { color, height, large }: Look = MEANINGS[meaning];
  const { x } = sprite;
  const y = aboveHead(scene, sprite, height);
  if (effectiveness) showEffectiveness(scene, x, y, effectiveness);
  const points = String(Math.max(0, Math.round(amount)));
  const label = addOutlinedText(scene, x, y, points, large ? NUMBER.largeSize : NUMBER.size, color);
  rise(scene, label.setDepth(DEPTH.numbers), y - NUMBER.rise, NUMBER.durationMs);
}

/** Shows the word "Immune" above a character instead of a number. */
export function showImmunity(scene: GameScene, sprite: EntitySprite): void {
  showEffectiveness(scene, sprite.x, aboveHead(scene, sprite), "immune");
}

/** Shows the word above the number; no word for normal effectiveness. */
function showEffectiveness(scene: GameScene, x: number, y: number, effectiveness: Effectiveness): void {
  const word = effectivenessLabel(effectiveness);
  if (!word) return;
  const color = effectiveness === "weak" ? WORD.weakColor : WORD.color;
  const label = addOutlinedText(scene, x, y - WORD.above, word, WORD.size, color);
  rise(scene, label.setDepth(DEPTH.numbers + 1), y - WORD.rise, WORD.durationMs);
}

/** Fades slowly at first, so that the text stays readable while it rises. */
function rise(scene: GameScene, label: Phaser.GameObjects.BitmapText, y: number, duration: number): void {
  scene.tweens.add({ targets: label, y, duration, ease: "Cubic.easeOut", onComplete: () => label.destroy() });
  scene.tweens.add({ targets: label, alpha: 0, duration, ease: "Cubic.easeIn" });
}
