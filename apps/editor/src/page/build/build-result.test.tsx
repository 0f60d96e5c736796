import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { validateProject } from "@halvane/shared/validation/validate-project";
import { renderToStaticMarkup } from "react-dom/server";
import { expect, it } from "vitest";
import type { BuildResult } from "../../bridge/operations";
import { ResultBox } from "./build-result";

it("warns against publishing a development build with validation errors", () => {
  const project = createSmallProject();
  const shown = () => {
    const result: BuildResult = {
      outputDirectory: "/games/willow",
      filesWritten: 9,
      manifestPath: "",
      issues: validateProject(project),
      target: "web",
      launcherPath: "index.html",
      launchInstruction: "",
      firstStart: [],
      warnings: [],
    };
    return renderToStaticMarkup(<ResultBox result={result} />);
  };
  expect(shown()).not.toContain("publish");
  project.manifest.settings.startingMapId = "map-deleted";
  expect(shown()).toMatch(/publish this build: it has \d+ validation error/);
});
