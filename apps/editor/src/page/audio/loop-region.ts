/** The part of a file that repeats, in seconds. */
export interface LoopRegion {
  start: number;
  end: number;
}

export const MAX_FADE_MS = 60_000;

const known = (duration: number | undefined) =>
  duration !== undefined && Number.isFinite(duration) && duration > 0 ? duration : undefined;

/** Returns the part of the file that repeats, or undefined if that is the whole file or its end is unknown. */
export function resolveLoopRegion(
  loopStart: number,
  loopEnd: number,
  durationSeconds?: number,
): LoopRegion | undefined {
  const duration = known(durationSeconds);
  if (loopEnd > loopStart && loopStart >= 0) {
    return { start: loopStart, end: Math.min(loopEnd, duration ?? loopEnd) };
  }
  if (loopStart > 0 && duration && loopStart < duration) return { start: loopStart, end: duration };
}

/** Returns an error message if the loop points are invalid. */
export function validateLoopRange(
  loopStart: number,
  loopEnd: number,
  durationSeconds?: number,
): string | undefined {
  if (!Number.isFinite(loopStart) || loopStart < 0) return "Loop start must be 0 or greater.";
  if (!Number.isFinite(loopEnd) || loopEnd < 0) return "Loop end must be 0 or greater.";
  if (loopEnd > 0 && loopStart >= loopEnd) return "Loop start must be earlier than loop end.";
  const duration = known(durationSeconds);
  if (duration === undefined) return;
  if (loopEnd > duration) return `Loop end is past the end of the track (${formatSeconds(duration)}).`;
  if (loopEnd === 0 && loopStart >= duration) {
    return `Loop start must be before the end of the track (${formatSeconds(duration)}).`;
  }
}

export function validateFadeMs(fadeMs: number): string | undefined {
  if (!Number.isFinite(fadeMs) || fadeMs < 0) return "Fade must be 0 or greater.";
  if (fadeMs > MAX_FADE_MS) return `Fade must be ${MAX_FADE_MS} ms or less.`;
}

export const formatSeconds = (seconds: number) => `${Number(seconds.toFixed(2))}s`;
