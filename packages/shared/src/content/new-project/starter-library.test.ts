/*
 * Checks the starter library twice: added directly to a blank project, and as part of
 * createProjectBundle. The direct tests share `plain` and `dressed`, which is possible only
 * because the installation works on a copy. They see the first map as layOutField paints it,
 * before the art step can repaint it.
 */
import { describe, expect, it } from "vitest";
import { DEFAULT_PROJECT_OPTIONS } from "../../model/project-options";
import { validateProject } from "../../validation/validate-project";
import { createProjectBundle } from "./new-project";
import { installStarterVisualLibrary } from "./starter-library";

const create = (template: string) => createProjectBundle({ ...DEFAULT_PROJECT_OPTIONS, template });

describe("the starter library in a project", () => {
  const plain = create("blank");
  // Taken before the installation, to show afterwards that `plain` didn't change.
  const before = structuredClone(plain);
  const dressed = installStarterVisualLibrary(plain);

  it("adds its records and doesn't change the original project", () => {
    expect(plain).toEqual(before);
    expect([dressed.assets.length, dressed.audio.length, dressed.tilesets.length]).toEqual([421, 91, 8]);
    expect(dressed.assets.some(({ tags }) => tags.includes("title"))).toBe(false);
    expect(dressed.visualTheme).not.toHaveProperty("titleBackgroundAssetId");
  });

  it("paints the first map with a road, trees and flowers", () => {
    const [ground, details] = dressed.maps[0]!.layers;
    // The road fills rows 9 to 11 between the border trees: 28 * 3 = 84 cells.
    expect(ground!.data.filter((tile) => tile === 23)).toHaveLength(84);
    expect(details!.data.filter((tile) => tile === 52)).toHaveLength(96);
    const flowers = details!.data.flatMap((tile, index) =>
      tile === 44 ? [[index % 30, Math.floor(index / 30)]] : [],
    );
    // These are the cells inside the border and off the road where 13x + 7y is a multiple of 43:
    // (16, 1) gives 208 + 7 = 215 = 5 * 43.
    expect(flowers).toEqual([
      [16, 1],
      [5, 3],
      [21, 4],
      [10, 6],
      [26, 7],
      [20, 12],
      [9, 14],
      [25, 15],
      [14, 17],
    ]);
  });

  it("uses the same name for the first enemy everywhere", () => {
    const { enemies, quests } = dressed.database;
    expect(quests[0]!.objectives[0]!.description).toBe(`Defeat a ${enemies[0]!.name}`);
    // The search is case-sensitive, so "enemy-crawler" passes while a leftover "Moss Crawler"
    // fails.
    const records = [dressed.database, dressed.maps.map(({ events }) => events)];
    // Ids stay, because players' saves contain them.
    expect(JSON.stringify(records)).not.toContain("Crawler");
  });

  it("adds the themed objects only on request", () => {
    const themed = installStarterVisualLibrary(plain, true);
    // That is 13 assets, one tileset and the notice board more than without the themed objects.
    expect([themed.assets.length, themed.tilesets.length, themed.maps[0]!.events.length]).toEqual([
      434, 9, 3,
    ]);
  });
});

it.each([
  ["starter-assets", 421],
  ["themed-starter-assets", 434],
] as const)("gives a %s project pictures, sounds and music without validation issues", (template, assets) => {
  const bundle = create(template);
  expect([bundle.assets.length, bundle.audio.length]).toEqual([assets, 91]);
  const [map] = bundle.maps;
  expect([map!.musicAssetId, map!.battleMusicAssetId]).toEqual(["asset-music-field", "asset-music-battle"]);
  // An empty list means that validation found nothing to report, including in the maps that the
  // art step repainted.
  expect(validateProject(bundle)).toEqual([]);
});
