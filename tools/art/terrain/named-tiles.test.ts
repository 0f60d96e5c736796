/*
 * Draws the named tiles of each tileset and fails when two of them come out pixel for pixel the
 * same.
 */
import { seedsOf } from "@halvane/shared/content/starter/tilesets/seeded-tilesets";
import { TILESET_SPECS } from "@halvane/shared/content/starter/tilesets/tileset-specs";
import { expect, it } from "vitest";
import { drawNamedTile } from "./named-tiles";

it.each(TILESET_SPECS)("%s: every object has a different picture", (tileset) => {
  const nameOf = new Map<string, string>();
  const alike: string[] = [];
  for (const seed of seedsOf(tileset)) {
    // Numbered variants are not compared, so "Bush 2" is skipped, but "Grass Detail 2" still has
    // to be unique.
    if (/(?<! Detail) \d+$/.test(seed.name)) continue;
    const picture = drawNamedTile(seed).toImage();
    expect([picture.width, picture.height]).toEqual([32, 32]);
    const pixels = picture.data.join();
    const twin = nameOf.get(pixels);
    if (twin) alike.push(`${twin} = ${seed.name}`);
    nameOf.set(pixels, seed.name);
  }
  expect(alike).toEqual([]);
});
