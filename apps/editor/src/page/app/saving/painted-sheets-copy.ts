import { type PaintSession, paintedSheets } from "../../animation/paint/paint-session";

/** The painted sheets of the open project that its recovery copy holds, by path. */
const copied = new Map<string, PaintSession>();

/** The copy is gone, or that of another project counts now. */
export function forgetCopiedSheets(): void {
  copied.clear();
}

/** For a painting that comes from the copy. */
export function noteCopiedSheet(path: string, session: PaintSession): void {
  copied.set(path, session);
}

/** True when the copy lacks painted pixels, or holds some that are saved or dropped. */
export function isPaintingUncopied(rootPath: string): boolean {
  const painted = paintedSheets(rootPath);
  return (
    [...painted.values()].some(({ uncopied }) => !uncopied.isEmpty) ||
    [...copied].some(([path, session]) => painted.get(path) !== session)
  );
}

/** Brings the copy up to date, one square after the other, so that the page and the host are never held up. */
export async function copyPaintedSheets(rootPath: string): Promise<void> {
  for (const request of missingRequests(rootPath)) await request;
}

/** All that is missing leaves before this returns. */
export async function copyPaintedSheetsAtOnce(rootPath: string): Promise<void> {
  await Promise.all([...missingRequests(rootPath)]);
}

/** What could not be done is missing again. */
function* missingRequests(rootPath: string): Generator<Promise<void>> {
  const painted = paintedSheets(rootPath);
  for (const [path, session] of copied) {
    if (painted.get(path) === session) continue;
    copied.delete(path);
    yield window.halvane.discardPaintedSheet(path, rootPath).catch((failure) => {
      copied.set(path, session);
      throw failure;
    });
  }
  for (const [path, { uncopied, painting }] of painted) {
    if (!copied.has(path)) {
      copied.set(path, painted.get(path)!);
      // Pixels that an earlier session could not bring back must not mix with these.
      yield window.halvane.discardPaintedSheet(path, rootPath);
    }
    const { width, height } = painting.image;
    for (let square = uncopied.take(painting.image); square; square = uncopied.take(painting.image)) {
      const written = square;
      yield window.halvane
        .writePaintedSquare({ sheet: { path, width, height }, ...written }, rootPath)
        .catch((failure) => {
          uncopied.add(written);
          throw failure;
        });
    }
  }
}
