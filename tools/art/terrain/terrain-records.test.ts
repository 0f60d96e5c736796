/*
 * Compares the table of terrain pictures with the asset records and with the PNG files of the
 * sample project. Only assets whose id is in the table are checked, and all three tests share that
 * list.
 */
import { createHash } from "node:crypto";
import { readFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { createSampleAssets } from "@halvane/shared/content/sample-game/furnishings/pictures";
import { RENAISSANCE_ART } from "@halvane/shared/content/starter/pictures/renaissance-art";
import { PNG } from "pngjs";
import { describe, expect, it } from "vitest";
import { pictureTablePath } from "../drawing/shipped-picture";

const PROJECT = fileURLToPath(new URL("../../../templates/sample-action-rpg/", import.meta.url));
const terrainPictures: object = JSON.parse(readFileSync(pictureTablePath("terrain"), "utf8"));
const assets = [...RENAISSANCE_ART.assets, ...createSampleAssets()].filter(({ id }) =>
  Object.hasOwn(terrainPictures, id),
);

describe("records of grounds, objects, icons and backgrounds", () => {
  it("exist for every drawn picture", () => {
    // Fails when a table entry has no asset. An asset without an entry is already filtered out
    // above, so this doesn't detect it.
    expect(assets).toHaveLength(Object.keys(terrainPictures).length);
    const count = (role: string) => assets.filter(({ metadata }) => metadata.role === role).length;
    expect([count("tileset"), count("icon"), count("background"), count("sprite-sheet")]).toEqual([
      9, 118, 10, 18,
    ]);
  });

  it("contain the size, grid and digest of their files", () => {
    for (const { id, path, metadata } of assets) {
      const file = readFileSync(`${PROJECT}${path}`);
      const { width, height } = PNG.sync.read(file);
      // The id is on both sides so that a failure shows which picture is wrong.
      expect([id, width, height]).toEqual([id, metadata.width, metadata.height]);
      expect([id, createHash("sha256").update(file).digest("hex")]).toEqual([id, metadata.sha256]);
      // A picture without grid data counts as a single frame of the full file size, so the next
      // check holds for it too.
      const { frameWidth = width, frameHeight = height, columns = 1, rows = 1 } = metadata;
      expect([id, frameWidth * columns, frameHeight * rows]).toEqual([id, width, height]);
    }
  });

  it("all have different pictures", () => {
    expect(new Set(assets.map(({ metadata }) => metadata.sha256)).size).toBe(assets.length);
  });
});
