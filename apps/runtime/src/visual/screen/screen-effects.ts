import type { ScreenTint, WeatherKind } from "@halvane/shared/model/event-values";
import type Phaser from "phaser";
import { DEPTH } from "../figures/depths";
import { colorToNumber } from "./colors";
import { LastingTween } from "./lasting-tween";
import type { ScreenPins } from "./screen-pins";
import { WeatherDrawing } from "./weather-drawing";
import { WeatherField, type WeatherView } from "./weather-field";

const NO_TINT: Readonly<ScreenTint> = { color: "#000000", opacity: 0 };

/** Tint, flash and weather effects that cover the whole screen. */
export class ScreenEffects {
  readonly #camera: Phaser.Cameras.Scene2D.Camera;
  readonly #tintCover: Phaser.GameObjects.Rectangle;
  readonly #flashCover: Phaser.GameObjects.Rectangle;
  readonly #tinting: LastingTween;
  readonly #flashing: LastingTween;
  readonly #weather: WeatherField;
  readonly #weatherDrawing: WeatherDrawing;
  readonly #view: WeatherView = { x: 0, y: 0, width: 0, height: 0 };
  #tint: ScreenTint = { ...NO_TINT };

  constructor(scene: Phaser.Scene, pins: ScreenPins, random?: () => number) {
    this.#camera = pins.camera;
    this.#tintCover = pins.addCover(scene, DEPTH.tint);
    this.#flashCover = pins.addCover(scene, DEPTH.flash);
    this.#tinting = new LastingTween(scene);
    this.#flashing = new LastingTween(scene);
    this.#weather = new WeatherField(random);
    this.#weatherDrawing = new WeatherDrawing(scene, pins, this.#weather);
  }

  /** The requested tint, even while the screen is still fading to it. */
  get tintState(): ScreenTint {
    return { ...this.#tint };
  }

  get weatherKind(): WeatherKind {
    return this.#weather.kind;
  }

  get particleCount(): number {
    return this.#weather.particles.length;
  }

  /** Changes the color at once and fades the opacity. A tint that fades out keeps its color until the end. */
  tint(color: string, opacity: number, durationMs: number): void {
    this.#tint = { color, opacity };
    if (opacity > 0) this.#tintCover.setFillStyle(colorToNumber(color));
    this.#tinting.stop();
    if (durationMs <= 0) {
      this.#tintCover.setAlpha(opacity);
      return;
    }
    void this.#tinting.run({
      targets: this.#tintCover,
      alpha: opacity,
      duration: durationMs,
      ease: "Sine.easeInOut",
    });
  }

  /**
   * Resolves when the flash has faded, even if the player has flashes turned off, so that scenes keep their timing.
   */
  async flash(color: string, durationMs: number, intensity: number): Promise<void> {
    if (durationMs <= 0) return;
    this.#flashCover.setFillStyle(colorToNumber(color)).setAlpha(intensity);
    await this.#flashing.run({
      targets: this.#flashCover,
      alpha: 0,
      duration: durationMs,
      ease: "Quad.easeOut",
    });
  }

  setWeather(kind: WeatherKind, intensity: number, durationMs: number): void {
    this.#weather.set(kind, intensity, durationMs);
  }

  update(deltaMs: number): void {
    const { width, height, zoom, scrollX, scrollY } = this.#camera;
    this.#view.width = width / zoom;
    this.#view.height = height / zoom;
    this.#view.x = scrollX + (width - this.#view.width) / 2;
    this.#view.y = scrollY + (height - this.#view.height) / 2;
    this.#weather.update(deltaMs, this.#view);
    this.#weatherDrawing.draw();
  }

  reset(): void {
    this.tint(NO_TINT.color, NO_TINT.opacity, 0);
    this.#flashing.stop();
    this.#flashCover.setAlpha(0);
    this.setWeather("none", 0, 0);
  }
}
