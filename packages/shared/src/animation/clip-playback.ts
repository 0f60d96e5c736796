import type { AnimationClip } from "../model/animations";

type Played = Pick<AnimationClip, "frames">;

export function clipDuration({ frames }: Played): number {
  return frames.reduce((sum, { durationMs }) => sum + durationMs, 0);
}

/** The frame's start time in milliseconds from the start of the clip. */
export function frameStart({ frames }: Played, position: number): number {
  return clipDuration({ frames: frames.slice(0, position) });
}

/** The position of the frame that a looping clip shows at this time. */
export function positionAt(clip: Played, elapsedMs: number): number {
  let left = elapsedMs % clipDuration(clip);
  const position = clip.frames.findIndex(({ durationMs }) => {
    left -= durationMs;
    return left < 0;
  });
  return Math.max(0, position);
}
