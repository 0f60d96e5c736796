import { mkdir, mkdtemp, rm, symlink } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { expect, it } from "vitest";
import { ensureInside, isInside, isRealPathInside } from "./contained-path";

it.each([
  ["/games/willow", true],
  ["/games/willow/", true],
  ["/games/willow/maps/mill.json", true],
  ["/games/willow/maps/../data/../x", true],
  ["/games/willow/..hidden/a.png", true],
  ["/games/willow/...", true],
  ["/games", false],
  ["/games/willow/..", false],
  ["/games/willow/maps/../../other", false],
  ["/games/willow-2/a.png", false],
  ["/", false],
])("checks whether %s is inside /games/willow: %s", (candidate, expected) => {
  expect(isInside("/games/willow", candidate)).toBe(expected);
  expect(isInside("/games/willow/", candidate)).toBe(expected);
  expect(isInside("/", candidate)).toBe(true);
});

it.each([
  ["/games/willow/maps/../data/x", true],
  ["/games/willow", true],
  ["/games/willow/maps/../../other", false],
  ["/games/willow/..notes.json", false],
])("accepts %s as a file of the project: %s", (candidate, expected) => {
  const ensure = () => ensureInside("/games/willow", candidate);
  if (expected) expect(ensure()).toBe(path.resolve(candidate));
  else expect(ensure).toThrow("outside the open project");
});

it("resolves symlinks before it compares paths", async () => {
  const folder = await mkdtemp(path.join(tmpdir(), "halvane-links-"));
  const [project, elsewhere] = [path.join(folder, "project"), path.join(folder, "elsewhere")];
  await Promise.all([mkdir(project), mkdir(elsewhere)]);
  await symlink(elsewhere, path.join(project, "out"));
  await symlink(project, path.join(elsewhere, "in"));
  expect(await isRealPathInside(project, path.join(project, "out"))).toBe(false);
  expect(await isRealPathInside(project, path.join(elsewhere, "in"))).toBe(true);
  expect(await isRealPathInside(project, path.join(elsewhere, "in/assets/not/yet/there"))).toBe(true);
  expect(await isRealPathInside(project, path.join(project, "out/not-yet-there"))).toBe(false);
  await rm(folder, { recursive: true });
});
