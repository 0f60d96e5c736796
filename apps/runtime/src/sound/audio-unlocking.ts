import type Phaser from "phaser";

/** Dialogs keep the way down of their keys to themselves. */
const INPUTS = ["pointerdown", "pointerup", "touchend", "keydown", "keyup"] as const;

/**
 * Browsers keep a page silent until its visitor touches it; telephones do so again after a call. What is played until
 * then waits, and goes on with the first input that the browser accepts, whoever that input is for. Answers what ends
 * the watch.
 */
export function unlockOnInput(sound: Phaser.Sound.WebAudioSoundManager): () => void {
  const { context } = sound;
  const resume = () => {
    if (context.state !== "running") void context.resume().catch(() => {});
  };
  const settle = () => {
    if (context.state === "running") Object.assign(sound, { locked: false });
  };
  context.addEventListener("statechange", settle);
  for (const type of INPUTS) window.addEventListener(type, resume, { capture: true });
  settle();
  return () => {
    context.removeEventListener("statechange", settle);
    for (const type of INPUTS) window.removeEventListener(type, resume, { capture: true });
  };
}
