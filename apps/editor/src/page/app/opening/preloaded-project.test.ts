import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import type { OpenedProject } from "../../../bridge/operations";
import { discardPreloadedProject, isSlowToRead, openProjectPath, preloadProject } from "./preloaded-project";

const project = createSmallProject();
const bridge = {
  readAhead: vi.fn(async (_path: string, _opening: string) => ({ bundle: project })),
  takeCellsAhead: async () => null,
  openProjectPath: vi.fn(),
};
const answers = (bundle: Partial<ProjectBundle>) =>
  bridge.openProjectPath.mockImplementation(
    async (rootPath: string): Promise<OpenedProject> => ({
      rootPath,
      bundle: bundle as ProjectBundle,
      recoveryAvailable: false,
    }),
  );

beforeEach(() => {
  vi.clearAllMocks();
  vi.stubGlobal("window", { halvane: bridge });
  const stored = new Map<string, string>();
  vi.stubGlobal("localStorage", {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, value: string) => stored.set(key, value),
    removeItem: (key: string) => stored.delete(key),
  });
});
afterEach(() => {
  discardPreloadedProject();
  vi.unstubAllGlobals();
});

it("opens the current version of a preloaded project, even if preloading hasn't finished", async () => {
  answers({});
  preloadProject("/a");
  const opened = await openProjectPath("/a");
  const [[, opening]] = bridge.readAhead.mock.calls as [[string, string]];
  expect(bridge.openProjectPath).toHaveBeenCalledExactlyOnceWith("/a", opening);
  expect(opened?.bundle).toEqual(project);

  const changed = createSmallProject();
  delete changed.visualTheme;
  answers(changed);
  preloadProject("/a");
  expect((await openProjectPath("/a"))?.bundle).toEqual(changed);
  expect(bridge.openProjectPath).toHaveBeenCalledTimes(2);
});

it.each([
  ["a project that wasn't preloaded", "/b", async () => ({ bundle: project })],
  ["a project that couldn't be preloaded", "/a", async () => Promise.reject(new Error("The disk is gone."))],
])("loads everything from the host for %s", async (_name, path, readAhead) => {
  bridge.readAhead.mockImplementationOnce(readAhead);
  answers(project);
  preloadProject("/a");
  expect((await openProjectPath(path))?.bundle).toEqual(project);
  expect(bridge.openProjectPath).toHaveBeenCalledExactlyOnceWith(path, expect.any(String));
  expect(bridge.openProjectPath.mock.lastCall![1]).not.toBe(bridge.readAhead.mock.lastCall![1]);
});

it("uses a preloaded project only once, because its records are the keys of the picture cache", async () => {
  answers(project);
  preloadProject("/a");
  await openProjectPath("/a");
  await openProjectPath("/a");
  const openings = bridge.openProjectPath.mock.calls.map(([, opening]) => opening);
  expect(new Set(openings).size).toBe(2);
});

it("remembers a project that blocked the last start, until it opens fast enough", async () => {
  answers(project);
  bridge.readAhead.mockReturnValueOnce(new Promise(() => {}));
  preloadProject("/a");
  expect([isSlowToRead("/a"), isSlowToRead("/b")]).toEqual([true, false]);
  discardPreloadedProject();

  const now = vi.spyOn(performance, "now");
  bridge.openProjectPath.mockImplementationOnce(async () => {
    now.mockReturnValue(Number.MAX_SAFE_INTEGER);
    return { rootPath: "/a", bundle: project, recoveryAvailable: false };
  });
  await openProjectPath("/a");
  expect(isSlowToRead("/a")).toBe(true);
  now.mockRestore();
  await openProjectPath("/a");
  expect(isSlowToRead("/a")).toBe(false);
});
