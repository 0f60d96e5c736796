import type { ColorValue } from "@halvane/shared/pixels/colors";
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { PixelCanvas } from "@halvane/shared/pixels/pixel-canvas";

const OUTLINE: ColorValue = "#1d1626";
const SHADOW_STRENGTH = 150;

/** A traveler in a hooded cloak, with a pack and a walking staff. */
export function drawWayfarer(): ImageBuffer {
  const canvas = new PixelCanvas(48, 48);
  // Boots and legs
  canvas.rect(19, 40, 4, 5, "#4a3a44");
  canvas.rect(25, 40, 4, 5, "#4a3a44");
  canvas.rect(18, 44, 5, 3, "#7a4b32");
  canvas.rect(25, 44, 5, 3, "#7a4b32");
  canvas.rect(18, 46, 5, 1, "#573323");
  canvas.rect(25, 46, 5, 1, "#573323");
  // Bedroll, seen on both sides of the shoulders
  canvas.rect(13, 23, 22, 5, "#b98a54");
  canvas.rect(13, 23, 22, 1, "#d9ad6e");
  canvas.rect(13, 27, 22, 1, "#8d6238");
  // Cloak
  canvas.polygon(
    [
      [18, 23],
      [30, 23],
      [34, 41],
      [14, 41],
    ],
    "#2f7d78",
  );
  canvas.polygon(
    [
      [18, 23],
      [21, 23],
      [19, 41],
      [14, 41],
    ],
    "#45a395",
  );
  canvas.polygon(
    [
      [28, 23],
      [30, 23],
      [34, 41],
      [30, 41],
    ],
    "#215a5e",
  );
  canvas.rect(15, 40, 19, 1, "#1b474d");
  // Tunic where the cloak opens, with a belt
  canvas.polygon(
    [
      [22, 25],
      [26, 25],
      [28, 40],
      [20, 40],
    ],
    "#e3cf9f",
  );
  canvas.polygon(
    [
      [25, 25],
      [26, 25],
      [28, 40],
      [26, 40],
    ],
    "#bfa473",
  );
  canvas.rect(20, 33, 9, 2, "#6f4429");
  canvas.rect(23, 33, 3, 2, "#f0c75e");
  // Hood
  canvas.ellipse(24, 15, 9, 9.5, "#2f7d78");
  canvas.ellipse(22, 13, 6.5, 7, "#45a395");
  canvas.ellipse(24, 14.5, 7.5, 8, "#36908a");
  canvas.rect(16, 17, 2, 5, "#2f7d78");
  canvas.rect(31, 15, 2, 7, "#215a5e");
  // Face and fringe
  canvas.ellipse(24, 17, 5.6, 6, "#f2c198");
  canvas.rect(20, 20, 9, 2, "#e0a57c");
  canvas.rect(19, 11, 11, 3, "#6b3f2a");
  canvas.rect(19, 14, 3, 2, "#6b3f2a");
  canvas.rect(28, 14, 2, 2, "#6b3f2a");
  canvas.rect(22, 11, 4, 1, "#93593a");
  canvas.rect(21, 17, 2, 3, "#2a2030");
  canvas.rect(26, 17, 2, 3, "#2a2030");
  canvas.pixel(21, 17, "#ffffff");
  canvas.pixel(26, 17, "#ffffff");
  // Scarf and its clasp
  canvas.rect(18, 22, 13, 3, "#c8503f");
  canvas.rect(18, 22, 13, 1, "#e57a58");
  canvas.rect(23, 23, 3, 2, "#f0c75e");
  // Hands
  canvas.rect(16, 32, 3, 3, "#f2c198");
  canvas.rect(33, 29, 3, 3, "#f2c198");
  // Staff with a lit stone
  canvas.rect(35, 13, 2, 33, "#8d5c35");
  canvas.rect(35, 13, 1, 33, "#b67c48");
  canvas.rect(34, 30, 3, 2, "#f2c198");
  canvas.ellipse(35.5, 11, 2.6, 2.9, "#f7d774");
  canvas.rect(35, 9, 1, 2, "#fff6cf");
  outline(canvas);
  return canvas.image;
}

