import { chmod, link, mkdtemp, readdir, readFile, rm, stat, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { afterEach, beforeEach, expect, it } from "vitest";
import { copyIntoPlace } from "./copy-file";

let folder: string;
beforeEach(async () => {
  folder = await mkdtemp(path.join(tmpdir(), "halvane-copy-"));
});
afterEach(() => rm(folder, { recursive: true }));

it("replaces a file atomically, and keeps it if the copy fails", async () => {
  const [source, target, twin] = ["shipped.png", "hero.png", "twin.png"].map((name) =>
    path.join(folder, name),
  );
  await writeFile(source!, "shipped");
  await chmod(source!, 0o444);
  await writeFile(target!, "old");
  await link(target!, twin!);
  await copyIntoPlace(source!, target!);
  expect([await readFile(target!, "utf8"), await readFile(twin!, "utf8")]).toEqual(["shipped", "old"]);
  expect((await stat(target!)).mode & 0o200).toBe(0o200);

  await expect(copyIntoPlace(path.join(folder, "missing.png"), target!)).rejects.toThrow("ENOENT");
  expect(await readFile(target!, "utf8")).toBe("shipped");
  expect(await readdir(folder)).toHaveLength(3);
});
