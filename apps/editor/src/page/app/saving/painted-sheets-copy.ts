import { type PaintSession, paintedSheets } from "../../animation/paint/paint-session";
import type { PaintedSquares } from "../../animation/paint/painted-squares";

/** By path, what the recovery copy of the open project holds of each sheet: the painting since one save of it. */
let copied = new Map<string, PaintedSquares>();

/** The copy is gone, or that of another project counts now. */
export function forgetCopiedSheets(): void {
  copied = new Map();
}

/** For a painting that comes from the copy. */
export function noteCopiedSheet(path: string, { uncopied }: PaintSession): void {
  copied.set(path, uncopied);
}

/** True when the copy lacks painted pixels, or holds some that are saved or dropped. */
export function isPaintingUncopied(rootPath: string): boolean {
  const painted = paintedSheets(rootPath);
  return (
    [...painted.values()].some(({ uncopied }) => !uncopied.isEmpty) ||
    [...copied].some(([path, held]) => painted.get(path)?.uncopied !== held)
  );
}

/** Brings the copy up to date, one square after the other, so that the page and the host are never held up. */
export async function copyPaintedSheets(rootPath: string): Promise<void> {
  const begunWith = copied;
  for (const request of missingRequests(rootPath)) {
    await request;
    // Whoever left the project has already seen to what was missing.
    if (copied !== begunWith) return;
  }
}

/** All that is missing leaves before this returns. */
export async function copyPaintedSheetsAtOnce(rootPath: string): Promise<void> {
  await Promise.all([...missingRequests(rootPath)]);
}

/** What could not be done is missing again. */
function* missingRequests(rootPath: string): Generator<Promise<void>> {
  const painted = paintedSheets(rootPath);
  for (const path of new Set([...copied.keys(), ...painted.keys()])) {
    const session = painted.get(path);
    // Also for a sheet that is new here: what an earlier session could not bring back must not mix with this. A save
    // that ends meanwhile is another beginning.
    while (copied.get(path) !== session?.uncopied) yield beginAnew(path, session, rootPath);
    if (session) yield* missingSquares(path, session, rootPath);
  }
}

function beginAnew(path: string, session: PaintSession | undefined, rootPath: string): Promise<void> {
  const sheets = copied;
  const before = sheets.get(path);
  if (session) sheets.set(path, session.uncopied);
  else sheets.delete(path);
  return window.halvane.discardPaintedSheet(path, rootPath).catch((failure) => {
    if (before) sheets.set(path, before);
    else sheets.delete(path);
    throw failure;
  });
}

function* missingSquares(
  path: string,
  { uncopied, painting }: PaintSession,
  rootPath: string,
): Generator<Promise<void>> {
  const { width, height } = painting.image;
  for (let square = uncopied.take(painting); square; square = uncopied.take(painting)) {
    const written = square;
    yield window.halvane
      .writePaintedSquare({ sheet: { path, width, height }, ...written }, rootPath)
      .catch((failure) => {
        uncopied.add(written);
        throw failure;
      });
  }
}
