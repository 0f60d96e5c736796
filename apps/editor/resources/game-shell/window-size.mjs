// @ts-check

/** A window's title, which nobody can measure before it is shown. Linux places a window by it, others by the picture. */
const TITLE_HEIGHT = 40;
const PLACED_BELOW = process.platform === "linux" ? 0 : TITLE_HEIGHT;

/**
 * The place in the middle of the work area for the picture's largest whole multiple that fits there, counted in the
 * screen's own points: so all its pixels are of one size. A picture that is too large is shown smaller.
 * @param {{ width: number, height: number }} picture
 * @param {{ x: number, y: number, width: number, height: number, scale: number }} area
 */
export function largestWindow(picture, { x, y, width, height, scale }) {
  const room = height - TITLE_HEIGHT;
  const fitting = Math.min((width * scale) / picture.width, (room * scale) / picture.height);
  const multiple = fitting < 1 ? fitting : Math.floor(fitting);
  const inPage = (/** @type {number} */ length) => Math.ceil((length * multiple) / scale);
  const [ownWidth, ownHeight] = [inPage(picture.width), inPage(picture.height)];
  return {
    x: x + Math.round((width - ownWidth) / 2),
    y: y + PLACED_BELOW + Math.round((room - ownHeight) / 2),
    width: ownWidth,
    height: ownHeight,
  };
}
