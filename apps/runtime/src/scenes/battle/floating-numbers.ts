import { type Effectiveness, effectivenessLabel } from "@halvane/shared/combat/damage";
import type Phaser from "phaser";
import { DEPTH } from "../../visual/figures/depths";

const STYLE: Phaser.Types.GameObjects.Text.TextStyle = {
  fontFamily: 'ui-monospace, "Cascadia Mono", monospace',
  stroke: "#1a0f0a",
  strokeThickness: 3,
};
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
  const word = effectiveness && effectivenessLabel(effectiveness);
  if (word) {
    const wordColor = effectiveness === "weak" ? WORD.weakColor : WORD.color;
    const text = scene.add.text(x, y - WORD.above, word, { ...STYLE, fontSize: WORD.size, color: wordColor });
    rise(scene, text.setDepth(DEPTH.numbers + 1), y - WORD.rise, WORD.durationMs);
  }
  const fontSize = large ? NUMBER.largeSize : NUMBER.size;
  const text = scene.add.text(x, y, String(Math.max(0, Math.round(amount))), { ...STYLE, fontSize, color });
  rise(scene, text.setDepth(DEPTH.numbers), y - NUMBER.rise, NUMBER.durationMs);
}

/** Stays readable while it rises, and is gone at the top. */
function rise(scene: Phaser.Scene, text: Phaser.GameObjects.Text, y: number, duration: number): void {
  text.setOrigin(0.5);
  scene.tweens.add({ targets: text, y, duration, ease: "Cubic.easeOut", onComplete: () => text.destroy() });
  scene.tweens.add({ targets: text, alpha: 0, duration, ease: "Cubic.easeIn" });
}
