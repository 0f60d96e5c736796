import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { expect, it } from "vitest";
import { createMapValidationHandler } from "./map-validation-handler";

const project = createSmallProject();
const mapsWith = (fields: Partial<ProjectBundle["maps"][number]>) =>
  project.maps.map((map) => ({ ...map, ...fields }));

it("returns undefined until it has a whole project", () => {
  const answer = createMapValidationHandler();
  expect(answer({ id: 1, maps: project.maps })).toBeUndefined();
  expect(answer({ id: 2, bundle: project })).toEqual({ id: 2, issues: [] });
});

it("merges new maps into its project, and keeps the rest", () => {
  const answer = createMapValidationHandler();
  const locations = (id: number, maps: ProjectBundle["maps"]) =>
    answer({ id, maps })?.issues.map((issue) => issue.id);
  answer({ id: 1, bundle: { ...project, commonEvents: [] } });
  expect(locations(2, mapsWith({ collision: [] }))).toEqual([
    "map-overlay-size:map-village",
    "event-common:map-village:event-well:common-rest",
    "map-overlay-size:map-cave",
  ]);
  expect(locations(3, [])).toEqual(["schema:0"]);
  expect(locations(4, project.maps)).toEqual(["event-common:map-village:event-well:common-rest"]);
});
