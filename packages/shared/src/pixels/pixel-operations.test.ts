import { describe, expect, it } from "vitest";
import { colorDistance, toHex } from "./color-matching";
import { ellipsePoints } from "./ellipse-points";
import { floodFill } from "./flood-fill";
import { repairFrameSeams } from "./frame-seams";
import type { ImageBuffer } from "./image-buffer";
import { createImage } from "./image-buffer";
import { extractPalette, keepPlaces, lockToPalette, swapColor } from "./palette";
import { getPixel, type RgbaColor, readRegion, setPixel, writeRegion } from "./pixel-buffer";
import { SheetPainting } from "./sheet-painting";
import { flipRegion, rotateRegion } from "./turn-region";

const COLORS: Record<string, RgbaColor> = {
  ".": [0, 0, 0, 0],
  K: [0, 0, 0, 255],
  W: [255, 255, 255, 255],
  R: [255, 0, 0, 255],
  G: [36, 36, 36, 255],
  h: [0, 0, 0, 128],
  f: [0, 0, 0, 8],
};

/** Creates an image with one letter for each pixel. */
function draw(...rows: string[]): ImageBuffer {
  const image = createImage(rows[0]!.length, rows.length);
  rows.forEach((row, y) => {
    [...row].forEach((letter, x) => {
      setPixel(image, x, y, COLORS[letter]!);
    });
  });
  return image;
}
function rowsOf(image: ImageBuffer): string[] {
  const letter = (color: RgbaColor) =>
    Object.keys(COLORS).find((name) => COLORS[name]!.join() === color.join()) ?? "?";
  const all = readRegion(image, { x: 0, y: 0, ...image })
    .map(letter)
    .join("");
  return Array.from({ length: image.height }, (_, y) => all.slice(y * image.width, (y + 1) * image.width));
}

it("reads and writes regions that extend beyond the image", () => {
  const image = draw("RW", "KG");
  const region = { x: -1, y: -1, width: 2, height: 2 };
  expect(readRegion(image, region)).toEqual([COLORS["."], COLORS["."], COLORS["."], COLORS.R]);
  writeRegion(image, region, [COLORS.W!, COLORS.W!, COLORS.W!, COLORS.K!]);
  writeRegion(image, { x: 0, y: 1, width: 2, height: 1 }, [COLORS.R!]);
  expect(rowsOf(image)).toEqual(["KW", "RG"]);
  expect(getPixel(image, 2, 0)).toEqual([0, 0, 0, 0]);
});

it("compares colors and formats them as hex", () => {
  expect(colorDistance(COLORS.K!, COLORS.W!)).toBeCloseTo(0.866, 3);
  expect(colorDistance(COLORS.K!, COLORS["."]!)).toBe(0.5);
  expect(toHex([10, 200, 0, 0])).toBe("#0ac800");
});

it.each([
  [3, 3, true, "10 01 11 21 12"],
  [3, 3, false, "10 01 21 12"],
  [2, 2, true, "10 11"],
  [2, 2, false, "10 11 01"],
  [0, 0, true, "00"],
  [1, 3, false, "00 01 02"],
])("finds the pixels of an ellipse of %i × %i (filled: %s)", (width, height, filled, expected) => {
  const points = ellipsePoints({ x: 0, y: 0, width, height }, filled);
  expect(points.map(({ x, y }) => `${x}${y}`).join(" ")).toBe(expected);
});

describe("flood fill", () => {
  const image = draw("K.W", "KKW", "W.K");
  it.each([
    [0, 0, 0, ["R.W", "RRW", "W.K"]],
    [0, 0, 0.5, ["RRW", "RRW", "WRR"]],
    [0, 0, 1, ["RRR", "RRR", "RRR"]],
    [0, 0, -1, ["K.W", "KKW", "W.K"]],
    [2, 1, 0, ["K.R", "KKR", "W.K"]],
  ])("from %i, %i with a tolerance of %d", (x, y, tolerance, expected) => {
    expect(rowsOf(floodFill(image, x, y, COLORS.R!, tolerance))).toEqual(expected);
  });

  it("fills a maze, and leaves the image alone if there is nothing to fill", () => {
    const maze = draw("....K", "KKK.K", "....K", ".KKKK", ".....");
    const walls = ["WWWWK", "KKKWK", "WWWWK", "WKKKK", "WWWWW"];
    expect(rowsOf(floodFill(maze, 0, 0, COLORS.W!))).toEqual(walls);
    expect(floodFill(image, 9, 0, COLORS.R!)).toBe(image);
    expect(floodFill(image, 0, 0, COLORS.K!, 1)).toBe(image);
  });
});

