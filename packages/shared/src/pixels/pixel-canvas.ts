import { type ColorValue, seededNoise, toRgba } from "./colors";
import { createImage, type ImageBuffer } from "./image-buffer";
import { inside, isInRegion, type PixelRegion } from "./pixel-buffer";

export type CanvasPoint = readonly [x: number, y: number];

const TRANSPARENT: ColorValue = [0, 0, 0, 0];

/**
 * Draws shapes without antialiasing into an image buffer. All shapes are drawn with `pixel`, so clipping and blending
 * always apply.
 */
export class PixelCanvas {
  width: number;
  height: number;
  image: ImageBuffer;
  private clip: PixelRegion | undefined;

  constructor(width: number, height: number, background?: ColorValue) {
    this.width = width;
    this.height = height;
    this.image = createImage(width, height);
    if (background !== undefined) this.clear(background);
  }

  /** Creates a canvas that draws directly into an existing buffer. */
  static over(image: ImageBuffer): PixelCanvas {
    const canvas = new PixelCanvas(0, 0);
    canvas.width = image.width;
    canvas.height = image.height;
    canvas.image = image;
    return canvas;
  }

  setClip(x: number, y: number, width: number, height: number): void {
    this.clip = { x, y, width, height };
  }

  clearClip(): void {
    this.clip = undefined;
  }

  clear(color: ColorValue = TRANSPARENT): void {
    const value = toRgba(color);
    const { data } = this.image;
    for (let offset = 0; offset < data.length; offset += 4) data.set(value, offset);
  }

  pixel(x: number, y: number, color: ColorValue): void {
    const column = Math.round(x);
    const row = Math.round(y);
    if (!this.isDrawable(column, row)) return;
    const [red, green, blue, alpha] = toRgba(color);
    if (alpha <= 0) return;
    const { data } = this.image;
    const offset = (row * this.width + column) * 4;
    if (alpha >= 255) {
      data[offset] = red;
      data[offset + 1] = green;
      data[offset + 2] = blue;
      data[offset + 3] = 255;
      return;
    }
    const source = alpha / 255;
    const kept = (data[offset + 3]! / 255) * (1 - source);
    const total = source + kept;
    data[offset] = Math.round((red * source + data[offset]! * kept) / total);
    data[offset + 1] = Math.round((green * source + data[offset + 1]! * kept) / total);
    data[offset + 2] = Math.round((blue * source + data[offset + 2]! * kept) / total);
    data[offset + 3] = Math.round(total * 255);
  }

  rect(x: number, y: number, width: number, height: number, color: ColorValue): void {
    const right = Math.ceil(x + width);
    const bottom = Math.ceil(y + height);
    for (let row = Math.floor(y); row < bottom; row++) {
      for (let column = Math.floor(x); column < right; column++) this.pixel(column, row, color);
    }
  }

  strokeRect(x: number, y: number, width: number, height: number, color: ColorValue, thickness = 1): void {
    this.rect(x, y, width, thickness, color);
    this.rect(x, y + height - thickness, width, thickness, color);
    this.rect(x, y, thickness, height, color);
    this.rect(x + width - thickness, y, thickness, height, color);
  }

  line(x0: number, y0: number, x1: number, y1: number, color: ColorValue, thickness = 1): void {
    let x = Math.round(x0);
    let y = Math.round(y0);
    const endX = Math.round(x1);
    const endY = Math.round(y1);
    const dx = Math.abs(endX - x);
    const dy = -Math.abs(endY - y);
    const stepX = x < endX ? 1 : -1;
    const stepY = y < endY ? 1 : -1;
    const reach = Math.floor(thickness / 2);
    let error = dx + dy;
    for (;;) {
      this.rect(x - reach, y - reach, thickness, thickness, color);
      if (x === endX && y === endY) return;
      const doubled = 2 * error;
      if (doubled >= dy) {
        error += dy;
        x += stepX;
      }
      if (doubled <= dx) {
        error += dx;
        y += stepY;
      }
    }
  }

  ellipse(cx: number, cy: number, rx: number, ry: number, color: ColorValue): void {
    forEachInEllipse(cx, cy, rx, ry, (x, y) => this.pixel(x, y, color));
  }

