/*
 * Tests both repositories on real files, in a temporary folder made for each test and deleted
 * after it. Simultaneous calls show that no change is lost, and damaged contents are written
 * straight to the file.
 */
import { mkdtemp, readFile, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { afterEach, beforeEach, expect, it } from "vitest";
import { EditorSettingsRepository } from "./editor-settings";
import { RecentProjectsRepository } from "./recent-projects";

let folder: string;
let filePath: string;
beforeEach(async () => {
  folder = await mkdtemp(path.join(tmpdir(), "halvane-user-data-"));
  // The folder `new` doesn't exist yet, so the first write has to create it.
  filePath = path.join(folder, "new/file.json");
});
afterEach(() => rm(folder, { recursive: true }));

const entry = (number: number) => ({
  path: `/games/${number}`,
  name: `Game ${number}`,
  lastOpenedAt: "2025-03-01T09:30:15.250Z",
});

it("lists the twelve most recent projects, even if they are opened at once", async () => {
  const recents = new RecentProjectsRepository(filePath);
  // Adds 0 to 12 without waiting in between. Twelve places keep 12 to 1 and drop 0; then 5 moves
  // to the front and 7 goes, which leaves eleven.
  await Promise.all(Array.from({ length: 13 }, (_, number) => recents.add(entry(number))));
  await recents.add({ ...entry(5), name: "Renamed" });
  await recents.remove("/games/7");
  // A second repository has to get the names from the file, not from memory.
  const names = (await new RecentProjectsRepository(filePath).list()).map(({ name }) => name);
  expect(names).toEqual(["Renamed", ...[12, 11, 10, 9, 8, 6, 4, 3, 2, 1].map((number) => `Game ${number}`)]);
});

it("reads the valid entries of a damaged list", async () => {
  const recents = new RecentProjectsRepository(path.join(folder, "list.json"));
  // An object instead of a list, broken JSON, and a list whose null and incomplete entry are left
  // out.
  const contents = [
    ["{}", 0],
    ["[", 0],
    [JSON.stringify([entry(1), null, { path: "/x", name: "x" }, entry(2)]), 2],
  ] as const;
  for (const [text, count] of contents) {
    await writeFile(path.join(folder, "list.json"), text);
    expect(await recents.list()).toHaveLength(count);
  }
});

it("stores settings, rejects invalid ones, and returns the defaults for a damaged file", async () => {
  const settings = new EditorSettingsRepository(filePath);
  expect(await settings.read()).toEqual({ updateConsent: "unset" });
  // Each of these patches has to preserve the field that the other one sets.
  await Promise.all([
    settings.update({ updateConsent: "granted" }),
    settings.update({ lastAnnouncedVersion: "0.2.0" }),
  ]);
  // One character over the maximum of 40. The file contents below show that the rejected update
  // stored nothing.
  await expect(settings.update({ lastAnnouncedVersion: "x".repeat(41) })).rejects.toThrow();
  expect(JSON.parse(await readFile(filePath, "utf8"))).toEqual({
    updateConsent: "granted",
    lastAnnouncedVersion: "0.2.0",
  });
  // The version is valid, but is dropped along with the unknown consent value.
  await writeFile(filePath, '{"updateConsent":"maybe","lastAnnouncedVersion":"0.2.0"}');
  expect(await settings.read()).toEqual({ updateConsent: "unset" });
});