it("sorts visible colors by frequency, and equally frequent ones by their text", () => {
  const image = draw("RGh", ".KK", "...");
  const letters = (limit: number) => extractPalette(image, limit).map(({ color }) => color);
  expect(letters(9)).toEqual([COLORS.K, COLORS.h, COLORS.R, COLORS.G]);
  expect(letters(1)).toEqual([COLORS.K]);
});

it("keeps the places of colors in the palette while the image is painted", () => {
  const before = extractPalette(draw("KKKK", "WWWR"));
  const places = (...rows: string[]) =>
    keepPlaces(before, extractPalette(draw(...rows))).map(({ color, count }) => [color, count]);
  const [K, W, R, G] = [COLORS.K, COLORS.W, COLORS.R, COLORS.G];
  expect(places("KRRR", "WWRG")).toEqual([
    [K, 1],
    [W, 2],
    [R, 4],
    [G, 1],
  ]);
  expect(places("KKKK", "GGGR")).toEqual([
    [K, 4],
    [G, 3],
    [R, 1],
  ]);
  expect(places("WWWW")).toEqual([[W, 4]]);
});

it("replaces colors and locks them to a palette", () => {
  const image = draw("Kh.", "WRG");
  expect(rowsOf(swapColor(image, COLORS["."]!, COLORS.R!))).toEqual(["KhR", "WRG"]);
  expect(rowsOf(lockToPalette(image, [COLORS.K!, COLORS.W!]))).toEqual(["KK.", "WKK"]);
  expect(lockToPalette(image, [])).toBe(image);
});

it("flips and rotates a region", () => {
  const image = draw("RWK", "KGW");
  expect(rowsOf(flipRegion(image, { x: 0, y: 0, width: 3, height: 2 }, "horizontal"))).toEqual([
    "KWR",
    "WGK",
  ]);
  expect(rowsOf(flipRegion(image, { x: 1, y: 0, width: 1, height: 2 }, "vertical"))).toEqual(["RGK", "KWW"]);
  expect(rowsOf(rotateRegion(image, { x: 0, y: 0, width: 2, height: 2 }))).toEqual(["KRK", "GWW"]);
  expect(rotateRegion(image, { x: 0, y: 0, width: 3, height: 2 })).toBe(image);
});

it.each([
  [
    "a thin gap",
    [".R..", ".R..", "....", "ffff", ".K..", ".K.."],
    1,
    [".R..", ".R..", ".R..", "fRff", ".K..", ".K.."],
  ],
  ["a wide gap", [".R..", "....", "....", "....", ".K..", ".K.."], 0, null],
  ["two parts that aren't above each other", ["R...", "....", "...K", "....", "....", "...."], 0, null],
])("repairs only thin gaps in a character: %s", (_case, rows, repaired, expected) => {
  const sheet = draw(...rows);
  const result = repairFrameSeams(sheet, 4, 6);
  expect(result.repaired).toBe(repaired);
  if (expected) expect(rowsOf(result.image)).toEqual(expected);
  else expect(result.image).toBe(sheet);
});

