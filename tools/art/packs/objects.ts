/*
 * Produces the sprite sheets for a pack's objects. Each spec becomes a record with an id, a path
 * and a `draw` function. When that function is called, it plans the object, looks up its shape and
 * has the genre's variant paint every frame into one sheet.
 */
import { objectAssetId, objectAssetPath } from "@halvane/shared/content/packs/pack-paths";
import { type GenreObjectPlan, planGenreObject } from "@halvane/shared/content/packs/planning/objects";
import { createImage, type ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import type { HexPaint } from "../drawing/paints";
import { pastePicture } from "../drawing/picture";
import type { PicturesOfPack } from "../drawing/picture-family";
import { type Genre, genreOf } from "./genre";
import { BANNER } from "./objects/banners";
import { CABINET, CHEST } from "./objects/containers";
import { LEVER, TERMINAL } from "./objects/devices";
import { DOOR, GATE } from "./objects/doors";
import { BED, SHELF, TABLE } from "./objects/furniture";
import { SIGN, STATUE } from "./objects/landmarks";
import { BRAZIER, LAMP } from "./objects/lights";
import type { ObjectShape } from "./objects/object-look";
import { BARREL, CRATE } from "./objects/vessels";
import { FOUNTAIN } from "./objects/waterworks";

/**
 * The keys must match the `shape` values in the specs. Each entry holds one drawing function per
 * genre.
 */
const SHAPES: Readonly<Record<string, ObjectShape>> = {
  banner: BANNER,
  barrel: BARREL,
  bed: BED,
  brazier: BRAZIER,
  cabinet: CABINET,
  chest: CHEST,
  crate: CRATE,
  door: DOOR,
  fountain: FOUNTAIN,
  gate: GATE,
  lamp: LAMP,
  lever: LEVER,
  shelf: SHELF,
  sign: SIGN,
  statue: STATUE,
  table: TABLE,
  terminal: TERMINAL,
};

function drawSheet(plan: GenreObjectPlan, genre: Genre): ImageBuffer {
  const { spec, frameWidth: width, frameHeight: height } = plan;
  const shape = SHAPES[spec.shape];
  // Names both the object and the shape, as this only comes up when the sheet is drawn, not when
  // the records are listed.
  if (!shape) throw new Error(`The object "${spec.id}" has the unknown shape "${spec.shape}".`);
  const body = spec.color as HexPaint;
  // An object without an accent uses its main color for both.
  const accent = (spec.accent ?? spec.color) as HexPaint;
  const sheet = createImage(plan.width, plan.height);
  // The plan decides where a frame goes and what state it shows; the shape only draws one frame at
  // a time.
  for (const { row, column, open, glow, phase } of plan.frames) {
    const frame = shape[genre]({ width, height, body, accent, open, glow, phase });
    pastePicture(sheet, frame.toImage(), column * width, row * height);
  }
  return sheet;
}

/** Draws the sheets of a pack's objects that open, shine or move. */
export const picturesOf: PicturesOfPack = (pack) =>
  pack.objectSpecs.map((spec) => ({
    assetId: objectAssetId(spec.id),
    path: objectAssetPath(spec.id),
    record: [pack.genre, spec],
    // Deferred, so listing a pack's objects costs no planning or painting.
    draw: () => drawSheet(planGenreObject(spec), genreOf(pack)),
  }));
