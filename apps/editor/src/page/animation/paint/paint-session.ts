import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import type { PixelRegion } from "@halvane/shared/pixels/pixel-buffer";
import { SheetPainting } from "@halvane/shared/pixels/sheet-painting";
import { createStore, type StoreApi } from "zustand";
import type { AssetImage } from "../../images/asset-image";

interface PaintProgress {
  /** Counts every change of a pixel. */
  pixels: number;
  /** Counts finished steps, and steps taken back. */
  steps: number;
  /** There are pixels that the file does not have. */
  isDirty: boolean;
  seamReport: string;
}

/** A sheet on which the author paints: its pixels, and a canvas that always shows them. */
export interface PaintSession {
  painting: SheetPainting;
  canvas: HTMLCanvasElement;
  progress: StoreApi<PaintProgress>;
  /** Of the picture that the painting began with, or that it was last saved as. */
  revision: number;
  /** Brings changed pixels to the canvas. */
  show(regions: readonly PixelRegion[]): void;
  /** Tells of a step that has ended. */
  stepDone(regions: readonly PixelRegion[]): void;
  /** The file holds these pixels now: the painting begins anew with them, without reading them again. */
  saved(revision: number): void;
}

function context2d(canvas: HTMLCanvasElement, options?: CanvasRenderingContext2DSettings) {
  const context = canvas.getContext("2d", options);
  if (!context) throw new Error("This system cannot open a 2D canvas for editing.");
  return context;
}

function canvasLike({ naturalWidth, naturalHeight }: HTMLImageElement): HTMLCanvasElement {
  const canvas = document.createElement("canvas");
  canvas.width = naturalWidth;
  canvas.height = naturalHeight;
  return canvas;
}

function pixelsOf(image: HTMLImageElement): ImageBuffer {
  const canvas = canvasLike(image);
  const context = context2d(canvas, { willReadFrequently: true });
  context.drawImage(image, 0, 0);
  const { data, width, height } = context.getImageData(0, 0, canvas.width, canvas.height);
  return { data: data as ImageBuffer["data"], width, height };
}

function startSession({ image, revision }: AssetImage): PaintSession {
  const painting = new SheetPainting(pixelsOf(image));
  const canvas = canvasLike(image);
  const context = context2d(canvas);
  context.drawImage(image, 0, 0);
  const { data, width, height } = painting.image;
  // Shares its bytes with the painting.
  const sheet = new ImageData(data, width, height);
  const progress = createStore<PaintProgress>(() => ({
    pixels: 0,
    steps: 0,
    isDirty: false,
    seamReport: "",
  }));
  const show = (regions: readonly PixelRegion[]) => {
    for (const region of regions) {
      context.putImageData(sheet, 0, 0, region.x, region.y, region.width, region.height);
    }
    progress.setState(({ pixels }) => ({ pixels: pixels + 1 }));
  };
  const stepDone = (regions: readonly PixelRegion[]) => {
    show(regions);
    progress.setState(({ steps }) => ({ steps: steps + 1, isDirty: true }));
  };
  return {
    painting,
    canvas,
    progress,
    revision,
    show,
    stepDone,
    saved(newRevision) {
      this.revision = newRevision;
      painting.forgetSteps();
      progress.setState(({ steps }) => ({ steps: steps + 1, isDirty: false, seamReport: "" }));
    },
  };
}

/** By project and file: unsaved pixels outlast a look at another sheet or tool. */
const sessions = new Map<string, PaintSession>();

/** Goes on painting the picture, or begins to; another file in its place is a fresh start. */
export function paintSession(key: string, picture: AssetImage): PaintSession {
  const known = sessions.get(key);
  // It is ahead of the picture while the file that it was saved as is still being read.
  if (known && known.revision >= picture.revision) return known;
  const session = startSession(picture);
  sessions.set(key, session);
  return session;
}

/**
 * True when sheets hold pixels that are in no file, and in no recovery copy either; of one project, or of all that
 * were opened.
 */
export function hasPaintedSheets(rootPath?: string): boolean {
  return [...sessions.keys()].some(
    (key) => (rootPath === undefined || isIn(rootPath, key)) && hasUnsavedPixels(key),
  );
}

/** For pixels that the author has agreed to lose. */
export function dropPaintedSheets(rootPath: string): void {
  for (const key of sessions.keys()) if (isIn(rootPath, key)) sessions.delete(key);
}

export const paintingKey = (rootPath: string | undefined, sheetPath: string) => `${rootPath}:${sheetPath}`;
const isIn = (rootPath: string, key: string) => key.startsWith(paintingKey(rootPath, ""));

export const hasUnsavedPixels = (key: string) => sessions.get(key)?.progress.getState().isDirty ?? false;

export function dropSession(key: string): void {
  sessions.delete(key);
}

/** Leaves a sheet; without unsaved pixels there is nothing to keep. */
export function leaveSession(key: string): void {
  if (!hasUnsavedPixels(key)) sessions.delete(key);
}
