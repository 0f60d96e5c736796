/** The frames of an action by what they do: getting ready, striking, and coming back. */
export interface ActionPhases {
  readonly startupFrames: readonly number[];
  readonly activeFrames: readonly number[];
  readonly recoveryFrames: readonly number[];
}

const range = (start: number, end: number) =>
  Array.from({ length: end - start }, (_, index) => start + index);

/** How the frames of a blow are divided. The art is drawn to this, so that contact happens where it is seen. */
export function attackPhases(frameCount: number): ActionPhases {
  const strike = frameCount >= 10 ? 4 : 2;
  const recovery = strike + (frameCount >= 8 ? 3 : 2);
  return {
    startupFrames: range(0, strike),
    activeFrames: range(strike, recovery),
    recoveryFrames: range(recovery, frameCount),
  };
}
