import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { OpenedProject } from "../../../bridge/operations";
import { prepareProject } from "../../store/check-project";
import { readTilesAhead, type TilesAhead } from "./first-view";
import { openWithListsAhead, type WithCells } from "./open-with-lists-ahead";

export interface ArrivingProject extends OpenedProject, WithCells {
  tiles?: Promise<TilesAhead | undefined>;
}

interface ExpectedProject {
  path: string;
  /** The name of its opening, if that comes. */
  opening: string;
  /** Nothing when it can't be read: whoever opens it is told why. */
  bundle: Promise<ProjectBundle | null>;
}

/** The project that the author will probably open next, on its way to the page before anybody asks for it. */
let expected: ExpectedProject | undefined;

export function expectProject(path: string): void {
  const opening = crypto.randomUUID();
  const bundle = openWithListsAhead(() => window.halvane.readAhead(path, opening), opening)
    .then(async (read) => read && prepareProject(read.bundle, true, await read.cells))
    .catch(() => null);
  expected = { path, opening, bundle };
}

export function forgetExpectedProject(): void {
  expected = undefined;
}

/** Opens a project. The expected one is sent again only when it has changed since. */
export async function openProjectPath(path: string): Promise<ArrivingProject | null> {
  const tiles = readTilesAhead(path);
  const project = await openExpectedOrOther(path);
  return project && { ...project, tiles };
}

async function openExpectedOrOther(path: string): Promise<(OpenedProject & WithCells) | null> {
  const ahead = expected?.path === path ? expected : undefined;
  expected = undefined;
  const bundle = await ahead?.bundle;
  if (!bundle) return openWithListsAhead((opening) => window.halvane.openProjectPath(path, opening));
  const opened = await window.halvane.openProjectPath(path, ahead?.opening);
  const isUnchanged = Object.keys(opened.bundle).length === 0;
  return isUnchanged ? { ...opened, bundle } : opened;
}
