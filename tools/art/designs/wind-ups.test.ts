/*
 * Reads the shipped sheets of people and creatures from disk and compares, for each cardinal
 * heading, the silhouette of the idle frame with that of the attack frame. Only alpha counts, so
 * new colors inside the same outline don't help a sheet pass.
 */
import { readFileSync } from "node:fs";
import { actionColumn, characterSheetLayout } from "@halvane/shared/content/designs/people/generated-sheet";
import { LARGE_FIGURES } from "@halvane/shared/content/packs/large-figures";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { PNG } from "pngjs";
import { expect, it } from "vitest";
import { packFile } from "../drawing/shipped-picture";
import { CARDINAL_HEADINGS } from "../figures/heading";
import { picturesOf as creaturesOf } from "../packs/creatures";
import { picturesOf as peopleOf } from "../packs/people";

/** The minimum share of pixels that differ between the standing pose and the wind-up. */
const LEAST_CHANGE = 0.16;

const sheets = PACKS.flatMap((pack) =>
  [...peopleOf(pack), ...creaturesOf(pack)].map(({ assetId, path }) => ({
    assetId,
    file: packFile(pack.id, path),
  })),
);

it.each(sheets)("the wind-up of $assetId is visible from every side", ({ assetId, file }) => {
  const { frameWidth, frameHeight } = LARGE_FIGURES.get(assetId) ?? characterSheetLayout();
  const { data, width } = PNG.sync.read(readFileSync(file));
  for (const heading of CARDINAL_HEADINGS) {
    // The heading serves as the row of the sheet, and only the first frame of the action is read.
    const isDrawn = (action: string, x: number, y: number) =>
      data[((heading * frameHeight + y) * width + actionColumn(action) * frameWidth + x) * 4 + 3]! > 0;
    let standing = 0;
    let changed = 0;
    for (let y = 0; y < frameHeight; y++) {
      for (let x = 0; x < frameWidth; x++) {
        const stands = isDrawn("idle", x, y);
        if (stands) standing++;
        // Pixels that appear count as much as pixels that vanish. With 200 standing pixels, 20
        // lost and 15 gained give 35 / 200 = 0.175, just enough.
        if (stands !== isDrawn("attack", x, y)) changed++;
      }
    }
    expect(changed / standing, `heading ${heading}`).toBeGreaterThan(LEAST_CHANGE);
  }
});
