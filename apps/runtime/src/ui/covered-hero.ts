/** Edges on the screen. */
export interface Area {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

/** Where the hero stands on the screen, and how tall he is there. */
export interface StandingHero {
  x: number;
  feetY: number;
  height: number;
}

export interface Size {
  width: number;
  height: number;
}

/** Half as wide as people are, for their height. */
const HALF_WIDTH = 0.3;
/** The camera settles and figures breathe: nothing may change to and fro with that. */
const BREATH = 4;

/**
 * Whether the area hides any part of the hero. Where he usually stands, in the middle of the screen, whatever covers him
 * is meant to. `wasCovered`: what the last frame has answered.
 */
export function coversHero(
  area: Readonly<Area>,
  { x, feetY, height }: Readonly<StandingHero>,
  screen: Readonly<Size>,
  wasCovered: boolean,
): boolean {
  return (
    reaches(area, x, feetY, height, wasCovered ? BREATH : 0) &&
    !reaches(area, screen.width / 2, screen.height / 2, height, BREATH)
  );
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
