import type Phaser from "phaser";
import { DEPTH } from "../figures/depths";
import { colorToNumber } from "./colors";
import { ImagePool } from "./image-pool";
import type { ScreenPins } from "./screen-pins";
import { softDisc } from "./soft-discs";
import type { WeatherField } from "./weather-field";

const HAZE_COLOR = colorToNumber("#b9c4d6");
const BLOB_FLATNESS = 0.55;
const BLOB_SIZE = 64;
/** The engine's own white picture. */
const PLAIN = "__WHITE";

/** Shows the weather: a haze over the screen, and before it everything that falls or drifts. */
export class WeatherDrawing {
  readonly #field: WeatherField;
  readonly #haze: Phaser.GameObjects.Rectangle;
  readonly #images: ImagePool;
  readonly #blob: string;

  constructor(scene: Phaser.Scene, pins: ScreenPins, field: WeatherField) {
    this.#field = field;
    this.#haze = pins.addCover(scene, DEPTH.weather).setFillStyle(HAZE_COLOR);
    const view = scene.add.container().setScrollFactor(0).setDepth(DEPTH.weather);
    pins.pin(view, 0, 0);
    this.#images = new ImagePool(scene, view, 0);
    this.#blob = softDisc(scene, "engine:fog-bank", BLOB_SIZE, [
      [0, 1],
      [0.4, 0.85],
      [1, 0],
    ]);
  }

  draw(): void {
    const { profile, level, haze, particles } = this.#field;
    this.#haze.setAlpha(haze);
    this.#images.show(particles.length);
    if (!profile) return;
    const { shape, width, color } = profile;
    const texture = shape === "blob" ? this.#blob : PLAIN;
    for (const [index, particle] of particles.entries()) {
      const { x, y, size, alpha, velocityX, velocityY } = particle;
      const image = this.#images
        .take(index, texture, color)
        .setPosition(x, y)
        .setAlpha(alpha * level);
      if (shape === "streak") {
        image.setRotation(Math.atan2(velocityY, velocityX)).setDisplaySize(size, width);
      } else {
        image
          .setRotation(0)
          .setDisplaySize(shape === "blob" ? size : width, shape === "blob" ? size * BLOB_FLATNESS : size);
      }
    }
  }
}
