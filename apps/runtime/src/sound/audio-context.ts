/**
 * The rate of most music, and a multiple of the shipped sounds' rates. Files with another rate, such as 48 kHz, are
 * converted. They lose a part of a sample at their end, so that they click faintly where they repeat. The browser's
 * default, the audio device's own rate, can be as low as a phone call's or far above what anyone can hear.
 */
const SAMPLE_RATE = 44_100;

/** Returns undefined if audio is disabled in the browser: the game is then silent, without an error. */
export function createAudioContext(): AudioContext | undefined {
  try {
    return new AudioContext({ sampleRate: SAMPLE_RATE });
  } catch {
    return undefined;
  }
}

/**
 * Starts the browser's audio service ahead of time. Otherwise the first audio context starts it and blocks the page.
 * In a small game, that takes longer than everything else at the start. Call this while waiting for something else.
 */
export function warmUpAudio(): void {
  void createAudioContext()?.close();
}