  /** Draws a ring and clears everything inside it. */
  ring(cx: number, cy: number, rx: number, ry: number, color: ColorValue, thickness = 1): void {
    this.ellipse(cx, cy, rx, ry, color);
    forEachInEllipse(cx, cy, Math.max(0, rx - thickness), Math.max(0, ry - thickness), (x, y) => {
      if (this.isDrawable(x, y))
        this.image.data.fill(0, (y * this.width + x) * 4, (y * this.width + x) * 4 + 4);
    });
  }

  polygon(points: readonly CanvasPoint[], color: ColorValue): void {
    if (points.length < 3) return;
    const heights = points.map(([, y]) => y);
    const last = Math.ceil(Math.max(...heights));
    for (let row = Math.floor(Math.min(...heights)); row <= last; row++) {
      const crossings = crossingsOfRow(points, row);
      for (let index = 0; index + 1 < crossings.length; index += 2) {
        const left = Math.ceil(crossings[index]!);
        this.rect(left, row, Math.floor(crossings[index + 1]!) - left + 1, 1, color);
      }
    }
  }

  outlinedPolygon(
    points: readonly CanvasPoint[],
    fill: ColorValue,
    outline: ColorValue,
    thickness = 1,
  ): void {
    this.polygon(points, outline);
    if (thickness <= 0 || points.length === 0) return;
    const centerX = points.reduce((sum, [x]) => sum + x, 0) / points.length;
    const centerY = points.reduce((sum, [, y]) => sum + y, 0) / points.length;
    const inner = points.map(([x, y]): CanvasPoint => {
      const distance = Math.hypot(centerX - x, centerY - y);
      const share = distance === 0 ? 0 : thickness / distance;
      return [x + (centerX - x) * share, y + (centerY - y) * share];
    });
    this.polygon(inner, fill);
  }

  /** Draws a rectangle with scattered dark and light pixels. */
  textureRect(
    x: number,
    y: number,
    width: number,
    height: number,
    base: ColorValue,
    light: ColorValue,
    dark: ColorValue,
    seed = 0,
    density = 0.14,
  ): void {
    this.rect(x, y, width, height, base);
    for (let row = y; row < y + height; row++) {
      for (let column = x; column < x + width; column++) {
        const noise = seededNoise(column, row, seed);
        if (noise < density / 2) this.pixel(column, row, dark);
        else if (noise > 1 - density / 2) this.pixel(column, row, light);
      }
    }
  }

  blit(source: ImageBuffer, targetX: number, targetY: number): void {
    for (let y = 0; y < source.height; y++) {
      for (let x = 0; x < source.width; x++) {
        const offset = (y * source.width + x) * 4;
        const [red, green, blue, alpha] = source.data.subarray(offset, offset + 4);
        if (alpha !== 0) this.pixel(targetX + x, targetY + y, [red!, green!, blue!, alpha]);
      }
    }
  }

  private isDrawable(x: number, y: number): boolean {
    return inside(this.image, x, y) && (!this.clip || isInRegion(this.clip, x, y));
  }
}

function forEachInEllipse(
  cx: number,
  cy: number,
  rx: number,
  ry: number,
  visit: (x: number, y: number) => void,
): void {
  for (let y = Math.floor(cy - ry); y <= Math.ceil(cy + ry); y++) {
    for (let x = Math.floor(cx - rx); x <= Math.ceil(cx + rx); x++) {
      const u = (x - cx) / Math.max(0.001, rx);
      const v = (y - cy) / Math.max(0.001, ry);
      if (u * u + v * v <= 1) visit(x, y);
    }
  }
}

function crossingsOfRow(points: readonly CanvasPoint[], row: number): number[] {
  const crossings: number[] = [];
  points.forEach(([x1, y1], index) => {
    const [x2, y2] = points[(index + 1) % points.length]!;
    if (y1 > row !== y2 > row) crossings.push(x1 + ((row - y1) * (x2 - x1)) / (y2 - y1));
  });
  return crossings.sort((a, b) => a - b);
}
