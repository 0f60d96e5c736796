import type { ScreenTint, WeatherKind } from "@halvane/shared/model/event-values";
import type Phaser from "phaser";

/** Tint, flash and weather over the whole screen. None are drawn yet; what was asked for is remembered. */
export class ScreenEffects {
  #tint: ScreenTint = { color: "#000000", opacity: 0 };
  #weatherKind: WeatherKind = "none";

  constructor(_scene: Phaser.Scene) {}

  get tintState(): ScreenTint {
    return { ...this.#tint };
  }

  get weatherKind(): WeatherKind {
    return this.#weatherKind;
  }

  get particleCount(): number {
    return 0;
  }

  tint(color: string, opacity: number, _durationMs: number): void {
    this.#tint = { color, opacity };
  }

  async flash(_color: string, _durationMs: number, _intensity: number): Promise<void> {}

  setWeather(kind: WeatherKind, _intensity: number, _durationMs: number): void {
    this.#weatherKind = kind;
  }

  update(_deltaMs: number): void {}

  /** Hides the flash; tint and weather stay. */
  clearTransient(): void {}

  reset(): void {
    this.#tint = { color: "#000000", opacity: 0 };
    this.#weatherKind = "none";
  }

  destroy(): void {}
}
