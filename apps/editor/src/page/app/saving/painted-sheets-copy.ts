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

/**
 * All that is missing leaves before this returns. Nothing that was under way comes after it. `folder` is another one when
 * the project has moved.
 */
export async function copyPaintedSheetsAtOnce(rootPath: string, folder = rootPath): Promise<void> {
  copied = new Map(copied);
  await Promise.all([...missingRequests(rootPath, folder)]);
}

/** What could not be done is missing again. */
function* missingRequests(rootPath: string, folder = rootPath): Generator<Promise<void>> {
  for (const path of new Set([...copied.keys(), ...paintedSheets(rootPath).keys()])) {
    // A save can end while the copy begins anew, and painting go on.
    const session = () => paintedSheets(rootPath).get(path);
    // Also for a sheet that is new here: what an earlier session could not bring back must not mix with this.
    while (copied.get(path) !== session()?.uncopied) yield beginAnew(path, session(), folder);
    yield* missingSquares(path, session(), folder);
  }
}

function beginAnew(path: string, session: PaintSession | undefined, folder: string): Promise<void> {
  const sheets = copied;
  const before = sheets.get(path);
  if (session) sheets.set(path, session.uncopied);
  else sheets.delete(path);
  return window.halvane.discardPaintedSheet(path, folder).catch((failure) => {
    if (before) sheets.set(path, before);
    else sheets.delete(path);
    throw failure;
  });
}

function* missingSquares(
  path: string,
  session: PaintSession | undefined,
  folder: string,
): Generator<Promise<void>> {
  if (!session) return;
  const { uncopied, painting } = session;
  const { width, height } = painting.image;
  for (let square = uncopied.take(painting); square; square = uncopied.take(painting)) {
    const written = square;
    yield window.halvane
      .writePaintedSquare({ sheet: { path, width, height }, ...written }, folder)
      .catch((failure) => {
        uncopied.add(written);
        throw failure;
      });
  }
}
