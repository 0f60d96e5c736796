import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { keepPlaces, type PaletteEntry } from "@halvane/shared/pixels/palette";
import type { PixelRegion } from "@halvane/shared/pixels/pixel-buffer";
import { SheetPainting } from "@halvane/shared/pixels/sheet-painting";
import { createStore, type StoreApi } from "zustand";
import type { AssetImage } from "../../images/asset-image";
import { type PaintedPart, PaintedSquares, paintedParts, withPainted } from "./painted-squares";

interface PaintProgress {
  /** Increases whenever pixels change. */
  pixels: number;
  /** Increases when a step is finished, undone or redone, after a save, and when the whole canvas is redrawn. */
  steps: number;
  /** Whether there are unsaved pixels. */
  isDirty: boolean;
  seamReport: string;
  /** The regions that the last undo or redo changed. */
  undone: readonly PixelRegion[];
  /** Whether the file is being written, even while another tool is open. */
  isSaving: boolean;
  /** The error of the last save, if it failed. */
  failure: string;
}

/** A number that changes whenever the canvas does. */
export const countChanges = ({ pixels, steps }: PaintProgress) => pixels + steps;

/** The painting of a sheet: its pixels, and a canvas that always shows them. */
export interface PaintSession {
  painting: SheetPainting;
  canvas: HTMLCanvasElement;
  progress: StoreApi<PaintProgress>;
  /** The file that the painting started from, or was last saved as. */
  file: Blob;
  revision: number;
  /**
   * The painted squares that aren't in the recovery copy yet. After a save that leaves no unsaved pixels, this is a
   * new object, and the recovery copy of the sheet starts again.
   */
  uncopied: PaintedSquares;
  /** Returns the most frequent colors. They keep their places while the author paints. */
  palette(limit: number): PaletteEntry[];
  /** Draws changed pixels on the canvas. */
  show(regions: readonly PixelRegion[]): void;
  stepDone(regions: readonly PixelRegion[]): void;
  takeStep(step: "undo" | "redo"): void;
  /** Discards all unsaved pixels. Undo restores them. */
  discard(): void;
  /** Called just before the encoded file is sent to the host. */
  sending(): void;
  /** Called when the file is written. Pixels painted since the save began stay unsaved. */
  saved(file: Blob, revision: number): void;
  /** Merges painted pixels into the current sheet as one undo step. Returns the number of merge conflicts. */
  mergePainted(parts: readonly PaintedPart[]): number;
  /**
   * Continues with a picture of the same size that another program has written, and merges the unsaved pixels into
   * it. Returns the number of merge conflicts.
   */
  continueOn(picture: AssetImage, revision: number): number;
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

function startSession({ image, file, revision }: AssetImage): PaintSession {
  const painting = new SheetPainting(pixelsOf(image));
  const canvas = canvasLike(image);
  const context = context2d(canvas);
  context.drawImage(image, 0, 0);
  const { data, width, height } = painting.image;
  // The image data shares its memory with the painting.
  const sheet = new ImageData(data, width, height);
  const progress = createStore<PaintProgress>(() => ({
    pixels: 0,
    steps: 0,
    isDirty: false,
    isSaving: false,
    failure: "",
    seamReport: "",
    undone: [],
  }));
  progress.subscribe(tellChange);
  // Redraws the canvas after a reset of the graphics card, which clears it.
  canvas.addEventListener("contextrestored", () => {
    context.putImageData(sheet, 0, 0);
    progress.setState(({ steps }) => ({ steps: steps + 1 }));
  });
  const show = (regions: readonly PixelRegion[]) => {
    for (const region of regions) {
      context.putImageData(sheet, 0, 0, region.x, region.y, region.width, region.height);
      session.uncopied.add(region);
    }
    progress.setState(({ pixels }) => ({ pixels: pixels + 1, isDirty: true }));
  };
  const stepDone = (regions: readonly PixelRegion[]) => {
    show(regions);
    const isDirty = painting.isPainted;
    progress.setState(({ steps, failure }) => ({
      steps: steps + 1,
      isDirty,
      // The error of the last save only matters while there are unsaved pixels.
      failure: isDirty ? failure : "",
    }));
  };
  let palette: PaletteEntry[] = [];
  const session: PaintSession = {
    painting,
    canvas,
    progress,
    file,
    revision,
    uncopied: new PaintedSquares(),
    palette(limit) {
      palette = keepPlaces(palette, painting.palette(limit));
      return palette;
    },
    show,
    stepDone,
    takeStep(step) {
      const undone = painting[step]();
      stepDone(undone);
      progress.setState({ undone });
    },
    discard() {
      stepDone(painting.discard());
    },
    sending() {
      painting.fileSent();
      // The recovery copy must also contain the pixels painted since the save began.
      for (const region of painting.paintedMeanwhile) session.uncopied.add(region);
      tellChange();
    },
    saved(newFile, newRevision) {
      Object.assign(session, { file: newFile, revision: newRevision });
      painting.endSave(true);
      const { painted } = painting;
      // The recovery copy must always have all unsaved pixels, so its squares are replaced one by one.
      if (painted.length > 0) session.uncopied.beginAgain();
      else session.uncopied = new PaintedSquares();
      for (const region of painted) session.uncopied.add(region);
      progress.setState(({ steps }) => ({ steps: steps + 1, isDirty: painted.length > 0, seamReport: "" }));
    },
    mergePainted(parts) {
      const { image, conflicts } = withPainted(painting.image, parts);
      const changed = painting.replace(image);
      if (changed.length > 0) stepDone(changed);
      return conflicts;
    },
    continueOn({ image, file: newFile }, newRevision) {
      const parts = paintedParts(painting);
      Object.assign(session, { file: newFile, revision: newRevision });
      stepDone(painting.replaceFile(pixelsOf(image)));
      return session.mergePainted(parts);
    },
  };
  return session;
}

/** The paintings by project and file. */
const sessions = new Map<string, PaintSession>();

/** Increases when unsaved pixels change, and when a save starts, ends or fails. */
export const paintingChanges = createStore(() => ({ count: 0 }));
const tellChange = () => paintingChanges.setState(({ count }) => ({ count: count + 1 }));

/**
 * Returns the picture's painting, or starts one. If the file has been replaced, a new painting starts, unless the old
 * one has unsaved pixels. The next save merges those into the new file.
 */
export function paintSession(key: string, picture: AssetImage): PaintSession {
  const known = sessions.get(key);
  // After a save, the painting has a newer revision than the picture until the saved file is loaded.
  if (known && (known.revision >= picture.revision || hasUnsavedPixels(key))) return known;
  const session = startSession(picture);
  sessions.set(key, session);
  return session;
}

/** Starts a painting with unsaved pixels from the recovery copy, as one step that can be undone. */
export function restoreSession(
  key: string,
  picture: AssetImage,
  parts: readonly PaintedPart[],
): { session: PaintSession; conflicts: number } {
  const session = startSession(picture);
  sessions.set(key, session);
  const conflicts = session.mergePainted(parts);
  // The recovery copy still compares these pixels with the old sheet, so they are copied again.
  for (const part of parts) session.uncopied.add(part);
  return { session, conflicts };
}

/** The paths of a project's sheets that have a painting, even one without unsaved pixels. */
export function sheetsInPainting(rootPath: string): string[] {
  const prefix = paintingKey(rootPath, "");
  return [...sessions.keys()].filter((key) => key.startsWith(prefix)).map((key) => key.slice(prefix.length));
}

/** A project's sheets with unsaved pixels, by path. */
export function paintedSheets(rootPath: string): Map<string, PaintSession> {
  const known = sheetsInPainting(rootPath).map(
    (path) => [path, unsavedSession(paintingKey(rootPath, path))] as const,
  );
  return new Map(known.filter((entry): entry is [string, PaintSession] => entry[1] !== undefined));
}

/** The errors of failed sheet saves, by path. */
export function failedSheets(rootPath: string): Map<string, string> {
  const failures = [...paintedSheets(rootPath)].map(
    ([path, { progress }]) => [path, progress.getState().failure] as const,
  );
  return new Map(failures.filter(([, failure]) => failure));
}

export const hasPaintedSheets = (rootPath: string) => paintedSheets(rootPath).size > 0;

/**
 * Discards the paintings of a closed project. The author has agreed to lose unsaved pixels, or the recovery copy has
 * them.
 */
export function dropPaintings(rootPath: string): void {
  for (const path of sheetsInPainting(rootPath)) dropSession(paintingKey(rootPath, path));
}

export const paintingKey = (rootPath: string | undefined, sheetPath: string) => `${rootPath}:${sheetPath}`;

/** The painting of a sheet if it has unsaved pixels. */
export function unsavedSession(key: string): PaintSession | undefined {
  const session = sessions.get(key);
  return session?.progress.getState().isDirty ? session : undefined;
}

export const hasUnsavedPixels = (key: string) => unsavedSession(key) !== undefined;

export const isBeingSaved = (key: string) => sessions.get(key)?.progress.getState().isSaving ?? false;

export const saveFailure = (key: string) => sessions.get(key)?.progress.getState().failure;

export function dropSession(key: string): void {
  sessions.delete(key);
  tellChange();
}

/**
 * Whether a painting is kept while another sheet or tool is open. This is the case if it has unsaved pixels, or steps
 * to undo or redo.
 */
export function isKept(key: string): boolean {
  const painting = sessions.get(key)?.painting;
  return hasUnsavedPixels(key) || Boolean(painting?.canUndo || painting?.canRedo);
}

export function leaveSession(key: string): void {
  if (!isKept(key)) dropSession(key);
}
