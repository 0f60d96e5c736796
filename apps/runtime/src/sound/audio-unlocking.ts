import type Phaser from "phaser";

const INPUTS = ["pointerdown", "pointerup", "touchend", "keydown"] as const;

/**
 * Browsers keep a page silent until its visitor touches it. What is played until then waits, and begins with the
 * first input that the browser accepts, whoever that input is for. Answers what ends the watch.
 */
export function unlockOnInput(sound: Phaser.Sound.WebAudioSoundManager): () => void {
  const { context } = sound;
  const resume = () => void context.resume().catch(() => {});
  const end = () => {
    context.removeEventListener("statechange", settle);
    for (const type of INPUTS) window.removeEventListener(type, resume, true);
  };
  function settle(): void {
    if (context.state !== "running") return;
    Object.assign(sound, { locked: false });
    end();
  }
  context.addEventListener("statechange", settle);
  for (const type of INPUTS) window.addEventListener(type, resume, true);
  settle();
  return end;
}
