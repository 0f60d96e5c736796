import type { AnimationClip } from "../model/animations";

interface OnionSkinFrame {
  /** The frame's position in the clip. */
  index: number;
  opacity: number;
}

const NEAREST_OPACITY = 0.45;
const FAINTEST_OPACITY = 0.08;

/** Returns the frames before and after the current one, closest first. Frames further away are fainter. */
export function onionSkinFrames(
  { frames: { length }, loop }: AnimationClip,
  current: number,
  depth: number,
): OnionSkinFrame[] {
  const skins: OnionSkinFrame[] = [];
  if (length <= 1) return skins;
  for (let step = 1; step <= depth; step += 1) {
    const opacity = Math.max(FAINTEST_OPACITY, NEAREST_OPACITY / step);
    for (const target of [current - step, current + step]) {
      const index = loop ? ((target % length) + length) % length : target;
      const isShown = index === current || skins.some((skin) => skin.index === index);
      if (index >= 0 && index < length && !isShown) skins.push({ index, opacity });
    }
  }
  return skins;
}
