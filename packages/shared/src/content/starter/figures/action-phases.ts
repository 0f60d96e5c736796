/** The frames of an action, divided into wind-up, hit and recovery. */
export interface ActionPhases {
  readonly startupFrames: number[];
  readonly activeFrames: number[];
  readonly recoveryFrames: number[];
}

const range = (start: number, end: number) =>
  Array.from({ length: end - start }, (_, index) => start + index);

/**
 * Divides an attack's frames into phases. The poses are drawn for the same phases, so damage is dealt when the weapon
 * visibly hits.
 */
export function attackPhases(frameCount: number): ActionPhases {
  // Each phase gets a third of the frames. If there are four frames, the wind-up gets two.
  const strike = frameCount === 4 ? 2 : Math.floor(frameCount / 3);
  const recovery = frameCount === 4 ? 3 : Math.floor((frameCount * 2) / 3);
  return {
    startupFrames: range(0, strike),
    activeFrames: range(strike, recovery),
    recoveryFrames: range(recovery, frameCount),
  };
}

/** Divides the frames of an action without a hit. */
export function calmPhases(frameCount: number): ActionPhases {
  return {
    startupFrames: range(0, Math.floor(frameCount / 3)),
    activeFrames: [],
    recoveryFrames: range(Math.floor((frameCount * 2) / 3), frameCount),
  };
}
