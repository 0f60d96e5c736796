/** The frames of an action by what they do: getting ready, striking, and coming back. */
export interface ActionPhases {
  readonly startupFrames: number[];
  readonly activeFrames: number[];
  readonly recoveryFrames: number[];
}

const range = (start: number, end: number) =>
  Array.from({ length: end - start }, (_, index) => start + index);

/** How the frames of a blow are divided. The art is drawn to this, so that contact happens where it is seen. */
export function attackPhases(frameCount: number): ActionPhases {
  // Thirds; a blow of only four frames spends one more on winding up.
  const strike = frameCount === 4 ? 2 : Math.floor(frameCount / 3);
  const recovery = frameCount === 4 ? 3 : Math.floor((frameCount * 2) / 3);
  return {
    startupFrames: range(0, strike),
    activeFrames: range(strike, recovery),
    recoveryFrames: range(recovery, frameCount),
  };
}

/** The same division for actions without a hit. */
export function calmPhases(frameCount: number): ActionPhases {
  return {
    startupFrames: range(0, Math.floor(frameCount / 3)),
    activeFrames: [],
    recoveryFrames: range(Math.floor((frameCount * 2) / 3), frameCount),
  };
}
