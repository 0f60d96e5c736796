import { createImage } from "@halvane/shared/pixels/image-buffer";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import type { PaintedSquare } from "../../../bridge/operations";
import { dropPaintings, paintingKey, paintSession } from "../../animation/paint/paint-session";
import type { AssetImage } from "../../images/asset-image";
import {
  copyPaintedSheets,
  copyPaintedSheetsAtOnce,
  forgetCopiedSheets,
  isPaintingUncopied,
} from "./painted-sheets-copy";

const ROOT = "/willow";
/** Wider than one copied square, so that the sheet has two. */
const WIDTH = 600;

/**
 * The squares that the host has stored. The key is the sheet with the square's position, the value is the first byte
 * of its pixels.
 */
const held = new Map<string, number>();
/** Simulates a slow host: called before each reply. */
let beforeAnswer = async () => {};

beforeEach(() => {
  const context = {
    drawImage() {},
    putImageData() {},
    getImageData: () => createImage(WIDTH, 1),
  };
  const canvas = { getContext: () => context, addEventListener() {} };
  vi.stubGlobal("document", { createElement: () => canvas });
  vi.stubGlobal("ImageData", class {});
  const halvane = {
    async writePaintedSquare({ sheet, x, pixels }: PaintedSquare) {
      held.set(`${sheet.path} ${x}`, pixels[0]!);
      await beforeAnswer();
    },
    async discardPaintedSheet(path: string) {
      for (const key of held.keys()) if (key.startsWith(path)) held.delete(key);
      await beforeAnswer();
    },
  };
  vi.stubGlobal("window", { halvane });
});
afterEach(() => {
  vi.unstubAllGlobals();
  dropPaintings(ROOT);
  forgetCopiedSheets();
  held.clear();
  beforeAnswer = async () => {};
});

function openSheet(path: string) {
  const image = { naturalWidth: WIDTH, naturalHeight: 1 } as HTMLImageElement;
  const session = paintSession(paintingKey(ROOT, path), { image, revision: 0 } as AssetImage);
  const paint = (x: number, color: number) => {
    session.painting.paint([{ x, y: 0 }], [color, 0, 0, 255]);
    session.stepDone([{ x, y: 0, width: 1, height: 1 }]);
  };
  return { session, paint };
}

/** The first stroke is part of the save, the second one comes after it. */
function paintDuringSave() {
  const { session, paint } = openSheet("a.png");
  paint(0, 7);
  session.painting.beginSave();
  paint(512, 9);
  return session;
}

it("copies all painted sheets when the author leaves the project during a copy", async () => {
  for (const path of ["a.png", "b.png"]) openSheet(path).paint(0, 7);
  let leave = () => {
    leave = () => {};
    void copyPaintedSheetsAtOnce(ROOT);
    dropPaintings(ROOT);
    forgetCopiedSheets();
  };
  beforeAnswer = async () => leave();
  await copyPaintedSheets(ROOT);
  expect([...held]).toEqual([
    ["a.png 0", 7],
    ["b.png 0", 7],
  ]);
});

it("removes pixels from the recovery copy once their sheet is saved", async () => {
  const { session, paint } = openSheet("a.png");
  paint(0, 7);
  await copyPaintedSheets(ROOT);
  paint(0, 8);
  session.painting.beginSave();
  session.saved(new Blob(), 1);
  paint(WIDTH - 1, 9);
  await copyPaintedSheets(ROOT);
  expect([...held.keys()]).toEqual(["a.png 512"]);
});

it("the recovery copy never loses pixels that were painted during a save", async () => {
  const session = paintDuringSave();
  await copyPaintedSheets(ROOT);
  session.sending();
  session.saved(new Blob(), 1);
  const heldMeanwhile: (number | undefined)[] = [];
  beforeAnswer = async () => void heldMeanwhile.push(held.get("a.png 512"));
  await copyPaintedSheets(ROOT);
  expect(new Set(heldMeanwhile)).toEqual(new Set([9]));
  expect(held.get("a.png 0")).toBe(0);
});

it("copies pixels painted during a save once more if the save has deleted their recovery copy", async () => {
  const session = paintDuringSave();
  await copyPaintedSheets(ROOT);
  session.sending();
  held.clear();
  expect(isPaintingUncopied(ROOT)).toBe(true);
  await copyPaintedSheetsAtOnce(ROOT);
  expect([...held]).toEqual([["a.png 512", 9]]);
});

it("copies all painted pixels if the sheet's save ends while the copy restarts", async () => {
  const session = paintDuringSave();
  beforeAnswer = async () => {
    beforeAnswer = async () => {};
    session.saved(new Blob(), 1);
  };
  await copyPaintedSheets(ROOT);
  await copyPaintedSheets(ROOT);
  expect([...held]).toEqual([["a.png 512", 9]]);
});

it("keeps new painting if the window closes while a saved sheet is being removed from the recovery copy", async () => {
  const { session, paint } = openSheet("a.png");
  paint(0, 7);
  await copyPaintedSheets(ROOT);
  session.painting.beginSave();
  session.saved(new Blob(), 1);
  beforeAnswer = async () => {
    beforeAnswer = async () => {};
    paint(512, 9);
    void copyPaintedSheetsAtOnce(ROOT);
  };
  await copyPaintedSheets(ROOT);
  expect([...held]).toEqual([["a.png 512", 9]]);
});
