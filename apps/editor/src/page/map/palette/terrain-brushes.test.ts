import { createContourTileset } from "@halvane/shared/fixtures/contour-tileset";
import type { TileDefinition } from "@halvane/shared/model/tilesets";
import { expect, it } from "vitest";
import { terrainBrushes } from "./terrain-brushes";

it("offers each material once, under a plain name, with the piece that has no edge", () => {
  const contours = createContourTileset();
  const planks = [0, 255].map((autotileMask, index) => ({
    ...contours.tiles[0]!,
    id: 9000 + index,
    name: `Plank Way Autotile ${index}`,
    tags: [],
    autotileGroup: "planks",
    autotileMask,
  })) satisfies TileDefinition[];
  const brushes = terrainBrushes({ ...contours, tiles: [...contours.tiles, ...planks] });
  const labels = brushes.map(({ label }) => label);
  expect(new Set(labels).size).toBe(labels.length);
  expect(brushes.at(-1)).toEqual({ label: "Plank Way", tile: planks[1] });
  expect(brushes.every(({ tile }) => tile.autotileMask === 255)).toBe(true);
});
