import { fromHex, type Rgba } from "@halvane/shared/pixels/colors";
import { createImage, type ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { pastePicture, setPixel } from "../drawing/picture";
import { hashUnit, scatter, torusNoise } from "./scatter";
import type { Surface } from "./surface";

/** Position, radius and strength of a light. */
export type Light = readonly [x: number, y: number, radius: number, strength: number];

const LIGHT_STEPS = [
  [0.4, 0.38, 0.66],
  [0.47, 0.44, 0.7],
  [0.56, 0.51, 0.73],
  [0.67, 0.6, 0.76],
  [0.79, 0.7, 0.78],
  [0.91, 0.81, 0.81],
  [1.02, 0.93, 0.85],
  [1.12, 1.02, 0.89],
];

/** Returns the height of a hill line at a column. */
export type Ridge = (x: number) => number;

/** A natural hill line around `y`. With `roughness` above 1 it is craggy. */
export function ridge(seed: number, y: number, height: number, roughness = 1, length = 160): Ridge {
  return (x) => {
    let sum = 0;
    let size = 1;
    let span = length;
    for (let octave = 0; octave < 5; octave++) {
      const cell = Math.floor(x / span);
      const t = x / span - cell;
      const eased = t * t * (3 - 2 * t);
      const from = hashUnit(cell, octave, seed);
      sum += size * (from + (hashUnit(cell + 1, octave, seed) - from) * eased - 0.5);
      size *= 0.5 * roughness;
      span /= 2;
    }
    return Math.round(y - height * sum);
  };
}

/**
 * A landscape, painted from back to front. Distant areas are paler and bluer. Colors are lists from dark to light.
 */
export class Landscape {
  readonly image: ImageBuffer;

  constructor(
    readonly width: number,
    readonly height: number,
  ) {
    this.image = createImage(width, height);
  }

  set(x: number, y: number, color: Rgba): void {
    setPixel(this.image, Math.trunc(x), Math.trunc(y), color);
  }

  /** Flat bands of color with dashed borders. `glow` moves a point toward the colors of the horizon. */
  sky(colors: readonly string[], horizon: number, glow: (x: number, y: number) => number = () => 0): void {
    const bands = colors.map((color) => fromHex(color));
    for (let y = 0; y < horizon; y++) {
      for (let x = 0; x < this.width; x++) {
        const place = ((y / horizon) ** 0.9 + glow(x, y)) * bands.length;
        const band = Math.floor(place);
        const row = Math.floor(y / 2);
        const dash = hashUnit(Math.floor((x + row * 53) / 28), row, 5);
        const next = place - band > 0.72 && dash < (place - band - 0.72) * 3 ? 1 : 0;
        this.set(x, y, bands[Math.max(0, Math.min(bands.length - 1, band + next))]!);
      }
    }
  }

  disc(cx: number, cy: number, radius: number, color: string): void {
    const rgba = fromHex(color);
    for (let y = -radius; y <= radius; y++) {
      for (let x = -radius; x <= radius; x++) {
        if (Math.hypot(x, y) < radius) this.set(cx + x, cy + y, rgba);
      }
    }
  }

  /** A cloud of overlapping discs with a flat base and a lit upper edge. */
  cloud(
    x: number,
    y: number,
    size: number,
    [shade, base, rim]: readonly [string, string, string],
    seed: number,
  ) {
    const puffs = Array.from({ length: 9 }, (_, index) => {
      const across = (index / 8) * 2 - 1;
      const swell = 1 - across * across;
      return {
        x: x + across * 46 * size,
        y: y - swell * 10 * size * (0.6 + hashUnit(index, 1, seed)),
        r: (6 + 11 * swell * (0.6 + 0.6 * hashUnit(index, 2, seed))) * size,
      };
    });
    const inside = (column: number, row: number) =>
      row < y + 3 * size && puffs.some((puff) => Math.hypot(column - puff.x, row - puff.y) < puff.r);
    const tones = [fromHex(shade), fromHex(base), fromHex(rim)];
    for (let row = Math.floor(y - 45 * size); row < y + 3 * size; row++) {
      for (let column = Math.floor(x - 66 * size); column < x + 66 * size; column++) {
        if (!inside(column, row)) continue;
        const free = (distance: number) => !inside(column - distance * size * 0.7, row - distance * size);
        const tone = free(6) || free(4) ? 2 : free(13) || free(10) || row < y - 14 * size ? 1 : 0;
        this.set(column, row, tones[tone]!);
      }
    }
  }

  /** Faceted slopes between the hill line and `foot`. A fourth color adds snow on the lit sides. */
  mountains(line: Ridge, colors: readonly string[], foot: number, seed: number): void {
    const tones = colors.map((color) => fromHex(color));
    const snow = tones[3];
    const noise = torusNoise(64, 8, seed);
    for (let x = 0; x < this.width; x++) {
      const top = line(x);
      for (let y = top; y < foot; y++) {
        const depth = y - top;
        const facet = (x * 0.55 + y) % 26 < 9 ? -2 : 2;
        const slope = line(x + 7) - line(x - 7) + noise(x, Math.floor(y * 0.6)) * 5 + facet;
        const snowy = snow && depth < 16 + noise(x, 3) * 9;
        const shadedSnow = snow && depth < 9 + noise(x, 9) * 6;
        const tone = slope < 1 ? (snowy ? 3 : 2) : shadedSnow ? 2 : slope > 7 ? 0 : 1;
        this.set(x, y, tones[Math.min(tone, tones.length - 1)]!);
      }
    }
  }

  /** A forest of small firs along a hill line, with ground of the middle color below. */
  forest(line: Ridge, colors: readonly string[], seed: number, size = 1, distance = 6): void {
    const [shade, base, light] = colors.map((color) => fromHex(color));
    const places = scatter(this.width + 20, Math.round(26 * size), distance, seed, {
      wrap: false,
      tries: 6000,
    });
    for (const place of places.sort((a, b) => a.y - b.y)) {
      const x = place.x - 10;
      const foot = line(Math.max(0, x)) + place.y;
      const height = (15 + place.r * 11) * size;
      for (let row = 0; row < height; row++) {
        const step = row % Math.round(4 * size);
        const half = (row / height) * 5.5 * size + step / 2;
        for (let column = -half; column <= half; column++) {
          const tone =
            column < -half * 0.25 ? (step < 2 ? light! : base!) : column > half * 0.5 ? shade! : base!;
          this.set(x + column, foot - height + row, tone);
        }
      }
    }
    this.fill((x) => line(x) + Math.round(17 * size), colors[1]!);
  }

  /** Fills everything below a line with one color. */
  fill(line: Ridge, color: string): void {
    const rgba = fromHex(color);
    for (let x = 0; x < this.width; x++) for (let y = line(x); y < this.height; y++) this.set(x, y, rgba);
  }

  /** Ground with a repeating texture, and a lit edge along the hill line. */
  ground(line: Ridge, texture: Surface | ImageBuffer, edge: string): void {
    const picture = "toImage" in texture ? texture.toImage() : texture;
    const rim = fromHex(edge);
    for (let x = 0; x < this.width; x++) {
      for (let y = Math.max(0, line(x)); y < this.height; y++) {
        const from = ((y % picture.height) * picture.width + (x % picture.width)) * 4;
        if (y < line(x) + 2) this.set(x, y, rim);
        else this.image.data.set(picture.data.subarray(from, from + 4), (y * this.width + x) * 4);
      }
    }
  }

  /**
   * A patch of another ground in perspective: a flat oval with a ragged edge. `edge` is the color of its lit upper
   * edge.
   */
  patch(cx: number, cy: number, rx: number, ry: number, texture: Surface, edge: string, seed = 1): void {
    const picture = texture.toImage();
    const rim = fromHex(edge);
    const reach = (x: number, y: number) => {
      const turn = Math.atan2((y - cy) / ry, (x - cx) / rx);
      const ragged = 1 + Math.sin(turn * 3 + seed) * 0.08 + Math.sin(turn * 7 + seed * 2) * 0.05;
      return (
        Math.hypot((x - cx) / rx, (y - cy) / ry) / ragged + (hashUnit(x >> 2, y >> 1, seed) - 0.5) * 0.07
      );
    };
    for (let y = Math.floor(cy - ry * 1.2); y < cy + ry * 1.2; y++) {
      for (let x = Math.floor(cx - rx * 1.2); x < cx + rx * 1.2; x++) {
        if (x < 0 || y < 0 || x >= this.width || y >= this.height || reach(x, y) > 1) continue;
        const from = ((y % picture.height) * picture.width + (x % picture.width)) * 4;
        if (reach(x, y - 1) > 1) this.set(x, y, rim);
        else this.image.data.set(picture.data.subarray(from, from + 4), (y * this.width + x) * 4);
      }
    }
  }

  /** A path from the distance to the viewer, which bends and gets wider. */
  trail(from: number, to: number, top: number, width: number, texture: Surface, edge: string): void {
    const picture = texture.toImage();
    const rim = fromHex(edge);
    for (let y = top; y < this.height; y++) {
      const near = (y - top) / (this.height - top);
      const middle = from + (to - from) * near + Math.sin(near * 6) * 52 * near * (1 - near * 0.4);
      const half =
        (width * (0.12 + near * 0.88)) / 2 + Math.sin(y * 0.21) * 2 + (hashUnit(y >> 1, 1, 4) - 0.5) * 4;
      for (let x = Math.floor(middle - half); x < middle + half; x++) {
        if (x < 0 || x >= this.width) continue;
        const at = ((y % picture.height) * picture.width + (x % picture.width)) * 4;
        if (x < middle - half + 2) this.set(x, y, rim);
        else this.image.data.set(picture.data.subarray(at, at + 4), (y * this.width + x) * 4);
      }
    }
  }

  /** Darkens the picture in hard steps, except around the lights. Dark areas are cooler, lit ones warmer. */
  candlelight(lights: readonly Light[]): void {
    const uneven = torusNoise(64, 8, 3);
    const { data } = this.image;
    for (let y = 0; y < this.height; y++) {
      for (let x = 0; x < this.width; x++) {
        let light = uneven(x, y) * 0.015 + 0.03;
        for (const [cx, cy, radius, strength] of lights) {
          const distance = Math.hypot(x - cx, (y - cy) * 1.25) / radius;
          light += strength * Math.max(0, 1 - distance * distance) ** 1.3;
        }
        const step = LIGHT_STEPS[Math.max(0, Math.min(LIGHT_STEPS.length - 1, Math.floor(light * 7)))]!;
        const offset = (y * this.width + x) * 4;
        step.forEach((factor, channel) => {
          data[offset + channel] = data[offset + channel]! * factor;
        });
      }
    }
  }

  put(picture: Surface | ImageBuffer, x: number, y: number): void {
    pastePicture(this.image, "toImage" in picture ? picture.toImage() : picture, x, y);
  }
}

/** Recolors a drawing for another time of day, with one color for each of its seven levels. */
export function tinted(drawing: Surface, colors: readonly string[]): ImageBuffer {
  const picture = createImage(drawing.w, drawing.h);
  const tones = colors.map((color) => fromHex(color));
  drawing.levels.forEach((level, index) => {
    if (drawing.solid(index % drawing.w, Math.floor(index / drawing.w)))
      picture.data.set(tones[level]!, index * 4);
  });
  return picture;
}
