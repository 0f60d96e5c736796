import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { createMap } from "@halvane/shared/maps/create-map";
import { describe, expect, it } from "vitest";
import { playtestBundle, startingCell } from "./playtest-bundle";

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

  it("doesn't start in a gap between furniture in the middle of the map", () => {
    const rows = ["..####", "..####", "####.#", "###.##", "######"];
    const collision = [...rows.join("")].map((cell) => cell === "#");
    const inn = { ...createMap("Inn", 6, 5), collision };
    expect(startingCell(inn, createSmallProject().manifest.settings)).toEqual({ x: 1, y: 1 });
  });
});
