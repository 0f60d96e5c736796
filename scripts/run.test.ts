import { readFileSync } from "node:fs";
import { join } from "node:path";
import { transformSync } from "esbuild";
import { expect, it } from "vitest";

it("run.mjs only has syntax that Node 12 can parse, so that users of old versions see a message", () => {
  const text = readFileSync(join(import.meta.dirname, "run.mjs"), "utf8");
  // esbuild rewrites any newer syntax, so the results would differ.
  const codeFor = (target: string) => transformSync(text, { target, logLevel: "silent" }).code;
  expect(codeFor("node12.22")).toBe(codeFor("esnext"));
});
