/** An area of the picture, as fractions of its width and height. */
export interface WidgetArea {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

/** A widget that starts this close above the dialogue would only show a strip. */
const STRIP = 0.15;

/**
 * Returns which widgets to hide while a dialogue covers everything below `edge`, because half a health bar would look
 * broken. Tall widgets such as side panels stay. Widgets on top of another are hidden together with it.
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
