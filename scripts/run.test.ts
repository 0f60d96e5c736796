import { readFileSync } from "node:fs";
import { join } from "node:path";
import { transformSync } from "esbuild";
import { expect, it } from "vitest";

it("has only syntax that Node 12 can read, so that its users are told to install a newer one", () => {
  const text = readFileSync(join(import.meta.dirname, "run.mjs"), "utf8");
  // A newer syntax would be rewritten.
  const codeFor = (target: string) => transformSync(text, { target, logLevel: "silent" }).code;
  expect(codeFor("node12.22")).toBe(codeFor("esnext"));
});
