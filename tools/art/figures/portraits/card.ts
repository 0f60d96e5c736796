import { createImage, type ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { INK, LIGHT, RAMPS, type RampName } from "../../drawing/palette";
import { setPixel } from "../../drawing/picture";
import type { Place, Shape } from "./shapes";

export const CARD_SIZE = 128;

/** A level of a ramp: constant, or depending on the position. */
type Tone = number | ((x: number, y: number) => number);

export interface ShapeOptions {
  readonly tone?: Tone;
  /** Tone of the one-pixel outline, or null for none. */
  readonly line?: number | null;
  readonly tag?: string;
  /** Only paints over parts with these tags, which keep their tags. */
  readonly over?: readonly string[];
}

export interface LockOptions {
  readonly tag?: string;
  /** Whether the lock has no shine. */
  readonly isDull?: boolean;
  /** The light on the whole hairstyle, by position. */
  readonly light?: (x: number, y: number) => number;
}

/** Position of a head, and its tilt around the neck in degrees clockwise. */
export interface Posture {
  readonly x: number;
  readonly y: number;
  readonly tilt: number;
}

const UPRIGHT: Posture = { x: 0, y: 0, tilt: 0 };
const NECK: Place = [64, 92];

/** The color of each letter in a stamp: ramp and tone. */
export type StampColors = Readonly<Record<string, readonly [ramp: RampName, tone: number] | undefined>>;

/** Light on a ball that fills the given oval, from -1 to 1. */
export const lightOn =
  (cx: number, cy: number, rx: number, ry: number) =>
  (px: number, py: number): number => {
    const x = (px - cx) / rx;
    const y = (py - cy) / ry;
    const depth = Math.sqrt(Math.max(0, 1 - x * x - y * y));
    return x * LIGHT[0] - y * LIGHT[1] + depth * LIGHT[2];
  };

/** A canvas of flat shapes, layered like paper cut-outs, with colors from ramps. */
export class Card {
  private readonly ramps: (RampName | undefined)[] = Array(CARD_SIZE * CARD_SIZE).fill(undefined);
  private readonly tones = new Int8Array(CARD_SIZE * CARD_SIZE);
  private readonly tags: string[] = Array(CARD_SIZE * CARD_SIZE).fill("");
  private posture = UPRIGHT;
  private isKept: Shape = () => true;

  /** Applies a posture to everything that `draw` adds. Parts outside `isKept` are cut off. */
  hold(posture: Posture, draw: () => void, isKept: Shape = () => true): this {
    this.posture = posture;
    this.isKept = isKept;
    draw();
    this.posture = UPRIGHT;
    this.isKept = () => true;
    return this;
  }

  /** Converts a point of the upright drawing to the tilted one. */
  private seen([x, y]: Place): Place {
    const { cos, sin } = this.turn();
    const [right, down] = [x - NECK[0], y - NECK[1]];
    return [
      NECK[0] + right * cos - down * sin + this.posture.x,
      NECK[1] + right * sin + down * cos + this.posture.y,
    ];
  }

  /** Converts a pixel of the tilted drawing to the upright one. */
  private upright(x: number, y: number): Place {
    const { cos, sin } = this.turn();
    const [right, down] = [x - this.posture.x - NECK[0], y - this.posture.y - NECK[1]];
    return [NECK[0] + right * cos + down * sin, NECK[1] - right * sin + down * cos];
  }

  private turn() {
    const angle = (this.posture.tilt * Math.PI) / 180;
    return { cos: Math.cos(angle), sin: Math.sin(angle) };
  }

  private put(x: number, y: number, ramp: RampName, tone: number, tag?: string): void {
    if (x < 0 || y < 0 || x >= CARD_SIZE || y >= CARD_SIZE) return;
    if (!this.isKept(...this.upright(x + 0.5, y + 0.5))) return;
    const place = y * CARD_SIZE + x;
    this.ramps[place] = ramp;
    this.tones[place] = tone;
    if (tag !== undefined) this.tags[place] = tag;
  }

  shape(inside: Shape, ramp: RampName, options: ShapeOptions = {}): this {
    const { tone = 3, line = 1, tag = "", over } = options;
    const toneAt = typeof tone === "number" ? () => tone : tone;
    const filled = new Uint8Array(CARD_SIZE * CARD_SIZE);
    forEachPlace((x, y, place) => {
      if (inside(...this.upright(x + 0.5, y + 0.5)) && (!over || over.includes(this.tags[place]!)))
        filled[place] = 1;
    });
    const isOutside = (x: number, y: number) =>
      x >= 0 && y >= 0 && x < CARD_SIZE && y < CARD_SIZE && !filled[y * CARD_SIZE + x];
    forEachPlace((x, y, place) => {
      if (!filled[place]) return;
      const isRim = isOutside(x - 1, y) || isOutside(x + 1, y) || isOutside(x, y - 1) || isOutside(x, y + 1);
      const level = line !== null && isRim ? line : toneAt(...this.upright(x + 0.5, y + 0.5));
      this.put(x, y, ramp, level, over ? undefined : tag);
    });
    return this;
  }

  /** Draws a lock of hair or another tapered ribbon, along a curve from root to tip. */
  lock(
    curve: readonly Place[],
    width: number,
    ramp: RampName,
    { tag = "hair", isDull = false, light = lightOnHair }: LockOptions = {},
  ): this {
    const [from, bend, to] = curve.map((place) => this.seen(place));
    const spine = ribbon(from!, bend!, to!, width);
    forEachPlace((x, y) => {
      let nearest = 1;
      let index = -1;
      spine.forEach((point, step) => {
        const distance = Math.hypot(x + 0.5 - point.x, y + 0.5 - point.y) / point.width;
        if (distance < nearest) {
          nearest = distance;
          index = step;
        }
      });
      if (index < 0) return;
      const point = spine[index]!;
      const along = index / (spine.length - 1);
      const side = ((x + 0.5 - point.x) * -point.dy + (y + 0.5 - point.y) * point.dx) / point.width;
      // `lit` is positive on the side toward the light.
      const facing = point.dy * 0.6 - point.dx * 0.8;
      const lit = side * Math.sign(facing) * Math.min(1, Math.abs(facing) * 2);
      const isRim = (1 - nearest) * point.width < 1 && along > 0.04;
      const place = this.upright(x + 0.5, y + 0.5);
      this.put(x, y, ramp, isRim ? 1 : hairTone(place, light(...place), side, lit, along, isDull), tag);
    });
    return this;
  }

  /** Draws a small picture from text, with its top left corner at this point. */
  stamp(
    left: number,
    top: number,
    rows: readonly string[],
    colors: StampColors,
    over?: readonly string[],
  ): this {
    forEachPlace((x, y, place) => {
      if (over && !over.includes(this.tags[place]!)) return;
      const [column, row] = this.upright(x + 0.5, y + 0.5);
      const color = colors[rows[Math.floor(row - top)]?.[Math.floor(column - left)] ?? "."];
      if (color) this.put(x, y, color[0], color[1]);
    });
    return this;
  }

  /** Draws the shadow that parts tagged `from` cast on parts tagged `onto`. */
  drop(from: readonly string[], onto: readonly string[], right: number, down: number): this {
    const shaded: number[] = [];
    forEachPlace((x, y, place) => {
      if (!onto.includes(this.tags[place]!)) return;
      for (let step = 1; step <= down; step++) {
        const column = Math.round(x - (right * step) / down);
        if (column < 0 || column >= CARD_SIZE || y < step) continue;
        if (from.includes(this.tags[(y - step) * CARD_SIZE + column]!)) {
          shaded.push(place);
          return;
        }
      }
    });
    for (const place of shaded) this.tones[place] = Math.max(1, Math.min(this.tones[place]!, 3) - 1);
    return this;
  }

  /** Draws a line of whole pixels. `over` limits it to parts with these tags. */
  line(
    points: readonly Place[],
    ramp: RampName,
    tone: number,
    thickness = 1,
    over?: readonly string[],
  ): this {
    const seen = points.map((place) => this.seen(place));
    for (let index = 1; index < seen.length; index++) {
      const [ax, ay] = seen[index - 1]!;
      const [bx, by] = seen[index]!;
      const steps = Math.ceil(Math.max(Math.abs(bx - ax), Math.abs(by - ay))) || 1;
      for (let step = 0; step <= steps; step++) {
        const x = Math.round(ax + ((bx - ax) * step) / steps);
        const y = Math.round(ay + ((by - ay) * step) / steps);
        for (let row = 0; row < thickness; row++) {
          if (!over || over.includes(this.tags[(y + row) * CARD_SIZE + x] ?? ""))
            this.put(x, y + row, ramp, tone);
        }
      }
    }
    return this;
  }

  /** The finished picture, with an outline. */
  image(): ImageBuffer {
    const image = createImage(CARD_SIZE, CARD_SIZE);
    const isPainted = (x: number, y: number) =>
      x >= 0 && y >= 0 && x < CARD_SIZE && y < CARD_SIZE && this.ramps[y * CARD_SIZE + x] !== undefined;
    forEachPlace((x, y, place) => {
      const ramp = this.ramps[place];
      if (ramp) setPixel(image, x, y, RAMPS[ramp][this.tones[place]!]!);
      else if (isPainted(x + 1, y) || isPainted(x - 1, y) || isPainted(x, y + 1) || isPainted(x, y - 1)) {
        setPixel(image, x, y, INK);
      }
    });
    return image;
  }
}

function forEachPlace(visit: (x: number, y: number, place: number) => void): void {
  for (let y = 0; y < CARD_SIZE; y++) for (let x = 0; x < CARD_SIZE; x++) visit(x, y, y * CARD_SIZE + x);
}

interface SpinePoint {
  readonly x: number;
  readonly y: number;
  readonly dx: number;
  readonly dy: number;
  readonly width: number;
}

/** Points along a ribbon that is widest at a third of its length and pointed at the tip. */
function ribbon([ax, ay]: Place, [bx, by]: Place, [cx, cy]: Place, width: number): readonly SpinePoint[] {
  const belly = 0.3;
  return Array.from({ length: 49 }, (_, step): SpinePoint => {
    const t = step / 48;
    const u = 1 - t;
    const dx = 2 * u * (bx - ax) + 2 * t * (cx - bx);
    const dy = 2 * u * (by - ay) + 2 * t * (cy - by);
    const length = Math.hypot(dx, dy) || 1;
    const swell =
      t < belly
        ? 0.9 + 0.1 * Math.sin(((t / belly) * Math.PI) / 2)
        : 1.02 - ((t - belly) / (1 - belly)) ** 1.55;
    return {
      x: u * u * ax + 2 * u * t * bx + t * t * cx,
      y: u * u * ay + 2 * u * t * by + t * t * cy,
      dx: dx / length,
      dy: dy / length,
      width: width * swell,
    };
  });
}

export const lightOnHair = lightOn(65, 52, 44, 50);

/** Height of the shine, a ring around the crown. The locks break it into a zigzag. */
const ringHeight = (x: number) => 27 + ((x - 60) / 30) ** 2 * 11;

function hairTone(
  [x, y]: Place,
  light: number,
  side: number,
  lit: number,
  along: number,
  isDull: boolean,
): number {
  const offRing = Math.abs(y - ringHeight(x) + 1.6 * Math.cos(side * 7)) + Math.abs(side) * 1.4;
  if (!isDull && light > 0.42 && offRing < 3.4) return offRing < 1.5 && light > 0.6 ? 5 : 4;
  const isTip = along > 0.8 + side * 0.1;
  return light < 0.12 || isTip || (lit < -0.42 && light < 0.8) ? 2 : 3;
}
