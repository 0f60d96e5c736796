/**
 * Turns points into shapes, which are plain functions that tell whether a point is inside, so
 * callers can combine them with ordinary conditions. Text goes through `places`, `outline` also
 * picks out the corners, and `blob` works out the curve once and returns a test that reuses it.
 */
export type Place = readonly [x: number, y: number];
/** Whether a point is inside. */
export type Shape = (x: number, y: number) => boolean;

/** Parses points written as "38,40 36,54". */
export const places = (text: string): readonly Place[] =>
  text
    .trim()
    .split(/\s+/)
    .map((pair) => {
      const [x, y] = pair.split(",").map(Number);
      return [x!, y!];
    });

/** The same points on the other side of the picture. */
export const mirrored = (points: readonly Place[]): readonly Place[] => points.map(([x, y]) => [128 - x, y]);

/**
 * The given points come first and their reflection second: 38,40 becomes 90,40.
 */
export const onBothSides = (text: string) => [places(text), mirrored(places(text))] as const;

/**
 * Straight pieces per pair of neighbouring points; every inside test walks through all of them.
 */
const STEPS = 12;

/** A smooth closed outline through a few points. The points in `corners` stay sharp. */
export function blob(points: readonly Place[], corners: readonly number[] = []): Shape {
  const count = points.length;
  const outline = points.flatMap((_, index) => {
    // Adding `count` before the remainder lets index -1 wrap to the last point, which closes the
    // outline.
    const [before, from, to, after] = [-1, 0, 1, 2].map((step) => points[(index + step + count) % count]!);
    const isSharpStart = corners.includes(index);
    const isSharpEnd = corners.includes((index + 1) % count);
    return Array.from({ length: STEPS }, (_value, step): Place => {
      // Stops at 11/12, because the end of this piece is the start of the next one.
      const t = step / STEPS;
      const along = (axis: 0 | 1) => {
        // The slope at a point is half the way between its two neighbours. At a corner it is 0, so
        // a side between two corners becomes straight.
        const leave = isSharpStart ? 0 : (to![axis] - before![axis]) / 2;
        const arrive = isSharpEnd ? 0 : (after![axis] - from![axis]) / 2;
        return (
          (2 * t ** 3 - 3 * t ** 2 + 1) * from![axis] +
          (t ** 3 - 2 * t ** 2 + t) * leave +
          (3 * t ** 2 - 2 * t ** 3) * to![axis] +
          (t ** 3 - t ** 2) * arrive
        );
      };
      return [along(0), along(1)];
    });
  });
  return (x, y) => {
    let isInside = false;
    for (let index = 0, last = outline.length - 1; index < outline.length; last = index++) {
      const [ax, ay] = outline[index]!;
      const [bx, by] = outline[last]!;
      // Counts the edges to the right of the point; an odd number means inside. Level edges fail
      // the first test, so the division never gets a zero.
      if (ay > y !== by > y && x < ((bx - ax) * (y - ay)) / (by - ay) + ax) isInside = !isInside;
    }
    return isInside;
  };
}

/** Creates an outline from text. A point with "!" at the end is a corner. */
export function outline(text: string): Shape {
  const words = text.trim().split(/\s+/);
  const corners = words.flatMap((word, index) => (word.endsWith("!") ? [index] : []));
  // The marks have to go before parsing, since "34!" is not a number.
  return blob(places(text.replaceAll("!", "")), corners);
}

export function oval(cx: number, cy: number, rx: number, ry: number, tilt = 0): Shape {
  const cos = Math.cos(tilt);
  const sin = Math.sin(tilt);
  return (px, py) => {
    const x = px - cx;
    const y = py - cy;
    return ((x * cos + y * sin) / rx) ** 2 + ((y * cos - x * sin) / ry) ** 2 < 1;
  };
}
