/*
 * Runs fittingTileset against the starter tilesets, the planned tilesets of each pack and a
 * project with a single tileset of its own. The table covers one choice per row, and the last test
 * covers the influence of the previous map.
 */
import { expect, test } from "vitest";
import type { Tileset } from "../model/tilesets";
import { fittingTileset } from "./fitting-tileset";
import { createDefaultTileset } from "./new-project/default-tileset";
import { packTilesetPlans } from "./packs/planning/world";
import { PACKS } from "./packs/registry";
import { createStarterTilesets } from "./starter/tilesets/starter-tilesets";

const TILESETS: Record<string, Tileset[]> = {
  starter: createStarterTilesets(),
  ...Object.fromEntries(
    PACKS.map((pack) => [pack.id, [...packTilesetPlans(pack).values()].map(({ tileset }) => tileset)]),
  ),
  own: [createDefaultTileset("tileset-mine")],
};

// The forest row in "modern" finds neither a pack forest nor "tileset-forest", so it gets the
// project's first tileset. The "own" row ends there too.
test.each([
  ["field", "starter", "outdoor"],
  ["house", "starter", "interior"],
  ["cave", "starter", "dungeon"],
  ["town", "starter", "village"],
  ["battle-arena", "starter", "battle-arena"],
  ["interior", "fantasy", "fantasy-interior"],
  ["house", "modern", "modern-flat"],
  ["cave", "post-apoc", "post-apoc-deep"],
  ["town", "sci-fi", "sci-fi-deck"],
  ["forest", "modern", "modern-street"],
  ["house", "own", "mine"],
] as const)("a new %s map in a project with the tilesets of %s uses %s", (template, project, word) => {
  expect(fittingTileset(template, TILESETS[project]!)?.id).toBe(`tileset-${word}`);
});

test("a new map uses the genre pack of the previous map", () => {
  const both = [...TILESETS.starter!, ...TILESETS["post-apoc"]!];
  // Both projects' tilesets are present, so only the previous id decides.
  // "tileset-post-apoc-commons" starts with "tileset-post-apoc-", which moves that pack's cave
  // ahead of "tileset-dungeon".
  const cave = (before: string) => fittingTileset("cave", both, before)?.id;
  expect([cave("tileset-outdoor"), cave("tileset-post-apoc-commons")]).toEqual([
    "tileset-dungeon",
    "tileset-post-apoc-deep",
  ]);
});
