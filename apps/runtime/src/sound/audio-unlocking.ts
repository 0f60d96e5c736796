import type Phaser from "phaser";

/** Includes key releases, because dialogs stop `keydown` for their keys. */
const INPUTS = ["pointerdown", "pointerup", "touchend", "keydown", "keyup"] as const;

/** How often to retry after the audio device has been removed. */
const DEVICE_PAUSE_MS = 1000;

/**
 * Unlocks audio on the first input. Browsers pause all sound until the player interacts with the page, and phones
 * pause it again during a phone call. Also resumes sound after the audio device was unplugged, once there is another
 * one. Returns a function that stops watching.
 */
export function unlockOnInput(sound: Phaser.Sound.WebAudioSoundManager): () => void {
  const { context } = sound;
  const resume = () => {
    if (context.state !== "running") void context.resume().catch(() => {});
  };
  const settle = () => {
    if (context.state === "running") Object.assign(sound, { locked: false });
  };
  let attempt: ReturnType<typeof setTimeout> | undefined;
  const retryLater = () => {
    clearTimeout(attempt);
    attempt = setTimeout(async () => {
      // A game in the background doesn't need sound.
      if (sound.gameLostFocus) return retryLater();
      // After a device error, `resume` alone never settles.
      await context.suspend().catch(() => {});
      resume();
    }, DEVICE_PAUSE_MS);
  };
  context.addEventListener("error", retryLater);
  context.addEventListener("statechange", settle);
  for (const type of INPUTS) window.addEventListener(type, resume, { capture: true });
  settle();
  return () => {
    clearTimeout(attempt);
    context.removeEventListener("error", retryLater);
    context.removeEventListener("statechange", settle);
    for (const type of INPUTS) window.removeEventListener(type, resume, { capture: true });
  };
}
