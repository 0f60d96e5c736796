/*
 * Shows the state of a `WeatherField` on the screen without changing it. The constructor creates a
 * haze rectangle and a pinned container with two image pools. Each `draw` then reads the field
 * afresh, sets the haze and takes one pooled image per particle. The field has to be updated
 * before `draw`, because positions and level are used as they are.
 */
import type Phaser from "phaser";
import { DEPTH } from "../figures/depths";
import { drawPlainly } from "../plain-pictures";
import { colorToNumber } from "./colors";
import { ImagePool } from "./image-pool";
import type { ScreenPins } from "./screen-pins";
import { softDisc } from "./soft-discs";
import {
  WEATHER_PROFILES,
  type WeatherField,
  type WeatherParticle,
  type WeatherProfile,
} from "./weather-field";

const HAZE_COLOR = colorToNumber("#b9c4d6");
const BLOB_FLATNESS = 0.55;
const BANK_SIZE = 64;
/** Phaser's built-in white picture. */
const PLAIN = "__WHITE";

/** Draws the weather: a haze over the screen, and the particles in front. */
export class WeatherDrawing {
  readonly #field: WeatherField;
  readonly #haze: Phaser.GameObjects.Rectangle;
  /** Raindrops and flakes. */
  readonly #bits: ImagePool;
  /** Fog banks. They are large and overlap, so they use the cheapest way of drawing. */
  readonly #banks: ImagePool;
  readonly #bank: string;

  constructor(scene: Phaser.Scene, pins: ScreenPins, field: WeatherField) {
    this.#field = field;
    this.#haze = pins.addCover(scene, DEPTH.weather).setFillStyle(HAZE_COLOR);
    const view = scene.add.container().setScrollFactor(0).setDepth(DEPTH.weather);
    pins.pin(view, 0, 0);
    this.#bits = new ImagePool(scene, view, (image) => image.setScrollFactor(0));
    this.#banks = new ImagePool(scene, view, (image) => drawPlainly(image.setScrollFactor(0)));
    // The fog color is part of this picture, so `take` gets no color for banks, while the white
    // picture is given one.
    this.#bank = fogBank(scene);
  }

  draw(): void {
    const { profile, level, haze, particles } = this.#field;
    // The field has already multiplied the haze by its level. The particles' alpha is not, so
    // `#drawParticle` does it: 0.5 at level 0.5 becomes 0.25.
    this.#haze.setAlpha(haze);
    this.#bits.begin();
    this.#banks.begin();
    if (profile) for (const particle of particles) this.#drawParticle(particle, profile, level);
    this.#bits.end();
    this.#banks.end();
  }

  #drawParticle(
    { x, y, size, alpha, velocityX, velocityY }: WeatherParticle,
    { shape, width, color }: WeatherProfile,
    level: number,
  ): void {
    const image = shape === "blob" ? this.#banks.take(this.#bank) : this.#bits.take(PLAIN, color);
    image.setPosition(x, y).setAlpha(alpha * level);
    if (shape === "blob") image.setDisplaySize(size, size * BLOB_FLATNESS);
    // Flakes and raindrops share a pool, so an image may still have a raindrop's rotation.
    if (shape === "flake") image.setRotation(0).setDisplaySize(width, size);
    // Raindrops point in the direction in which they fall.
    if (shape === "streak") image.setRotation(Math.atan2(velocityY, velocityX)).setDisplaySize(size, width);
  }
}

function fogBank(scene: Phaser.Scene): string {
  const shades = [
    [0, 1],
    [0.4, 0.85],
    [1, 0],
  ] as const;
  // `softDisc` draws the picture once per key and returns the key at once after that.
  return softDisc(scene, "engine:fog-bank", BANK_SIZE, shades, WEATHER_PROFILES.fog.color);
}
