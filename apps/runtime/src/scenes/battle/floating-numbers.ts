import { type Effectiveness, effectivenessLabel } from "@halvane/shared/combat/damage";
import type Phaser from "phaser";
import { DEPTH } from "../../visual/figures/depths";
import { addOutlinedText } from "../../visual/figures/outlined-font";

const NUMBER = { size: 12, largeSize: 15, rise: 26, durationMs: 650 } as const;
const WORD = {
  size: 10,
  above: 13,
  rise: 36,
  durationMs: 750,
  weakColor: "#ffb347",
  color: "#9fd8ff",
} as const;

export interface FloatingNumber {
  amount: number;
  color: string;
  large?: boolean;
  effectiveness?: Effectiveness;
}

/** What a hit or a remedy was worth, rising from whoever got it. */
export function showNumber(
  scene: Phaser.Scene,
  x: number,
  y: number,
  { amount, color, large = false, effectiveness }: FloatingNumber,
): void {
  if (effectiveness) showEffectiveness(scene, x, y, effectiveness);
  const points = String(Math.max(0, Math.round(amount)));
  const label = addOutlinedText(scene, x, y, points, large ? NUMBER.largeSize : NUMBER.size, color);
  rise(scene, label.setDepth(DEPTH.numbers), y - NUMBER.rise, NUMBER.durationMs);
}

/** How somebody takes the element of a blow, above the place of its number; nothing for an ordinary blow. */
export function showEffectiveness(
  scene: Phaser.Scene,
  x: number,
  y: number,
  effectiveness: Effectiveness,
): void {
  const word = effectivenessLabel(effectiveness);
  if (!word) return;
  const color = effectiveness === "weak" ? WORD.weakColor : WORD.color;
  const label = addOutlinedText(scene, x, y - WORD.above, word, WORD.size, color);
  rise(scene, label.setDepth(DEPTH.numbers + 1), y - WORD.rise, WORD.durationMs);
}

/** Stays readable while it rises, and is gone at the top. */
function rise(scene: Phaser.Scene, label: Phaser.GameObjects.BitmapText, y: number, duration: number): void {
  scene.tweens.add({ targets: label, y, duration, ease: "Cubic.easeOut", onComplete: () => label.destroy() });
  scene.tweens.add({ targets: label, alpha: 0, duration, ease: "Cubic.easeIn" });
}
