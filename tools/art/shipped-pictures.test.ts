/*
 * Checks the shipped files against the records that describe them: size, digest, frame grid,
 * uniqueness, and the manifest. Two further tests decode sprite sheets to look at their pixels,
 * and share the decoded pictures through a cache.
 */
import { createHash } from "node:crypto";
import { existsSync, readdirSync, readFileSync } from "node:fs";
import { resolve } from "node:path";
import { fileURLToPath } from "node:url";
import { createSampleAssets } from "@halvane/shared/content/sample-game/furnishings/pictures";
import {
  createProductionPackClips,
  RENAISSANCE_ART,
} from "@halvane/shared/content/starter/pictures/renaissance-art";
import { PNG } from "pngjs";
import { expect, it } from "vitest";

const PROJECT = fileURLToPath(new URL("../../templates/sample-action-rpg/", import.meta.url));

it.each([...RENAISSANCE_ART.assets, ...createSampleAssets()].map((asset) => [asset.id, asset] as const))(
  "%s matches its record",
  (_id, asset) => {
    const path = resolve(PROJECT, asset.path);
    expect(existsSync(path)).toBe(true);
    const file = readFileSync(path);
    const { width, height, frameWidth, frameHeight, columns, rows, sha256 } = asset.metadata;
    // A PNG file starts with 8 bytes of signature, then the length and type of the header chunk
    // with 4 bytes each. Width and height follow at bytes 16 and 20, so the picture need not be
    // decoded.
    expect([file.readUInt32BE(16), file.readUInt32BE(20)]).toEqual([width, height]);
    expect(createHash("sha256").update(file).digest("hex")).toBe(sha256);
    // Records without a frame width are single pictures and have no grid to check.
    if (frameWidth) expect([columns! * frameWidth, rows! * frameHeight!]).toEqual([width, height]);
  },
);

it("lists every shipped picture and sound with its digest", () => {
  const { entries } = JSON.parse(readFileSync(resolve(PROJECT, "assets/asset-manifest.json"), "utf8"));
  // Searches the whole folder above the project. Both lists are sorted and compared with their
  // duplicates, so two equal files need two entries.
  const files = readdirSync(resolve(PROJECT, ".."), { recursive: true, encoding: "utf8" })
    .filter((file) => /\.(png|wav)$/.test(file))
    .map((file) =>
      createHash("sha256")
        .update(readFileSync(resolve(PROJECT, "..", file)))
        .digest("hex"),
    );
  expect(entries.map(({ sha256 }: { sha256: string }) => sha256).sort()).toEqual(files.sort());
});

const sheetPictures = new Map<string, PNG>();
function readSheet(path: string): PNG {
  // Decoded sheets are kept by path, because several clips can use the same one.
  const picture = sheetPictures.get(path) ?? PNG.sync.read(readFileSync(resolve(PROJECT, path)));
  sheetPictures.set(path, picture);
  return picture;
}

it("has a different picture for each record", () => {
  const seen = new Map<string | undefined, string>();
  for (const { id, metadata } of RENAISSANCE_ART.assets) {
    // A missing digest counts as a value too, so a second record without one also fails.
    expect(seen.get(metadata.sha256), id).toBeUndefined();
    seen.set(metadata.sha256, id);
  }
});

const figures = RENAISSANCE_ART.assets.filter(
  ({ id, metadata }) => metadata.role === "sprite-sheet" && /^asset-sprite-/.test(id) && metadata.rows! >= 8,
);

// Walks through the cells row by row. With 6 columns, cell 8 is column 2 of row 1. An empty frame
// passes the rim check, as it has no drawn pixels.
it.each(figures.map((asset) => [asset.id, asset] as const))("%s fits into its frames", (_id, asset) => {
  const { data } = readSheet(asset.path);
  const { width = 0, frameWidth = 1, frameHeight = 1, columns = 0, rows = 0 } = asset.metadata;
  // Each pixel has four bytes, and the fourth is its alpha.
  const isDrawn = (x: number, y: number) => data[(y * width + x) * 4 + 3]! > 0;
  for (let cell = 0; cell < columns * rows; cell++) {
    const left = (cell % columns) * frameWidth;
    const top = Math.floor(cell / columns) * frameHeight;
    let drawn = 0;
    let onRim = 0;
    for (let y = 0; y < frameHeight; y++) {
      for (let x = 0; x < frameWidth; x++) {
        if (!isDrawn(left + x, top + y)) continue;
        drawn++;
        if (x === 0 || y === 0 || x === frameWidth - 1 || y === frameHeight - 1) onRim++;
      }
    }
    // Rows can have empty frames at the end, but not at the beginning.
    if (cell % columns === 0) expect(drawn, `frame ${cell}`).toBeGreaterThan(100);
    expect(onRim, `frame ${cell} touches its rim`).toBe(0);
  }
});

const isDrawnNear = ({ data, width }: PNG, x: number, y: number, reach: number): boolean => {
  // Searches a square around the point; a reach of 5 covers 11 × 11 pixels.
  for (let row = y - reach; row <= y + reach; row++) {
    for (let column = x - reach; column <= x + reach; column++) {
      if (data[(row * width + column) * 4 + 3]! > 0) return true;
    }
  }
  return false;
};

it("places the attachment points of hands on the visible figure", () => {
  const sheets = new Map(RENAISSANCE_ART.assets.map((asset) => [asset.id, asset]));
  for (const clip of createProductionPackClips()) {
    // In some frames of this clip, the mage is only a light without hands.
    if (clip.action === "teleport-dodge") continue;
    const { path, metadata } = sheets.get(clip.assetId)!;
    const { frameWidth = 1, frameHeight = 1, columns = 1, originX = 0, originY = 0 } = metadata;
    const picture = readSheet(path);
    for (const { frame, attachments } of clip.frames) {
      // Attachment points are relative to the origin of the frame, so the origin is added to the
      // corner of the cell.
      const left = (frame % columns) * frameWidth + originX;
      const top = Math.floor(frame / columns) * frameHeight + originY;
      for (const { id, x, y } of attachments.filter((point) => point.id.endsWith("-hand"))) {
        expect(isDrawnNear(picture, left + x, top + y, 5), `${clip.id} ${frame} ${id}`).toBe(true);
      }
    }
  }
});
