/*
 * Pins down exact results for color parsing, noise, blending and drawing. The canvas tests draw on
 * small canvases and then read the image bytes, either as the four channels of one pixel or as a
 * list of the places whose alpha isn't 0. Changes to rounding, edge handling or the noise hash
 * therefore show up as different numbers here.
 */
import { describe, expect, it } from "vitest";
import { adjust, fromHex, seededNoise, toRgba } from "./colors";
import { createImage } from "./image-buffer";
import { PixelCanvas } from "./pixel-canvas";

/**
 * Spreads the four bytes into a plain array, so that toEqual can compare them with array literals.
 */
const pixelAt = (canvas: PixelCanvas, x: number, y: number) => [
  ...canvas.image.data.subarray((y * canvas.width + x) * 4, (y * canvas.width + x) * 4 + 4),
];
const drawnPixels = (canvas: PixelCanvas) => {
  const places: string[] = [];
  for (let y = 0; y < canvas.height; y++) {
    for (let x = 0; x < canvas.width; x++) if (pixelAt(canvas, x, y)[3] !== 0) places.push(`${x},${y}`);
  }
  return places;
};

describe("colors", () => {
  // Only three digits are doubled. "abcd" is read as the number 0x00abcd, which gives 0, 171, 205,
  // and "ff" ends up in blue. Alpha digits in the text win over the argument: dd gives 221, not
  // 10. Text that isn't hex becomes black.
  it.each([
    ["#3a5a7a", undefined, [58, 90, 122, 255]],
    ["#3a5a7a", 10, [58, 90, 122, 10]],
    ["#fff", undefined, [255, 255, 255, 255]],
    ["ff", undefined, [0, 0, 255, 255]],
    ["abcd", undefined, [0, 171, 205, 255]],
    ["#ffd166dd", 10, [255, 209, 102, 221]],
    ["tomato", undefined, [0, 0, 0, 255]],
  ])("parses %s with alpha %s", (text, alpha, expected) => {
    expect(fromHex(text, alpha)).toEqual(expected);
  });

  it("changes the brightness within the valid range and keeps alpha", () => {
    // 75 - 64 is 11, while 51 - 64 and 43 - 64 would be negative and stop at 0.
    expect(adjust("#4b332b", -64)).toEqual([11, 0, 0, 255]);
    expect(adjust([250, 3, 9, 70], 20)).toEqual([255, 23, 29, 70]);
  });

  it("caches the parsed value of a color and alpha", () => {
    // Compares identity, not content: the cache must return the same array, and alpha must be part
    // of its key.
    expect(toRgba("#123456")).toBe(toRgba("#123456"));
    expect(toRgba("#123456", 10)).not.toBe(toRgba("#123456"));
  });

  it("returns the same noise on every computer", () => {
    expect(seededNoise(0, 0)).toBe(0.2212746800438675);
    expect(seededNoise(1, 2, 3)).toBe(0.9483326105280623);
  });
});

describe("the pixel canvas", () => {
  it.each([
    ["#ffffff", [255, 127, 127, 255]],
    [
      [0, 0, 0, 0],
      [255, 0, 0, 128],
    ],
    [
      [0, 0, 255, 128],
      [170, 0, 85, 192],
    ],
  ] as const)("blends half-transparent red with %s", (under, expected) => {
    // Over half-transparent blue, the new alpha is 128 + 128 × 127 / 255, about 192. Red keeps 128
    // of these 192 parts, which gives 170, and blue gets the rest, 85.
    const canvas = new PixelCanvas(1, 1, under);
    canvas.pixel(0, 0, [255, 0, 0, 128]);
    expect(pixelAt(canvas, 0, 0)).toEqual(expected);
  });

  it("draws only inside the clip, but clears everything", () => {
    const canvas = new PixelCanvas(8, 8);
    canvas.setClip(2, 2, 3, 3);
    canvas.rect(0, 0, 10, 10, "#fff");
    expect(drawnPixels(canvas)).toHaveLength(9);
    canvas.clear("#000");
    expect(drawnPixels(canvas)).toHaveLength(64);
  });

  it.each<[string, (canvas: PixelCanvas) => void, number]>([
    [
      "a filled square",
      (c) =>
        c.polygon(
          [
            [0, 0],
            [4, 0],
            [4, 4],
            [0, 4],
          ],
          "#fff",
        ),
      20,
    ],
    [
      "an outline only",
      (c) =>
        c.outlinedPolygon(
          [
            [0, 0],
            [4, 0],
            [4, 4],
            [0, 4],
          ],
          "#000",
          "#fff",
          0,
        ),
      20,
    ],
    ["a thick line, cut at the edge", (c) => c.line(0, 0, 4, 0, "#fff", 3), 12],
    ["a line without thickness", (c) => c.line(0, 0, 4, 0, "#fff", 0), 0],
    ["a dot", (c) => c.ellipse(5, 5, 0.4, 0.4, "#fff"), 1],
    ["a disc between pixels", (c) => c.ellipse(2.5, 2.5, 0, 0, "#fff"), 0],
    ["a ring so thick that only its center stays empty", (c) => c.ring(10, 10, 3, 3, "#fff", 5), 28],
    ["one pixel for a rectangle without width that starts inside it", (c) => c.rect(0.5, 0, 0, 1, "#fff"), 1],
  ])("draws %s", (_name, draw, count) => {
    // The count is only right if a new canvas starts out transparent, because each visible pixel
    // is counted.
    const canvas = new PixelCanvas(20, 20);
    draw(canvas);
    expect(drawnPixels(canvas)).toHaveLength(count);
  });

  it("clears the inside of a ring", () => {
    const canvas = new PixelCanvas(20, 20, "#123");
    canvas.ring(10, 10, 5, 5, "#fff");
    expect(pixelAt(canvas, 10, 10)).toEqual([0, 0, 0, 0]);
  });

  it("draws into a shared buffer", () => {
    const image = createImage(2, 2);
    // The canvas must write to the image's own bytes. Pixel (1, 1) is the last of four, so it
    // starts at byte 12.
    PixelCanvas.over(image).pixel(1, 1, "#ff0000");
    expect([...image.data.subarray(12)]).toEqual([255, 0, 0, 255]);
  });

  it("rejects invalid sizes", () => {
    // 1.3 × 1.1 × 4 isn't a whole number of bytes. The second size gives -16, which is whole but
    // negative.
    expect(() => createImage(1.3, 1.1)).toThrow("1.3 × 1.1");
    expect(() => createImage(-1, 4)).toThrow();
  });
});
