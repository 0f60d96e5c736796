/*
 * Checks the two things that incremental drawing relies on: that simultaneous updates of one
 * metadata table keep each other's rows, and that the digest of a module follows its code imports
 * but not its type imports. Both tests work on real files in a temporary folder, which is new for
 * each test.
 */
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { afterEach, beforeEach, expect, test } from "vitest";
import { codeDigest } from "./code-digest";
import { updatePictureTable } from "./shipped-picture";

let folder = "";
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), "halvane-art-"));
});
afterEach(() => rmSync(folder, { recursive: true }));

const facts = (width: number) => ({ width, height: 32, sha256: "0" });

test("families drawn at the same time don't overwrite each other's rows", async () => {
  const table = join(folder, "pictures.json");
  writeFileSync(table, JSON.stringify({ old: facts(1), kept: facts(2) }));
  await Promise.all(
    Array.from({ length: 8 }, (_, index) =>
      updatePictureTable(table, { [`family-${index}`]: facts(index) }, index === 3 ? ["old"] : []),
    ),
  );
  const rows = JSON.parse(readFileSync(table, "utf8"));
  // The comparison includes the order of the keys: `kept` was in the file first but is expected
  // last, after the rows that start with "family".
  expect(Object.keys(rows)).toEqual([...Array.from({ length: 8 }, (_, index) => `family-${index}`), "kept"]);
});

test("a drawing is stale after a change in any imported module, except for types", () => {
  const write = (name: string, text: string) => writeFileSync(join(folder, name), text);
  write("picture.ts", 'import {\n  brush,\n} from "./brush";\nimport type { Size } from "./size";\n');
  // `picture.ts` doesn't import `colors.ts` itself, so the last check passes only if the digest
  // also follows re-exports.
  write("brush.ts", 'export * from "./colors";\n');
  write("colors.ts", 'export const RED = "#f00";\n');
  write("size.ts", "export type Size = number;\n");
  const before = codeDigest(join(folder, "picture.ts"));
  write("size.ts", "export type Size = string;\n");
  expect(codeDigest(join(folder, "picture.ts"))).toBe(before);
  write("colors.ts", 'export const RED = "#e00";\n');
  expect(codeDigest(join(folder, "picture.ts"))).not.toBe(before);
});
