import { createImage, type ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { type Paint, paintRamp } from "../drawing/paints";
import { LIGHT, type Ramp } from "../drawing/palette";
import { shadowLevel } from "../drawing/shadow";

const EMPTY = 0;
/** All ramps used so far. Pixels store the index of their ramp in this list. */
const RAMP_OF_ID: (Ramp | null)[] = [null];
const ID_OF_PAINT = new Map<Paint, number>();

function idOf(paint: Paint): number {
  const known = ID_OF_PAINT.get(paint);
  if (known !== undefined) return known;
  const id = RAMP_OF_ID.push(paintRamp(paint)) - 1;
  ID_OF_PAINT.set(paint, id);
  return id;
}

const SHADOW = idOf("shadow");

const clampLevel = (level: number) => Math.max(0, Math.min(6, Math.round(level)));

/** How much light falls on a surface with this normal: right, down, toward the player. */
export const lightOn = (right: number, down: number, toward: number): number =>
  right * LIGHT[0] - down * LIGHT[1] + toward * LIGHT[2];

/**
 * A constant level, or a function that returns the level for a position. Where it returns null, the pixel doesn't
 * change.
 */
type Levels = number | ((x: number, y: number) => number | null | undefined);
type BallLevels = number | ((a: number, b: number, c: number, lit: number) => number | null | undefined);
type StampKey = Readonly<Record<string, readonly [Paint, number]>>;

/**
 * A picture that stores a material and a level for each pixel instead of a color. Shading, outlines and shadows only
 * change levels, so all colors come from the ramps.
 */
export class Surface {
  readonly ramps: Uint16Array;
  readonly levels: Int8Array;

  constructor(
    readonly w: number,
    readonly h: number,
    readonly wrap = false,
  ) {
    this.ramps = new Uint16Array(w * h);
    this.levels = new Int8Array(w * h);
  }

  private at(x: number, y: number): number {
    if (this.wrap) {
      const column = ((x % this.w) + this.w) % this.w;
      const row = ((y % this.h) + this.h) % this.h;
      return row * this.w + column;
    }
    return x < 0 || y < 0 || x >= this.w || y >= this.h ? -1 : y * this.w + x;
  }

  private putId(x: number, y: number, ramp: number, level: number): void {
    const index = this.at(Math.trunc(x), Math.trunc(y));
    if (index < 0) return;
    this.ramps[index] = ramp;
    this.levels[index] = clampLevel(level);
  }

  put(x: number, y: number, ramp: Paint, level: number): void {
    this.putId(x, y, idOf(ramp), level);
  }

  /** Copies a pixel of another surface, optionally some levels lighter or darker. */
  putFrom(x: number, y: number, source: Surface, sourceX: number, sourceY: number, change = 0): void {
    const index = source.at(sourceX, sourceY);
    if (index >= 0 && source.ramps[index] !== EMPTY) {
      this.putId(x, y, source.ramps[index]!, source.levels[index]! + change);
    }
  }

  level(x: number, y: number): number {
    const index = this.at(x, y);
    return index < 0 ? 0 : this.levels[index]!;
  }

  /** Whether the pixel has any content, including shadows. */
  filled(x: number, y: number): boolean {
    const index = this.at(x, y);
    return index >= 0 && this.ramps[index] !== EMPTY;
  }

  solid(x: number, y: number): boolean {
    const index = this.at(x, y);
    return index >= 0 && this.ramps[index] !== EMPTY && this.ramps[index] !== SHADOW;
  }

  /** The share of pixels with this material, from 0 to 1. */
  share(ramp: Paint): number {
    const own = idOf(ramp);
    return this.ramps.filter((id) => id === own).length / this.ramps.length;
  }

  /** Makes a pixel lighter or darker within its material. */
  add(x: number, y: number, change: number): void {
    if (!this.solid(x, y)) return;
    const index = this.at(x, y);
    this.levels[index] = clampLevel(this.levels[index]! + change);
  }

  clear(x: number, y: number): void {
    const index = this.at(x, y);
    if (index >= 0) this.ramps[index] = EMPTY;
  }

  rect(x: number, y: number, w: number, h: number, ramp: Paint, levels: Levels): this {
    for (let j = 0; j < h; j++) {
      for (let i = 0; i < w; i++) {
        const level = typeof levels === "function" ? levels(i, j) : levels;
        if (typeof level === "number") this.put(x + i, y + j, ramp, level);
      }
    }
    return this;
  }

  shade(x: number, y: number, w: number, h: number, change: number): this {
    for (let j = 0; j < h; j++) for (let i = 0; i < w; i++) this.add(x + i, y + j, change);
    return this;
  }

  line(x0: number, y0: number, x1: number, y1: number, ramp: Paint, level: number, thickness = 1): this {
    const steps = Math.max(Math.abs(x1 - x0), Math.abs(y1 - y0), 1);
    for (let step = 0; step <= steps; step++) {
      const x = Math.round(x0 + ((x1 - x0) * step) / steps);
      const y = Math.round(y0 + ((y1 - y0) * step) / steps);
      this.rect(x, y, thickness, thickness, ramp, level);
    }
    return this;
  }

  poly(points: readonly (readonly [number, number])[], ramp: Paint, levels: Levels): this {
    const rows = points.map((point) => point[1]);
    for (let y = Math.floor(Math.min(...rows)); y <= Math.max(...rows); y++) {
      const crossings = crossingsAt(points, y + 0.5);
      for (let pair = 0; pair + 1 < crossings.length; pair += 2) {
        for (let x = Math.ceil(crossings[pair]! - 0.5); x + 0.5 < crossings[pair + 1]!; x++) {
          const level = typeof levels === "function" ? levels(x, y) : levels;
          if (typeof level === "number") this.put(x, y, ramp, level);
        }
      }
    }
    return this;
  }

  /**
   * Draws an ellipse, shaded as a ball. `levels` gets the position on the ball (a, b, c from -1 to 1) and its light.
   */
  ball(cx: number, cy: number, rx: number, ry: number, ramp: Paint, levels: BallLevels): this {
    for (let y = Math.floor(cy - ry); y <= cy + ry; y++) {
      for (let x = Math.floor(cx - rx); x <= cx + rx; x++) {
        const a = (x + 0.5 - cx) / rx;
        const b = (y + 0.5 - cy) / ry;
        if (a * a + b * b > 1) continue;
        const c = Math.sqrt(1 - a * a - b * b);
        const lit = lightOn(a, b, c);
        const level = typeof levels === "function" ? levels(a, b, c, lit) : levels;
        if (typeof level === "number") this.put(x, y, ramp, level);
      }
    }
    return this;
  }

  /** Draws a small picture from text: digits are levels, "." is empty, and other letters are in `key`. */
  stamp(x: number, y: number, rows: readonly string[], ramp: Paint, key: StampKey = {}): this {
    rows.forEach((row, j) => {
      [...row].forEach((letter, i) => {
        if (letter === "." || letter === " ") return;
        const [ownRamp, level] = key[letter] ?? [ramp, Number(letter)];
        this.put(x + i, y + j, ownRamp, level);
      });
    });
    return this;
  }

  blit(source: Surface, x: number, y: number, { flip = false } = {}): this {
    for (let j = 0; j < source.h; j++) {
      for (let i = 0; i < source.w; i++) {
        this.putFrom(x + i, y + j, source, flip ? source.w - 1 - i : i, j);
      }
    }
    return this;
  }

  crop(x: number, y: number, w: number, h: number): Surface {
    const result = new Surface(w, h);
    for (let j = 0; j < h; j++) for (let i = 0; i < w; i++) result.putFrom(i, j, this, x + i, y + j);
    return result;
  }

  /**
   * Darkens the edge pixels of an object: to the level `lit` toward the light, otherwise to `dark`. The outline is
   * inside the object and never black.
   */
  outline({ lit = 1, dark = 0 } = {}): this {
    const edge: [number, number][] = [];
    for (let y = 0; y < this.h; y++) {
      for (let x = 0; x < this.w; x++) {
        if (!this.solid(x, y)) continue;
        if (!this.solid(x + 1, y) || !this.solid(x, y + 1)) edge.push([this.at(x, y), dark]);
        else if (!this.solid(x - 1, y) || !this.solid(x, y - 1)) edge.push([this.at(x, y), lit]);
      }
    }
    for (const [index, level] of edge) this.levels[index] = Math.min(this.levels[index]!, level);
    return this;
  }

  /** The shadow where an object touches the ground. It never covers the object. */
  contact(cx: number, cy: number, rx: number, ry: number): this {
    for (let y = Math.floor(cy - ry - 2); y <= cy + ry + 2; y++) {
      for (let x = Math.floor(cx - rx - 3); x <= cx + rx + 3; x++) {
        if (this.solid(x, y)) continue;
        const level = shadowLevel(Math.hypot((x + 0.5 - cx) / (rx + 2), (y + 0.5 - cy) / (ry + 1.5)));
        if (level === undefined || (this.filled(x, y) && this.level(x, y) <= level)) continue;
        this.put(x, y, "shadow", level);
      }
    }
    return this;
  }

  /** Fills the empty pixels of a rectangle with shadow. The last `rim` rows are fainter. */
  floorShadow(x: number, y: number, w: number, h: number, rim = 2): this {
    for (let j = 0; j < h; j++) {
      for (let i = 0; i < w; i++) {
        if (!this.filled(x + i, y + j)) this.put(x + i, y + j, "shadow", j >= h - rim ? 2 : 0);
      }
    }
    return this;
  }

  toImage(): ImageBuffer {
    const image = createImage(this.w, this.h);
    for (let index = 0; index < this.ramps.length; index++) {
      const ramp = RAMP_OF_ID[this.ramps[index]!];
      if (ramp) image.data.set(ramp[this.levels[index]!]!, index * 4);
    }
    return image;
  }
}

function crossingsAt(points: readonly (readonly [number, number])[], y: number): number[] {
  const crossings: number[] = [];
  points.forEach(([ax, ay], index) => {
    const [bx, by] = points[(index + 1) % points.length]!;
    if (ay <= y !== by <= y) crossings.push(ax + ((y - ay) / (by - ay)) * (bx - ax));
  });
  return crossings.sort((a, b) => a - b);
}
