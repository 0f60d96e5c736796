import { createHash } from "node:crypto";
import { existsSync, readFileSync } from "node:fs";
import { resolve } from "node:path";
import { fileURLToPath } from "node:url";
import { RENAISSANCE_ART } from "@halvane/shared/library/renaissance-art";
import { PNG } from "pngjs";
import { expect, it } from "vitest";

const PROJECT = fileURLToPath(new URL("../../templates/sample-action-rpg/", import.meta.url));

it.each(RENAISSANCE_ART.assets.map((asset) => [asset.id, asset] as const))(
  "%s is as its record tells",
  (_id, asset) => {
    const path = resolve(PROJECT, asset.path);
    expect(existsSync(path)).toBe(true);
    const file = readFileSync(path);
    const { width, height, frameWidth, frameHeight, columns, rows, sha256 } = asset.metadata;
    expect([file.readUInt32BE(16), file.readUInt32BE(20)]).toEqual([width, height]);
    expect(createHash("sha256").update(file).digest("hex")).toBe(sha256);
    if (frameWidth) expect([columns! * frameWidth, rows! * frameHeight!]).toEqual([width, height]);
  },
);

it("gives every record a picture of its own", () => {
  const seen = new Map<string | undefined, string>();
  for (const { id, metadata } of RENAISSANCE_ART.assets) {
    expect(seen.get(metadata.sha256), id).toBeUndefined();
    seen.set(metadata.sha256, id);
  }
});

const figures = RENAISSANCE_ART.assets.filter(
  ({ id, metadata }) => metadata.role === "sprite-sheet" && /^asset-sprite-/.test(id) && metadata.rows! >= 8,
);

it.each(figures.map((asset) => [asset.id, asset] as const))("%s stands in its frames", (_id, asset) => {
  const { data } = PNG.sync.read(readFileSync(resolve(PROJECT, asset.path)));
  const { width = 0, frameWidth = 1, frameHeight = 1, columns = 0, rows = 0 } = asset.metadata;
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
    // Rows may end early, but never begin empty.
    if (cell % columns === 0) expect(drawn, `frame ${cell}`).toBeGreaterThan(100);
    expect(onRim, `frame ${cell} is cut off`).toBeLessThan(16);
  }
});
