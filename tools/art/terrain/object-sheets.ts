/*
 * Builds the sprite sheets for event objects and props, as a table from asset id to a function
 * that returns the image. The `sheet` calls in that table receive rows of finished surfaces, so
 * those drawings are made while the module loads, and the returned function pastes them together.
 * The furnishings are the exception and are drawn on request. Because the table is evaluated at
 * load time, the constants and arrow functions it uses have to stand above it.
 */
import {
  FURNISHING_FRAME,
  SEAL_FRAME,
  SEAL_OPENING_FRAMES,
} from "@halvane/shared/content/sample-game/furnishings/frames";
import { SPRITE_SHEET_COLUMNS } from "@halvane/shared/content/starter/pictures/starter-sizes";
import { createImage, type ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { pastePicture } from "../drawing/picture";
import type { PictureFamily } from "../drawing/picture-family";
import * as boundaries from "./objects/boundaries";
import * as containers from "./objects/containers";
import { door } from "./objects/facade";
import * as fires from "./objects/fires";
import * as market from "./objects/market";
import * as practice from "./objects/practice";
import * as village from "./objects/village";
import { furnishingFrames } from "./rooms/furnishings";
import { graveSeal } from "./rooms/grave-seal";
import { Surface } from "./surface";

/** Creates a sheet of objects for events: one row per state, with its frames side by side. */
function sheet(width: number, height: number, rows: readonly (readonly Surface[])[]): () => ImageBuffer {
  return () => {
    // The sheet is as wide as a full row of columns even when the rows are shorter, so nothing is
    // pasted into the cells after the last frame.
    const image = createImage(width * SPRITE_SHEET_COLUMNS, height * rows.length);
    rows.forEach((frames, row) => {
      frames.forEach((frame, column) => {
        pastePicture(image, frame.toImage(), column * width, row * height);
      });
    });
    return image;
  };
}

const frames = (count: number, draw: (frame: number) => Surface) =>
  Array.from({ length: count }, (_, frame) => draw(frame));

const CHEST_OPENING_FRAMES = 5;

/**
 * Crops the frame so that the base of the chest is always 4 pixels above the bottom edge. In the last frame, the
 * chest is empty.
 */
const chestFrame = (frame: number) =>
  containers.chest(frame, frame === CHEST_OPENING_FRAMES - 1).crop(0, 13, 48, 48);

function doorFrame(frame: number): Surface {
  const result = new Surface(48, 64);
  door(result, 12, 22, { width: 24, height: 38 });
  if (frame > 0) {
    const leaf = doorLeaf(frame);
    for (let y = 0; y < 38; y++) {
      for (let x = 0; x < 24; x++) {
        // Above row 8 the opening follows an ellipse. In row 1 it covers x from 6 to 17, in row 0
        // nothing, and from row 8 on the full width.
        const inArch = y >= 8 || (x - 11.5) ** 2 + ((y - 8) * 1.5) ** 2 <= 144;
        if (inArch) result.put(12 + x, 22 + y, "night", y > 33 ? 2 : x < 3 ? 1 : 0);
      }
    }
    result.blit(leaf, 12, 22);
  }
  return result.outline().floorShadow(6, 60, 38, 3);
}

/** The opening door gets narrower and darker. */
function doorLeaf(frame: number): Surface {
  const full = new Surface(24, 38);
  door(full, 0, 0, { width: 24, height: 38 });
  // There is one width per door frame, so `frame` has to stay between 0 and 4.
  const width = [24, 18, 12, 7, 4][frame]!;
  const leaf = new Surface(24, 38);
  // Squeezes the full door into the width: at 12 pixels, columns 0, 2, 4 and so on up to 22 are
  // taken. The left edge stays in place like a hinge.
  for (let x = 0; x < width; x++) {
    for (let y = 0; y < 38; y++)
      leaf.putFrom(x, y, full, Math.floor((x * 24) / width), y, frame > 2 ? -1 : 0);
  }
  return leaf;
}

/** Places a drawing on the ground line, in the middle of a large frame. */
function standing(drawing: Surface): Surface {
  // A poster of 48 by 64 lands at x 24 and y 32, so its lower edge meets the bottom of the frame.
  return new Surface(96, 96).blit(drawing, Math.round(48 - drawing.w / 2), 96 - drawing.h);
}

function poster(): Surface {
  const result = new Surface(48, 64);
  for (const x of [9, 35]) result.rect(x, 8, 4, 50, "wood", (i) => [5, 4, 3, 1][i]);
  result.rect(7, 6, 34, 38, "wood", (i, j) => (i === 0 || j === 0 ? 5 : i === 33 || j === 37 ? 1 : 2));
  result.rect(10, 9, 28, 32, "bone", (i, j) => (i > 25 || j > 29 ? 3 : 5));
  result.outline();
  result.ball(24, 20, 9, 9, "gold", (a, b) => (b > 0.2 ? null : a * a + b * b > 0.7 ? 3 : 5));
  result.rect(10, 22, 28, 10, "ruby", (_, j) => (j === 0 ? 4 : 3));
  result.stamp(19, 14, ["....5.....", "...555....", "5555555555", "..555555..", ".555..555."], "ruby", {
    5: ["ruby", 3],
  });
  // The upper line of text is 20 pixels long, the lower one 16, because 37 is odd.
  for (const y of [34, 37]) result.rect(14, y, 20 - (y % 2) * 4, 1, "bone", 1);
  return result.contact(26, 58, 18, 3);
}

const aidStation = () =>
  market.stall(96, "ruby", (target, y) => {
    // Everything on the counter is placed relative to the `y` that the stall passes in.
    for (const [x, ramp] of [
      [18, "ruby"],
      [32, "cyan"],
      [74, "leaf"],
    ] as const) {
      target.ball(x, y + 5, 5, 5, ramp, (a, b) => (a + b < -0.5 ? 6 : a + b > 0.6 ? 2 : 4));
      target.rect(x - 2, y - 4, 4, 5, "steel", (i) => [6, 5, 4, 3][i]);
    }
    target.rect(43, y - 2, 20, 12, "plaster", (i, j) => (i === 0 || j === 0 ? 6 : 4));
    target.rect(51, y, 4, 8, "ruby", 3).rect(49, y + 2, 8, 4, "ruby", 3);
  });

function armory(): Surface {
  const result = new Surface(96, 96);
  result.blit(practice.weaponRack(), 30, 30).blit(practice.weaponRack(), 0, 32);
  return result;
}

function furnishings(): ImageBuffer {
  const pieces = furnishingFrames();
  // Cuts the flat list into rows. One piece more than a full row starts a second row with a single
  // frame.
  const rows = Array.from({ length: Math.ceil(pieces.length / SPRITE_SHEET_COLUMNS) }, (_, row) =>
    pieces.slice(row * SPRITE_SHEET_COLUMNS, (row + 1) * SPRITE_SHEET_COLUMNS),
  );
  return sheet(FURNISHING_FRAME.frameWidth, FURNISHING_FRAME.frameHeight, rows)();
}

/** The gate is two cells wide. Its left cell is the event's cell. */
function sealFrame(frame: number): Surface {
  const { frameWidth, frameHeight, originX, originY } = SEAL_FRAME;
  // Progress runs from 0 in the first frame to exactly 1 in the last, which needs at least two
  // frames to avoid 0 / 0.
  const gate = graveSeal(frame / (SEAL_OPENING_FRAMES - 1));
  // The gate starts half a cell to the left of the origin, so that its left cell is centered
  // there, and its foot is at `originY`.
  return new Surface(frameWidth, frameHeight).blit(gate, originX - 16, originY - gate.h);
}

const prop = (draw: () => Surface) => sheet(96, 96, [[standing(draw())]]);

/**
 * Where an object has two rows, the first holds one still frame and the second an animation.
 */
export const OBJECT_SHEETS: PictureFamily = {
  "asset-object-chest": sheet(48, 48, [[chestFrame(0)], frames(CHEST_OPENING_FRAMES, chestFrame)]),
  "asset-object-door": sheet(48, 64, [[doorFrame(0)], frames(5, doorFrame)]),
  "asset-object-save-point": sheet(48, 64, [
    [fires.crystal(0, "panel")],
    frames(6, (frame) => fires.crystal(frame)),
  ]),
  "asset-object-torch": sheet(32, 48, [[fires.torch(null)], frames(6, fires.torch)]),
  "asset-object-furnishings": furnishings,
  "asset-object-grave-seal": sheet(SEAL_FRAME.frameWidth, SEAL_FRAME.frameHeight, [
    [sealFrame(0)],
    frames(SEAL_OPENING_FRAMES, sealFrame),
  ]),
  "asset-prop-red-banner": sheet(96, 96, [frames(4, (frame) => standing(village.bannerOnPole(frame)))]),
  "asset-prop-community-notice-board": prop(village.noticeBoard),
  "asset-prop-worker-poster": prop(poster),
  "asset-prop-mutual-aid-station": prop(aidStation),
  "asset-prop-coop-crates": prop(village.cratePile),
  "asset-prop-community-soup-table": prop(market.soupTable),
  "asset-prop-militia-dummy": prop(practice.practiceRack),
  "asset-prop-defense-barricade": prop(boundaries.barricade),
  "asset-prop-workshop-rack": prop(practice.toolRack),
  "asset-prop-public-rations": prop(market.rationsStall),
  "asset-prop-memorial-wall": prop(village.memorialWall),
  "asset-prop-community-armory": prop(armory),
};
