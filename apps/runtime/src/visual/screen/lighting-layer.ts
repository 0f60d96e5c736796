/*
 * Colors the view by the map's lighting and the sky. Each update works out a tint and a darkness
 * and shows one of the two: a plain wash, or a dark cover into which the lights are cut. Lights
 * come in map coordinates and are converted to the screen, as the cover lies over the view.
 * Nothing is drawn anew until a map has been set.
 */
import { darknessAtTime, darknessColor, flickerRadius, mapTint, type Tint } from "@halvane/shared/maps/tints";
import type { MapLighting } from "@halvane/shared/model/maps";
import type Phaser from "phaser";
import { DEPTH } from "../figures/depths";
import { colorToNumber } from "./colors";
import { PiercedCover } from "./pierced-cover";
import type { ScreenPins } from "./screen-pins";
import { softDisc } from "./soft-discs";

export interface WorldLight {
  x: number;
  y: number;
  /** In pixels. */
  radius: number;
  intensity: number;
  flicker: number;
  /** An offset that keeps lights from flickering in sync. */
  seed: number;
}

const FALLOFF_SIZE = 128;

/** Draws the map's lighting: a color tint, or darkness with the lights cut out. */
export class LightingLayer {
  readonly #scene: Phaser.Scene;
  readonly #pins: ScreenPins;
  readonly #wash: Phaser.GameObjects.Rectangle;
  #night: PiercedCover | undefined;
  #lighting: MapLighting | undefined;
  #tint: Tint = { color: "#000000", opacity: 0 };
  #darkness = 0;
  #elapsedMs = 0;
  #erasedLights = 0;

  constructor(scene: Phaser.Scene, pins: ScreenPins) {
    this.#scene = scene;
    this.#pins = pins;
    this.#wash = pins.addCover(scene, DEPTH.light);
  }

  get tint(): Tint {
    // A copy, so that callers can't change the layer's own tint.
    return { ...this.#tint };
  }

  get darkness(): number {
    return this.#darkness;
  }

  /** The number of lights that were cut out of the darkness in the last frame. */
  get erasedLights(): number {
    return this.#erasedLights;
  }

  setMap(lighting: MapLighting): void {
    this.#lighting = lighting;
  }

  update(deltaMs: number, sky: Tint, clockEnabled: boolean, lights: readonly WorldLight[]): void {
    this.#elapsedMs += deltaMs;
    const lighting = this.#lighting;
    if (!lighting) return;
    this.#tint = mapTint(lighting, sky, clockEnabled);
    this.#darkness = darknessAtTime(lighting, sky, clockEnabled);
    const dark = this.#darkness > 0;
    // In the dark the wash is invisible, so the tint isn't laid over the darkness as well.
    this.#wash.setFillStyle(colorToNumber(this.#tint.color)).setAlpha(dark ? 0 : this.#tint.opacity);
    this.#erasedLights = 0;
    if (dark) this.#drawNight(lighting, lights);
    else this.#night?.hide();
  }

  #drawNight(lighting: MapLighting, lights: readonly WorldLight[]): void {
    // Made in the first dark frame and then reused; by day it is only hidden.
    this.#night ??= new PiercedCover(this.#scene, this.#pins, DEPTH.darkness, lightFalloff(this.#scene));
    this.#night.fill(darknessColor(lighting), this.#darkness);
    const { scrollX, scrollY, width, height, zoom } = this.#pins.camera;
    const phase = this.#elapsedMs / 1000;
    for (const { x, y, radius, intensity, flicker, seed } of lights) {
      // The seed is added to the time in seconds, so two lights with the same flicker are at
      // different points of it.
      const shownRadius = flickerRadius(radius, flicker, phase + seed) * zoom;
      if (shownRadius <= 0 || intensity <= 0) continue;
      // The camera zooms around the middle of the view. With a width of 320, a scroll of 100 and
      // zoom 2, a light at x 300 is shown at (300 - 100 - 160) * 2 + 160 = 240.
      const screenX = (x - scrollX - width / 2) * zoom + width / 2;
      const screenY = (y - scrollY - height / 2) * zoom + height / 2;
      if (this.#night.pierce(screenX, screenY, shownRadius, intensity)) this.#erasedLights += 1;
    }
    this.#night.show();
  }
}

/** Bright around the middle, then soft towards the edge. */
function lightFalloff(scene: Phaser.Scene): string {
  return softDisc(scene, "engine:light-falloff", FALLOFF_SIZE, falloffSteps());
}

/** Overlapping rings that get stronger from the edge inwards. */
function falloffSteps(): [at: number, opacity: number][] {
  const rings = 24;
  const steps: [number, number][] = [[1, 0]];
  let dark = 1;
  for (let ring = rings; ring >= 1; ring -= 1) {
    // `dark` is the share of darkness still left, so the opacity 1 - `dark` grows inwards but
    // never reaches 1. The outermost ring takes away 2 % of it, the innermost about 24 %.
    dark *= 1 - ((1 - ring / rings) ** 2 * 0.24 + 0.02);
    steps.push([(ring - 0.5) / rings, 1 - dark]);
  }
  // The loop goes from the edge to the middle. Reversed, the positions rise from about 0.02 to 1.
  return steps.reverse();
}
