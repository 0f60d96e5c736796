export interface Area {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

/** The hero's position and height on the screen. */
export interface StandingHero {
  x: number;
  feetY: number;
  height: number;
}

export interface Size {
  width: number;
  height: number;
}

/** Half the width of a character, as a fraction of its height. */
const HALF_WIDTH = 0.3;
/** A tolerance, so that small movements of the camera and the hero don't make the HUD flicker. */
const TOLERANCE = 4;

/**
 * Whether a widget of the HUD hides any part of the hero. A widget that covers the middle of the screen doesn't count:
 * the hero usually stands there, so the author has covered the hero on purpose.
 */
export function widgetCoversHero(
  area: Readonly<Area>,
  hero: Readonly<StandingHero>,
  screen: Readonly<Size>,
  wasCovered: boolean,
): boolean {
  return (
    coversHero(area, hero, wasCovered) &&
    !reaches(area, screen.width / 2, screen.height / 2, hero.height, TOLERANCE)
  );
}

/** Whether the area hides any part of the hero. `wasCovered` is the previous frame's result. */
export function coversHero(
  area: Readonly<Area>,
  { x, feetY, height }: Readonly<StandingHero>,
  wasCovered: boolean,
): boolean {
  return reaches(area, x, feetY, height, wasCovered ? TOLERANCE : 0);
}

function reaches(
  { left, top, right, bottom }: Readonly<Area>,
  x: number,
  feetY: number,
  height: number,
  margin: number,
): boolean {
  const aside = height * HALF_WIDTH + margin;
  return x + aside > left && x - aside < right && feetY + margin > top && feetY - height - margin < bottom;
}