/** A low, thorny creature that glares. */
export function drawThornling(): ImageBuffer {
  const canvas = new PixelCanvas(48, 48);
  // Thorns, back row first
  for (const [baseX, baseY, tipX, tipY] of THORNS) {
    canvas.polygon(
      [
        [baseX - 3, baseY],
        [tipX, tipY],
        [baseX + 3, baseY],
      ],
      "#d8c48a",
    );
    canvas.polygon(
      [
        [baseX, baseY],
        [tipX, tipY],
        [baseX + 3, baseY],
      ],
      "#a5824f",
    );
  }
  // Feet
  canvas.ellipse(15, 44, 4, 2.6, "#4d3350");
  canvas.ellipse(33, 44, 4, 2.6, "#4d3350");
  canvas.ellipse(24, 45, 3.6, 2, "#4d3350");
  // Body, lit from the upper left
  canvas.ellipse(24, 32, 15, 12.5, "#5d3a66");
  canvas.ellipse(23, 31, 13.5, 11, "#7d4a80");
  canvas.ellipse(20.5, 28, 9, 7, "#9c6099");
  canvas.ellipse(17.5, 25.5, 4, 2.6, "#bd83b1");
  // Leaves
  canvas.rect(23, 15, 2, 5, "#4b8545");
  canvas.ellipse(21, 14, 3, 1.8, "#6fae56");
  canvas.ellipse(27, 13, 3, 1.8, "#4b8545");
  // Eyes under heavy brows
  canvas.ellipse(18, 31, 3.4, 3.6, "#ffe27a");
  canvas.ellipse(30, 31, 3.4, 3.6, "#ffe27a");
  canvas.rect(18, 30, 2, 4, "#3a1b2c");
  canvas.rect(29, 30, 2, 4, "#3a1b2c");
  canvas.line(14, 26, 21, 29, "#40264a", 2);
  canvas.line(34, 26, 27, 29, "#40264a", 2);
  // Mouth with two teeth
  canvas.rect(18, 37, 13, 3, "#35172b");
  canvas.rect(20, 37, 2, 2, "#fff4d8");
  canvas.rect(27, 37, 2, 2, "#fff4d8");
  canvas.rect(21, 40, 7, 1, "#35172b");
  outline(canvas);
  return canvas.image;
}

const THORNS: readonly (readonly [baseX: number, baseY: number, tipX: number, tipY: number])[] = [
  [13, 26, 5, 15],
  [18, 22, 14, 9],
  [30, 22, 35, 9],
  [35, 26, 43, 15],
  [10, 33, 1, 28],
  [38, 33, 47, 28],
];

/** A soft patch, densest in the middle. */
export function drawGroundShadow(): ImageBuffer {
  const canvas = new PixelCanvas(48, 24);
  for (let y = 0; y < 24; y += 1) {
    for (let x = 0; x < 48; x += 1) {
      const distance = Math.hypot((x - 23.5) / 17, (y - 11.5) / 7);
      const strength = Math.min(1, Math.max(0, (1 - distance) * 2));
      canvas.pixel(x, y, [18, 12, 26, Math.round(strength * SHADOW_STRENGTH)]);
    }
  }
  return canvas.image;
}

/** Draws a dark outline of one pixel around the figure, so that it stands out from any floor. */
function outline(canvas: PixelCanvas): void {
  const { width, height } = canvas;
  const drawn = canvas.image.data.slice();
  const isDrawn = (x: number, y: number) =>
    x >= 0 && y >= 0 && x < width && y < height && drawn[(y * width + x) * 4 + 3]! > 0;
  for (let y = 0; y < height; y += 1) {
    for (let x = 0; x < width; x += 1) {
      if (isDrawn(x, y)) continue;
      if (isDrawn(x - 1, y) || isDrawn(x + 1, y) || isDrawn(x, y - 1) || isDrawn(x, y + 1)) {
        canvas.pixel(x, y, OUTLINE);
      }
    }
  }
}
