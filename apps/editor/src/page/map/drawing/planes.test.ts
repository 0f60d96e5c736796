import { createMap } from "@halvane/shared/maps/create-map";
import type { GameMap } from "@halvane/shared/model/maps";
import { type TileDefinition, TilesetSchema } from "@halvane/shared/model/tilesets";
import { describe, expect, it } from "vitest";
import { sheetInMemory } from "./fixtures/sheet-in-memory";
import { MarkPictures } from "./mark-pictures";
import { type PixelImage, pixel, pixelOfHex, pixelOfHsl } from "./pixels";
import { composePlane, type PlaneName, planeOf } from "./planes";
import { TilePictures } from "./tile-pictures";

const CELL = { width: 4, height: 4 };
const [RED, GREEN, BLUE, CLEAR] = [pixel(255, 0, 0), pixel(0, 255, 0), pixel(0, 0, 255), 0];

/** Four tiles of one color each, side by side, with a pixel between them. */
function sheetOf(colors: number[]): PixelImage {
  const width = colors.length * 5;
  const pixels = new Uint32Array(width * 4);
  colors.forEach((color, tile) => {
    for (let y = 0; y < 4; y += 1) pixels.fill(color, y * width + tile * 5, y * width + tile * 5 + 4);
  });
  return { width, height: 4, pixels };
}

function draw(
  change: (map: GameMap) => void,
  options: { plane?: PlaneName; level?: number; tick?: number } = {},
) {
  const { plane = "below", level = 0, tick = 0 } = options;
  const animation = { frameTileIds: [0, 1], frameDurationMs: 200 };
  const tiles: Partial<TileDefinition>[] = [{ color: "#111111" }, { color: "#222222" }, { animation }, {}];
  const tileset = TilesetSchema.parse({
    schemaVersion: 1,
    id: "tileset-test",
    name: "Test",
    tileWidth: 4,
    tileHeight: 4,
    spacing: 1,
    columns: 4,
    tiles: tiles.map((tile, id) => ({ color: "#333333", ...tile, id, name: `Tile ${id}` })),
  });
  const map = createMap("Test", 4, 4, tileset.id, "map-test", CELL);
  change(map);
  const pictures = new TilePictures(tileset, CELL, sheetInMemory(sheetOf([RED, GREEN, BLUE, CLEAR])));
  const source = { map, tiles: pictures, marks: new MarkPictures(CELL), roofRegionIds: new Set<number>() };
  const side = 16 >> level;
  const target = { width: side, height: side, pixels: new Uint32Array(side * side) };
  composePlane(target, planeOf(plane, source), { x: 0, y: 0, width: 4, height: 4 }, 4, CELL, level, tick);
  /** The color in the middle of a cell. */
  return (x: number, y: number) => target.pixels[((y * 4 + 2) >> level) * side + ((x * 4 + 2) >> level)];
}

describe("drawing a map's tiles", () => {
  it("draws details over the ground, unknown tiles in magenta, and the background in empty cells", () => {
    const colorAt = draw((map) => {
      map.layers[1]!.data[1] = 1;
      map.layers[1]!.data[2] = 3;
      map.layers[0]!.data[3] = 77;
      map.layers[0]!.data[4] = -1;
    });
    expect([0, 1, 2, 3].map((x) => colorAt(x, 0))).toEqual([RED, GREEN, RED, pixelOfHex("#ff00ff")]);
    expect(colorAt(0, 1)).toBe(pixelOfHex("#10151f"));
  });

  it("draws details over the ground like the game, whatever the order of the layers", () => {
    const colorAt = draw((map) => {
      map.layers[1]!.data[1] = 1;
      map.layers.push({ ...map.layers[0]!, id: "no-role", role: undefined, data: [0, 0, 2] });
      map.layers.reverse();
    });
    expect([0, 1, 2].map((x) => colorAt(x, 0))).toEqual([RED, GREEN, RED]);
  });

  it("blends a half transparent layer and keeps foreground layers separate", () => {
    const change = (map: GameMap) => {
      map.layers[1]!.data.fill(1);
      map.layers[1]!.opacity = 0.5;
    };
    expect(draw(change)(0, 0)).toBe(pixel(127, 128, 0));
    const roof = (map: GameMap) => {
      change(map);
      map.layers[1]!.role = "foreground";
    };
    expect(draw(roof)(0, 0)).toBe(RED);
    expect(draw(roof, { plane: "above" })(0, 0)).toBe(pixel(0, 255, 0, 128));
  });

  it.each([
    [0, RED],
    [1, RED],
    [2, GREEN],
    [3, RED],
  ])("shows the frame of an animated tile at tick %i", (tick, color) => {
    expect(draw((map) => map.layers[0]!.data.fill(2), { tick })(0, 0)).toBe(color);
  });

  it("shows the same map smaller when zoomed out", () => {
    const colorAt = draw((map) => map.layers[0]!.data.fill(1, 8), { level: 2 });
    expect([colorAt(0, 1), colorAt(0, 2)]).toEqual([RED, GREEN]);
  });

  it("marks painted regions in their color and leaves other cells clear", () => {
    const colorAt = draw((map) => map.regions.fill(9, 0, 1), { plane: "regions" });
    expect(colorAt(0, 0)).toBe(pixelOfHsl(234, 0.85, 0.6, 0.35));
    expect(colorAt(1, 0)).toBe(CLEAR);
  });
});
