import { type PaintSession, paintedSheets } from "../../animation/paint/paint-session";
import type { PaintedSquares } from "../../animation/paint/painted-squares";

/**
 * The sheets in the open project's recovery copy, by path, each with the `uncopied` object of its paint session. If
 * the session has a different object now, the copied pixels are out of date.
 */
let copied = new Map<string, PaintedSquares>();

/** Call it when the copy is deleted or another project is opened. */
export function forgetCopiedSheets(): void {
  copied = new Map();
}

/** Registers a painting that was restored from the copy. */
export function noteCopiedSheet(path: string, { uncopied }: PaintSession): void {
  copied.set(path, uncopied);
}

/**
 * Whether the recovery copy is out of date: painted pixels are missing, or saved and discarded ones are still there.
 */
export function isPaintingUncopied(rootPath: string): boolean {
  const painted = paintedSheets(rootPath);
  return (
    [...painted.values()].some(({ uncopied }) => !uncopied.isEmpty) ||
    [...copied].some(([path, held]) => painted.get(path)?.uncopied !== held)
  );
}

/** Updates the copy square by square, so that neither the page nor the host is blocked. */
export async function copyPaintedSheets(rootPath: string): Promise<void> {
  const begunWith = copied;
  for (const request of missingRequests(rootPath)) {
    await request;
    // The author has left the project: `copyPaintedSheetsAtOnce` has sent all missing squares, or the copy was
    // deleted.
    if (copied !== begunWith) return;
  }
}

/**
 * Sends all missing squares before it returns, for a window that closes. Cancels an update in progress. `folder`
 * differs from `rootPath` if the project has moved.
 */
export async function copyPaintedSheetsAtOnce(rootPath: string, folder = rootPath): Promise<void> {
  copied = new Map(copied);
  await Promise.all([...missingRequests(rootPath, folder)]);
}

/** The requests that bring the copy up to date. Squares count as missing again if their request fails. */
function* missingRequests(rootPath: string, folder = rootPath): Generator<Promise<void>> {
  for (const path of new Set([...copied.keys(), ...paintedSheets(rootPath).keys()])) {
    // Looked up each time, because a save may end or painting may continue in between.
    const session = () => paintedSheets(rootPath).get(path);
    // Also clears the copy for sheets that are new in this session. Leftovers of an earlier session must not mix with
    // the new squares.
    while (copied.get(path) !== session()?.uncopied) yield clearCopiedSheet(path, session(), folder);
    yield* missingSquares(path, session(), folder);
  }
}

function clearCopiedSheet(path: string, session: PaintSession | undefined, folder: string): Promise<void> {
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
