import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { describe, expect, it } from "vitest";
import { playtestBundle } from "./playtest-bundle";

describe("the playtest's project", () => {
  it("gets its own project id within the length limit", () => {
    const project = createSmallProject();
    project.manifest.id = "p".repeat(80);
    expect(playtestBundle(project, "game", null).manifest.id).toBe(`${"p".repeat(62)}-playtest`);
  });

  it("starts on the edited map without changing the open project", () => {
    const project = createSmallProject();
    const cave = project.maps[1]!;
    const { settings } = playtestBundle(project, "current-map", cave.id).manifest;
    expect(settings.startingMapId).toBe(cave.id);
    const { x, y } = settings.startingPosition;
    expect(cave.collision[y * cave.width + x]).toBe(false);
    expect(project).toEqual(createSmallProject());
  });
});
