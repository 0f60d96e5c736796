import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { expect, it } from "vitest";
import { parseProject } from "./parse-project";

it("names the record and the value that make a project invalid", () => {
  const project = createSmallProject();
  const [actor] = project.database.actors;
  actor!.skillIds = [""];
  actor!.stats.maxHp = 0;
  const place = `database / actors / "${actor!.name}"`;
  expect(() => parseProject(project)).toThrow(
    new RegExp(
      `${place} / stats / maxHp: Enter at least 1. ${place} / skillIds / number 1: Choose a skill.$`,
    ),
  );
});
