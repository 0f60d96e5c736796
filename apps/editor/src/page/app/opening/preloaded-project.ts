import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { OpenedProject } from "../../../bridge/operations";
import { prepareProject } from "../../store/check-project";
import { readTilesAhead, type TilesAhead } from "./first-view";
import { openWithStreamedCells, type WithCells } from "./open-with-streamed-cells";

export interface ArrivingProject extends OpenedProject, WithCells {
  tiles?: Promise<TilesAhead | undefined>;
}

interface PreloadedProject {
  path: string;
  /** The id of the request that preloads the project. */
  opening: string;
  /** Null if the project can't be read. Opening it then reports the reason. */
  bundle: Promise<ProjectBundle | null>;
}

/** The project that the author will probably open next. It is preloaded in the background. */
let expected: PreloadedProject | undefined;

/**
 * The `localStorage` key for the path of the project that is being preloaded or opened. The entry stays if this took
 * too long or never ended.
 */
const SLOW_PROJECT = "halvane.slow-project";
const LONGEST_READING_MS = 20_000;

/** Whether this project may have blocked the last start of the editor. Such a project isn't preloaded again. */
export const isSlowToRead = (path: string) => localStorage.getItem(SLOW_PROJECT) === path;

async function noteIfSlow<Read>(path: string, read: () => Promise<Read>): Promise<Read> {
  const startedAt = performance.now();
  localStorage.setItem(SLOW_PROJECT, path);
  return read().finally(() => {
    if (performance.now() - startedAt < LONGEST_READING_MS) localStorage.removeItem(SLOW_PROJECT);
  });
}

export function preloadProject(path: string): void {
  const opening = crypto.randomUUID();
  const readAhead = () => openWithStreamedCells(() => window.halvane.readAhead(path, opening), opening);
  const bundle = noteIfSlow(path, readAhead)
    .then(async (read) => read && prepareProject(read.bundle, true, await read.cells))
    .catch(() => null);
  expected = { path, opening, bundle };
}

export function discardPreloadedProject(): void {
  expected = undefined;
}

/** Opens a project. A preloaded project is only sent again if it has changed since. */
export async function openProjectPath(path: string): Promise<ArrivingProject | null> {
  const tiles = readTilesAhead(path);
  const project = await noteIfSlow(path, () => openPreloadedOrOther(path));
  return project && { ...project, tiles };
}

async function openPreloadedOrOther(path: string): Promise<(OpenedProject & WithCells) | null> {
  const ahead = expected?.path === path ? expected : undefined;
  expected = undefined;
  const bundle = await ahead?.bundle;
  if (!bundle) return openWithStreamedCells((opening) => window.halvane.openProjectPath(path, opening));
  const opened = await window.halvane.openProjectPath(path, ahead?.opening);
  const isUnchanged = Object.keys(opened.bundle).length === 0;
  return isUnchanged ? { ...opened, bundle } : opened;
}
