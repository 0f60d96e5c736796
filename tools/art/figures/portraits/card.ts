import { createImage, type ImageBuffer } from "@halvane/shared/library/pictures/image-buffer";
import { INK, RAMPS, type RampName } from "../../drawing/palette";
import { setPixel } from "../../drawing/picture";
import type { Place, Shape } from "./shapes";

export const CARD_SIZE = 128;

export interface ShapeOptions {
  readonly shade?: (x: number, y: number) => number;
  /** Tone of the one-pixel rim; none when null. */
  readonly line?: number | null;
  readonly tag?: string;
  /** Painted only over these tags, which then stay as they are. */
  readonly over?: readonly string[];
}

export interface LockOptions {
  readonly tag?: string;
  /** Where along the lock it is widest, and how wide its root is beside that. */
  readonly belly?: number;
  readonly root?: number;
  /** Where along the lock the shine lies, and where its tip goes dark. */
  readonly gloss?: readonly [from: number, to: number];
  readonly dark?: number;
  readonly line?: number;
}

const NO_GLOSS = [2, 2] as const;
export const MATT: LockOptions = { gloss: NO_GLOSS };

/** Flat shapes laid over each other like paper cut-outs, each shaded from a ramp. */
export class Card {
  private readonly ramps: (RampName | undefined)[] = Array(CARD_SIZE * CARD_SIZE).fill(undefined);
  private readonly tones = new Int8Array(CARD_SIZE * CARD_SIZE);
  private readonly tags: string[] = Array(CARD_SIZE * CARD_SIZE).fill("");

  put(x: number, y: number, ramp: RampName, tone: number, tag?: string): void {
    if (x < 0 || y < 0 || x >= CARD_SIZE || y >= CARD_SIZE) return;
    const place = y * CARD_SIZE + x;
    this.ramps[place] = ramp;
    this.tones[place] = tone;
    if (tag !== undefined) this.tags[place] = tag;
  }

  shape(
    inside: Shape,
    ramp: RampName,
    { shade = () => 3, line = 1, tag = "", over }: ShapeOptions = {},
  ): this {
    const filled = new Uint8Array(CARD_SIZE * CARD_SIZE);
    forEachPlace((x, y, place) => {
      if (inside(x + 0.5, y + 0.5) && (!over || over.includes(this.tags[place]!))) filled[place] = 1;
    });
    const isOutside = (x: number, y: number) =>
      x >= 0 && y >= 0 && x < CARD_SIZE && y < CARD_SIZE && !filled[y * CARD_SIZE + x];
    forEachPlace((x, y, place) => {
      if (!filled[place]) return;
      const isRim = isOutside(x - 1, y) || isOutside(x + 1, y) || isOutside(x, y - 1) || isOutside(x, y + 1);
      this.put(x, y, ramp, line !== null && isRim ? line : shade(x + 0.5, y + 0.5), over ? undefined : tag);
    });
    return this;
  }

  /** One hair lock, or any tapered ribbon, along a curve from root to tip. */
  lock(
    [from, bend, to]: readonly [Place, Place, Place],
    width: number,
    ramp: RampName,
    options: LockOptions = {},
  ): this {
    const { tag = "hair", belly = 0.35, root = 0.75, gloss = [0.3, 0.46], dark = 0.82, line = 1 } = options;
    const spine = ribbon(from, bend, to, width, belly, root);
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
      // Positive on the side that faces the light.
      const facing = point.dy * 0.6 - point.dx * 0.8;
      const lit = side * Math.sign(facing) * Math.min(1, Math.abs(facing) * 2);
      const isRim = (1 - nearest) * point.width < 1 && along > 0.04;
      this.put(x, y, ramp, isRim ? line : lockTone(along, side, lit, gloss, dark), tag);
    });
    return this;
  }

  /** Everything tagged `from` throws a shadow on what is tagged `onto`. */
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

  line(points: readonly Place[], ramp: RampName, tone: number, thickness = 1): this {
    for (let index = 1; index < points.length; index++) {
      const [ax, ay] = points[index - 1]!;
      const [bx, by] = points[index]!;
      const steps = Math.ceil(Math.max(Math.abs(bx - ax), Math.abs(by - ay))) || 1;
      for (let step = 0; step <= steps; step++) {
        const x = Math.round(ax + ((bx - ax) * step) / steps);
        const y = Math.round(ay + ((by - ay) * step) / steps);
        for (let row = 0; row < thickness; row++) this.put(x, y + row, ramp, tone);
      }
    }
    return this;
  }

  /** The finished picture, with an ink line round everything. */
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

function ribbon(
  [ax, ay]: Place,
  [bx, by]: Place,
  [cx, cy]: Place,
  width: number,
  belly: number,
  root: number,
) {
  return Array.from({ length: 49 }, (_, step): SpinePoint => {
    const t = step / 48;
    const u = 1 - t;
    const dx = 2 * u * (bx - ax) + 2 * t * (cx - bx);
    const dy = 2 * u * (by - ay) + 2 * t * (cy - by);
    const length = Math.hypot(dx, dy) || 1;
    const swell =
      t < belly
        ? root + (1 - root) * Math.sin(((t / belly) * Math.PI) / 2)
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

/** The shine runs across a lock in a zigzag, with a few brightest pixels in its middle. */
function lockTone(
  along: number,
  side: number,
  lit: number,
  gloss: readonly [number, number],
  dark: number,
): number {
  const zigzag = 0.035 * Math.cos(side * 7);
  const start = gloss[0] + zigzag;
  const end = gloss[1] + zigzag;
  if (along > start && along < end - Math.abs(side) * 0.07) {
    return along > start + 0.05 && along < end - 0.06 && Math.abs(side + 0.1) < 0.45 ? 5 : 4;
  }
  return lit < -0.42 || along > dark + side * 0.1 ? 2 : 3;
}
