/*
 * Checks the shipped sheet of every object in every pack against its plan. The sheet must have the
 * planned size, its frames must differ enough to show movement, and hardly any solid pixels may
 * touch a frame's edge.
 */
import { objectAssetPath } from "@halvane/shared/content/packs/pack-paths";
import { planGenreObject } from "@halvane/shared/content/packs/planning/objects";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { expect, test } from "vitest";
import { alphaAt, cropPicture } from "../drawing/picture";
import { readPng } from "../drawing/read-png";
import { packFile } from "../drawing/shipped-picture";

const objects = PACKS.flatMap((pack) => pack.objectSpecs.map((spec) => [spec.id, pack.id, spec] as const));

test.each(objects)("%s moves within its frames and isn't cut off", (id, packId, spec) => {
  const plan = planGenreObject(spec);
  const sheet = readPng(packFile(packId, objectAssetPath(id)));
  expect([sheet.width, sheet.height]).toEqual([plan.width, plan.height]);
  // Holds each frame's pixels as text, so identical frames count once. A plan of 8 frames needs 3
  // different ones, and a plan of 2 needs both.
  const seen = new Set<string>();
  for (const { column, row } of plan.frames) {
    const { frameWidth: width, frameHeight: height } = plan;
    const frame = cropPicture(sheet, column * width, row * height, width, height);
    seen.add(Buffer.from(frame.data).toString("base64"));
    // Only fully opaque pixels count. A solid corner counts twice, because both loops visit it.
    let onRim = 0;
    for (let y = 0; y < height; y++)
      for (const x of [0, width - 1]) if (alphaAt(frame, x, y) === 255) onRim++;
    for (let x = 0; x < width; x++)
      for (const y of [0, height - 1]) if (alphaAt(frame, x, y) === 255) onRim++;
    expect(onRim, `solid pixels on the rim of frame ${row}/${column}`).toBeLessThan(4);
  }
  // Lamps may flicker rarely, but every animation needs at least some movement.
  expect(seen.size).toBeGreaterThanOrEqual(Math.min(3, plan.frames.length));
});
