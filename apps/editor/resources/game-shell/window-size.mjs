// @ts-check

/**
 * The height of a window's title bar, which can't be measured before the window is shown. Linux positions a window by
 * its title bar, other systems by its content.
 */
const TITLE_HEIGHT = 40;
const PLACED_BELOW = process.platform === "linux" ? 0 : TITLE_HEIGHT;

/**
 * Returns the centered position and size of the largest window that shows the picture at a whole-number scale in
 * screen pixels, so that all its pixels are equally large. A picture that doesn't fit is scaled down.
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
