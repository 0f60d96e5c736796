/*
 * Picks the assets whose id contains one of the words, lays each sheet on a green ground, enlarges
 * it three times and, unless "plain" is given, draws the boxes and attachment points of the clips
 * that use it. Marks are drawn after enlarging, so their lines stay one pixel thin. Without a word
 * nothing matches and nothing is written.
 */
import { createCastClips } from "@halvane/shared/content/starter/figures/cast-clips";
import { createStarterAnimationClips } from "@halvane/shared/content/starter/figures/starter-clips";
import { createWeaponClips } from "@halvane/shared/content/starter/figures/weapon-clips";
import { RENAISSANCE_ART } from "@halvane/shared/content/starter/pictures/renaissance-art";
import type { AnimationFrame } from "@halvane/shared/model/animations";
import { fromHex, type Rgba } from "@halvane/shared/pixels/colors";
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { cropPicture, enlargePicture, filledPicture, pastePicture, setPixel } from "../drawing/picture";
import { writePreview } from "../drawing/shipped-picture";
import { readPicture } from "../terrain/map-picture";

/**
 * `npx tsx tools/art/previews/clips.ts tobble-walk lyra` shows enlarged sheets with their animation data: body boxes
 * blue, hurt boxes green, attack boxes red, attachment points as crosses. "plain" hides the data.
 */
const FACTOR = 3;
const GROUND = fromHex("#6a9a5c");
const BOX_COLORS: Readonly<Record<string, Rgba>> = {
  body: fromHex("#3060ff"),
  hurt: fromHex("#20e060"),
  attack: fromHex("#ff2020"),
};
const POINT = fromHex("#ffffff");

const words = process.argv.slice(2).filter((word) => word !== "plain");
const isPlain = process.argv.includes("plain");
const clips = [...createCastClips(), ...createWeaponClips(), ...createStarterAnimationClips()];

function drawRectangle(
  image: ImageBuffer,
  left: number,
  top: number,
  right: number,
  bottom: number,
  color: Rgba,
) {
  for (let x = left; x <= right; x++) for (const y of [top, bottom]) setPixel(image, x, y, color);
  for (let y = top; y <= bottom; y++) for (const x of [left, right]) setPixel(image, x, y, color);
}

/** `originX` and `originY` are the position of the feet in the enlarged picture. */
function drawFacts(image: ImageBuffer, frame: AnimationFrame, originX: number, originY: number): void {
  // Frame data counts in unenlarged pixels from the feet, so it is scaled here and then added to
  // an origin that is already scaled.
  const px = (value: number) => Math.round(originX + value * FACTOR);
  const py = (value: number) => Math.round(originY + value * FACTOR);
  for (const { kind, shape } of frame.boxes ?? []) {
    // A shape with a radius is shown as the square around it; one with neither sides nor radius
    // shrinks to a single point.
    const [width, height] =
      shape.shape === "rectangle"
        ? [shape.width, shape.height]
        : "radius" in shape
          ? [shape.radius * 2, shape.radius * 2]
          : [0, 0];
    const [x, y] = [shape.x, shape.y];
    // Shapes are placed by their center: with the origin at 48, a box at x 4 that is 10 wide runs
    // from 48 + (4 - 5) * 3 = 45 to 48 + (4 + 5) * 3 = 75.
    drawRectangle(
      image,
      px(x - width / 2),
      py(y - height / 2),
      px(x + width / 2),
      py(y + height / 2),
      BOX_COLORS[kind] ?? POINT,
    );
  }
  for (const { id, x, y } of frame.attachments ?? []) {
    const color = id === "main-hand" ? fromHex("#ffff00") : id === "off-hand" ? fromHex("#ff80ff") : POINT;
    for (let step = -3; step <= 3; step++) {
      setPixel(image, px(x) + step, py(y), color);
      setPixel(image, px(x), py(y) + step, color);
    }
  }
}

for (const asset of RENAISSANCE_ART.assets) {
  const { frameWidth, frameHeight, columns, width, height, originX = 0, originY = 0 } = asset.metadata;
  // Assets without frame sizes or columns are skipped, since frame positions are worked out from
  // these.
  if (!frameWidth || !frameHeight || !columns || !words.some((word) => asset.id.includes(word))) continue;
  const picture = filledPicture(width!, height!, GROUND);
  pastePicture(picture, readPicture(asset.id.replace("asset-", "")), 0, 0);
  const large = enlargePicture(picture, FACTOR);
  for (const clip of isPlain ? [] : clips.filter(({ assetId }) => assetId === asset.id)) {
    for (const frame of clip.frames) {
      // Frames are numbered row by row: with 8 columns, frame 9 is column 1 of row 1, both counted
      // from 0.
      const left = (frame.frame % columns) * frameWidth;
      const top = Math.floor(frame.frame / columns) * frameHeight;
      // Marks go on a cut-out of the frame that is then pasted back, so a box reaching past the
      // frame does not spill over its neighbors. A frame used by several clips collects the marks
      // of all of them.
      const cell = cropPicture(large, left * FACTOR, top * FACTOR, frameWidth * FACTOR, frameHeight * FACTOR);
      drawFacts(cell, frame, originX * FACTOR, originY * FACTOR);
      pastePicture(large, cell, left * FACTOR, top * FACTOR);
    }
  }
  console.log(writePreview(`clips/${asset.id}`, large));
}
