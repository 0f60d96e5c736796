/*
 * Hashes the fixture pictures and compares the result with the JSON table that legacy-digests.ts
 * reads.
 */
import { createHash } from "node:crypto";
import { expect, it } from "vitest";
import { createLegacyPictures } from "./fixtures/legacy-pictures";
import { LEGACY_STARTER_ALIASES } from "./legacy-assets";

it("has a digest for every shipped file, except for the hero's old pictures", async () => {
  const digests = createLegacyPictures()
    .filter(({ asset }) => !Object.hasOwn(LEGACY_STARTER_ALIASES, asset.id))
    .map(({ asset, bytes }) => [asset.id, createHash("sha256").update(bytes).digest("hex")]);
  // The placeholder table has 27 entries and the production sprites have 10. The set also makes
  // two pictures with identical bytes fail the test.
  expect(new Set(digests.map(([, digest]) => digest)).size).toBe(37);
  // After changing the pictures, run `vitest run legacy-digests -u` to update the table.
  const table = `${JSON.stringify(Object.fromEntries(digests), null, 2)}\n`;
  await expect(table).toMatchFileSnapshot("legacy-digests.json");
});
