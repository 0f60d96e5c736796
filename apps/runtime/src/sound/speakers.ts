/** What music is made for. The browser's own choice may be a telephone's, or four times as much as anybody hears. */
const SAMPLE_RATE = 48_000;

/** None where sound is switched off: the game is silent then, and says nothing of it either. */
export function openSpeakers(): AudioContext | undefined {
  try {
    return new AudioContext({ sampleRate: SAMPLE_RATE });
  } catch {
    return undefined;
  }
}

/**
 * The browser starts its sound service with the first context and holds the page up meanwhile, longer than the rest
 * of a small game takes to begin. Called while something else is being waited for.
 */
export function wakeSound(): void {
  void openSpeakers()?.close();
}