describe("SheetPainting", () => {
  const dot = (x: number, y: number) => [{ x, y }];

  it("undoes and redoes strokes and whole-sheet changes, and keeps its color counts up to date", () => {
    const painting = new SheetPainting(createImage(150, 70));
    painting.paint(
      [
        { x: 3, y: 3 },
        { x: 149, y: 69 },
        { x: 150, y: 0 },
      ],
      COLORS.R!,
    );
    expect(painting.palette(9)).toEqual([]);
    painting.commit();
    const changed = painting.replace(swapColor(painting.image, COLORS.R!, COLORS.K!));
    expect(changed).toEqual([
      { x: 0, y: 0, width: 64, height: 64 },
      { x: 128, y: 64, width: 22, height: 6 },
    ]);
    const colors = () => painting.palette(9).map(({ color, count }) => [toHex(color), count]);
    expect(colors()).toEqual([["#000000", 2]]);
    painting.undo();
    expect(colors()).toEqual([["#ff0000", 2]]);
    painting.undo();
    expect([colors(), painting.canUndo]).toEqual([[], false]);
    painting.redo();
    expect(getPixel(painting.image, 149, 69)).toEqual(COLORS.R);
    painting.paint(dot(0, 0), COLORS.W!);
    painting.commit();
    expect(painting.canRedo).toBe(false);

    // After a stroke that changed nothing, the redo steps are still there.
    painting.undo();
    painting.paint(dot(1, 0), COLORS.K!);
    painting.commit();
    painting.forgetStep();
    painting.redo();
    expect([0, 1].map((x) => getPixel(painting.image, x, 0))).toEqual([COLORS.W, COLORS["."]]);
  });

  it("can undo the last fifty steps", () => {
    const painting = new SheetPainting(createImage(64, 1));
    for (let x = 0; x < 60; x += 1) {
      painting.paint(dot(x, 0), COLORS.K!);
      painting.commit();
    }
    let steps = 0;
    for (; painting.canUndo; steps += 1) painting.undo();
    expect([steps, painting.palette(1)[0]!.count]).toEqual([50, 10]);
  });

  it("restores a discarded painting with undo", () => {
    const painting = new SheetPainting(createImage(130, 1));
    const paint = (x: number, color: RgbaColor) => {
      painting.paint(dot(x, 0), color);
      painting.commit();
    };
    const row = () =>
      [...painting.image.data].filter((_, byte) => byte % 4 === 3 && painting.image.data[byte]);
    paint(0, COLORS.K!);
    painting.beginSave();
    painting.endSave(true);
    paint(0, COLORS.h!);
    paint(129, COLORS.K!);
    painting.discard();
    expect([row(), painting.isPainted]).toEqual([[255], false]);
    painting.undo();
    expect([row(), painting.isPainted]).toEqual([[128, 255], true]);
  });

  it("returns unsaved pixels that can be applied to both the old and the new file", () => {
    const painting = new SheetPainting(createImage(3, 1));
    const paint = (color: RgbaColor, ...columns: number[]) => {
      painting.paint(
        columns.flatMap((x) => dot(x, 0)),
        color,
      );
      painting.commit();
    };
    const nothing = [...painting.image.data];
    paint(COLORS.K!, 0, 1);
    const begun = [...painting.image.data];
    painting.beginSave();
    paint([0, 0, 0, 0], 1);
    paint(COLORS.K!, 2);
    const all = { x: 0, y: 0, width: 3, height: 1 };
    expect([...painting.paintedIn(all).before]).toEqual(nothing);
    painting.fileSent();
    const { pixels, before } = painting.paintedIn(all);
    const laidOver = (sheet: number[]) =>
      sheet.map((byte, index) => {
        const place = index - (index % 4);
        const isPainted = [0, 1, 2, 3].some((part) => pixels[place + part] !== before[place + part]);
        return isPainted ? pixels[index] : byte;
      });
    for (const sheet of [nothing, begun]) expect(laidOver(sheet)).toEqual([...painting.image.data]);
  });

  it("saves the sheet as it was when the save began, and keeps later strokes as unsaved changes", () => {
    const painting = new SheetPainting(createImage(130, 3));
    const paint = (x: number) => {
      painting.paint(dot(x, 1), COLORS.K!);
      painting.commit();
    };
    const paintedColumns = () => {
      const { pixels, before } = painting.paintedIn({ x: 0, y: 0, width: 130, height: 3 });
      const columns = Array.from({ length: 130 }, (_, x) => x);
      return columns.filter((x) => pixels[(130 + x) * 4 + 3] !== before[(130 + x) * 4 + 3]);
    };
    const rows = () => [...painting.rowsToSave(0, 1), ...painting.rowsToSave(1, 2)];

    paint(5);
    const begun = [...painting.image.data];
    painting.beginSave();
    paint(6);
    paint(129);
    expect(rows()).toEqual(begun);
    painting.endSave(false);
    expect(paintedColumns()).toEqual([5, 6, 129]);
    expect(painting.isPainted).toBe(true);
    for (let step = 0; step < 3; step += 1) painting.undo();
    expect(paintedColumns()).toEqual([]);
    expect([painting.isPainted, painting.canUndo]).toEqual([false, false]);

    paint(5);
    painting.beginSave();
    paint(6);
    painting.endSave(true);
    expect(paintedColumns()).toEqual([6]);
    painting.undo();
    expect([paintedColumns(), painting.canUndo]).toEqual([[], false]);
  });
});
