import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { expect, it } from "vitest";
import { parseProject } from "./parse-project";

it("names the record and the value that keep a game from starting", () => {
  const project = createSmallProject();
  const [actor] = project.database.actors;
  actor!.stats.maxHp = 0;
  expect(() => parseProject(project)).toThrow(
    `database / actors / "${actor!.name}" / stats / maxHp: Enter at least 1.`,
  );
});
