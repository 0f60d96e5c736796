/** A part of the picture, in shares of its height and width. */
export interface WidgetArea {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

/** What begins no further above a speaker's words would show only a strip of itself. */
const STRIP = 0.15;

/**
 * Which widgets make room for whoever speaks below `edge`: half a health bar would look broken. What reaches far up
 * stays, such as a panel at the side, and what lies on a widget goes and stays with it.
 */
export function hiddenBySpeech(areas: readonly WidgetArea[], edge: number): boolean[] {
  const isCut = areas.map(({ top, bottom }) => bottom > edge && top > edge - STRIP);
  return areas.map(
    (area, index) => isCut[index] || areas.some((below, place) => isCut[place] && holds(below, area)),
  );
}

function holds(outer: WidgetArea, inner: WidgetArea): boolean {
  return (
    outer.left <= inner.left &&
    outer.top <= inner.top &&
    outer.right >= inner.right &&
    outer.bottom >= inner.bottom
  );
}
