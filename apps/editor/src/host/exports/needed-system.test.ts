import { mkdtemp, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { expect, it, onTestFinished } from "vitest";
import { neededSystem } from "./needed-system";

it.each([
  ["2.35 or newer, such as Debian 12 and Ubuntu 22.04.", ["GLIBC_2.35\0", "GLIBC_2.4\0GLIBC_2.28\0"]],
  ["2.40 or newer, such as Debian 13.", ["GLIBC_2.40\0"]],
  ["2.99 or newer. Older", ["GLIBC_2.99\0"]],
  [undefined, ["GLIBC_2.99 is in no list of names"]],
])("names the glibc version that a Linux game needs: %s", async (sentence, asked) => {
  const folder = await mkdtemp(path.join(tmpdir(), "halvane-programs-"));
  onTestFinished(() => rm(folder, { recursive: true }));
  const programs = asked.map((_names, index) => path.join(folder, String(index)));
  // Files are read in pieces of 64 kB, and the first name spans two of them.
  for (const [index, program] of programs.entries()) {
    await writeFile(program, `${" ".repeat(64 * 1024 - 9)}${asked[index]}`);
  }
  const said = await neededSystem(programs);
  expect(said).toEqual(sentence === undefined ? [] : [expect.stringContaining(sentence)]);
});
