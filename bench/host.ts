/*
 * Measures what the editor's host does with project files: creating, opening, saving and backing
 * up a project, and writing its recovery copy. Two helper functions turn a request into a
 * benchmark. Each prepares a temporary folder and a service that its rounds share, and deletes the
 * folder at the end. Preparation is kept apart from run, which makes just the one request.
 */
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { createLargeProject } from "@halvane/shared/fixtures/large-project";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { DEFAULT_PROJECT_OPTIONS, type ProjectCreationOptions } from "@halvane/shared/model/project-options";
import { ProjectService } from "../apps/editor/src/host/project/project-service";
import { saveProject } from "../apps/editor/src/host/project/save-project";
import type { Bench } from "./bench";

const ROUNDS = 3;

/** Measures a request to the host on the large project, with real files. */
function onLargeProject(
  name: string,
  limitMs: number | undefined,
  run: (service: ProjectService, bundle: ProjectBundle) => Promise<unknown>,
): Bench {
  // Without a limit, the limitMs key is left out entirely instead of being set to undefined. The
  // backup benchmark uses this.
  return {
    name,
    rounds: ROUNDS,
    ...(limitMs === undefined ? {} : { limitMs }),
    async prepare() {
      const folder = await mkdtemp(join(tmpdir(), "halvane-bench-"));
      await saveProject(folder, createLargeProject(), { backup: false });
      const service = new ProjectService();
      // The project must be open before the first round, because the requests ask the service for
      // its root. The bundle that is returned here is the one that later rounds save.
      const { bundle } = await service.openProject(folder);
      return {
        run: () => run(service, bundle),
        close: () => rm(folder, { recursive: true }),
      };
    },
  };
}

/**
 * The choices are spread over the default options, so a benchmark names only what differs from
 * them.
 */
function creatingProject(what: string, limitMs: number, choices: Partial<ProjectCreationOptions>): Bench {
  return {
    name: `host: create a project with ${what}`,
    rounds: ROUNDS,
    limitMs,
    async prepare() {
      const folder = await mkdtemp(join(tmpdir(), "halvane-bench-"));
      const service = new ProjectService(join(import.meta.dirname, "../templates"));
      // Counts across rounds, so that each round creates a project under a new name in the same
      // folder: Project 1, Project 2, Project 3.
      let created = 0;
      return {
        run: () =>
          service.createProject(folder, {
            ...DEFAULT_PROJECT_OPTIONS,
            ...choices,
            projectName: `Project ${++created}`,
          }),
        close: () => rm(folder, { recursive: true }),
      };
    },
  };
}

export const benches: Bench[] = [
  creatingProject("the starter art", 2000, { template: "starter-assets" }),
  creatingProject("a genre pack", 2000, { genrePackId: "fantasy" }),
  onLargeProject("host: open the large project", 2000, (service) =>
    service.openProject(service.requireRoot()),
  ),
  onLargeProject("host: save the large project, with its backup", 2000, (service, bundle) =>
    service.saveProject(bundle, service.requireRoot()),
  ),
  onLargeProject("host: back up the large project", undefined, (service) =>
    service.createBackup(service.requireRoot()),
  ),
  onLargeProject("host: write the recovery copy of the large project", 2000, (service, bundle) =>
    // Copies the project, because the same object isn't written twice.
    service.writeRecovery({ ...bundle }, service.requireRoot()),
  ),
];
