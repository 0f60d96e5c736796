import { mkdtemp } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { finishInterruptedReplacements } from "../files/replace-files-together";
import { succeeds } from "../files/succeeds";
import { removeFolder } from "../fixtures/remove-folder";
import { readProject } from "../project/read-project";
import { saveProject } from "../project/save-project";
import { numberedProject } from "./saving-process";

/** Counts the disk requests. All files are missing from request `leavesAt` to request `isBackAt`. */
const disk = vi.hoisted(() => ({ requests: 0, leavesAt: Number.POSITIVE_INFINITY, isBackAt: 0 }));
vi.mock("node:fs/promises", async (importOriginal) => {
  const files = await importOriginal<typeof import("node:fs/promises")>();
  const asked = Object.entries(files).map(([name, ask]) => {
    if (typeof ask !== "function") return [name, ask];
    const answer = async (...args: unknown[]) => {
      disk.requests += 1;
      const isAway = disk.requests >= disk.leavesAt && disk.requests < disk.isBackAt;
      if (isAway) throw Object.assign(new Error("No such file."), { code: "ENOENT" });
      return (ask as (...args: unknown[]) => unknown)(...args);
    };
    return [name, answer];
  });
  return Object.fromEntries(asked);
});

let rootPath: string;
beforeEach(async () => {
  vi.spyOn(console, "warn").mockImplementation(() => {});
  rootPath = await mkdtemp(path.join(tmpdir(), "halvane-absence-"));
});
afterEach(() => removeFolder(rootPath));

const save = (number: number) => saveProject(rootPath, numberedProject(number), { backup: false });

it("never mixes two saves if the disk is disconnected for a moment, and reports whether the last one succeeded", async () => {
  await save(2);
  disk.requests = 0;
  await save(3);
  const { requests } = disk;
  for (let leavesAt = Math.floor(requests / 2); leavesAt < requests; leavesAt += 4) {
    await save(2);
    Object.assign(disk, { requests: 0, leavesAt, isBackAt: leavesAt + 50 });
    const isSaved = await succeeds(save(3));
    disk.leavesAt = Number.POSITIVE_INFINITY;
    await finishInterruptedReplacements(rootPath);
    const { bundle } = await readProject(path.join(rootPath, "project.halv"));
    expect(bundle.maps, `from request ${leavesAt} on`).toEqual(numberedProject(isSaved ? 3 : 2).maps);
    expect(bundle.database.items).toEqual(numberedProject(isSaved ? 3 : 2).database.items);
  }
});
