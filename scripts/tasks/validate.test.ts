import { spawnSync } from "node:child_process";
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { basename, dirname, join } from "node:path";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { afterAll, beforeAll, expect, it } from "vitest";
import { saveProject } from "../../apps/editor/src/host/project/save-project";
import { ROOT_FOLDER } from "../root-folder";

let folder: string;
beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), "halvane-validate-"));
});
afterAll(() => rm(folder, { recursive: true }));

function validate(...folders: string[]) {
  return spawnSync(process.execPath, [join(ROOT_FOLDER, "scripts/run.mjs"), "validate", ...folders], {
    encoding: "utf8",
    env: { ...process.env, INIT_CWD: dirname(folder) },
  });
}

it("returns an exit code that says whether a project has errors", async () => {
  const project = createSmallProject();
  await saveProject(folder, project, { backup: false });
  expect(validate(basename(folder))).toMatchObject({ status: 0, stdout: "0 errors, 0 warnings, 0 hints\n" });

  project.manifest.settings.startingMapId = "nowhere";
  await saveProject(folder, project, { backup: false });
  const broken = validate(folder);
  expect(broken.status).toBe(1);
  expect(broken.stdout).toContain("The configured starting map does not exist.");
});

it("reports a missing project", () => {
  const failed = validate(join(folder, "empty"));
  expect(failed).toMatchObject({ status: 1, stdout: "" });
  expect(failed.stderr).not.toContain("    at ");
});
