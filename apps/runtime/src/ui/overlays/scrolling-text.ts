import { t } from "../../core/runtime-text";
import type { PadDirection } from "../../input/gamepad-input";
import { keyLetters } from "../../input/key-letters";
import { element } from "../element";
import { scrollText } from "../scroll-text";
import type { OverlayLayer } from "./overlay-layer";
import "./scrolling-text.css";

const SLOWEST_LINES_PER_SECOND = 0.1;
/**
 * Earlier presses are ignored. The first lines are only just appearing, so these presses were meant for the previous
 * text.
 */
const SEEN_AFTER_MS = 5000;
/** Presses that follow each other faster than this were also meant for the previous text. */
const PAUSE_MS = 1500;
const NO_BREAK_SPACE = "\u00a0";

/**
 * Scrolls the lines over the whole screen, for example as credits. Resolves when they have passed or the player skips
 * them.
 */
export function showScrollingText(
  layer: OverlayLayer,
  lines: readonly string[],
  linesPerSecond: number,
): Promise<void> {
  const track = element(
    "div",
    "runtime-scrolling-text__track",
    lines.map((line) => element("p", "", line || NO_BREAK_SPACE)),
  );
  const hint = t("ui.scrollingText.skipHint", "Press Escape or {key} to skip", { key: keyLetters("KeyM") });
  const roll = element("div", "runtime-scrolling-text", [
    track,
    element("p", "runtime-scrolling-text__hint", hint),
  ]);
  roll.setAttribute("role", "dialog");
  roll.setAttribute("aria-label", t("ui.scrollingText.label", "Scrolling text"));
  return new Promise((resolve) => {
    const openedAt = performance.now();
    const end = () => {
      layer.close(overlay);
      resolve();
    };
    let pressedAt = openedAt;
    const endIfSeen = () => {
      const now = performance.now();
      const isMeant = now - openedAt >= SEEN_AFTER_MS && now - pressedAt >= PAUSE_MS;
      pressedAt = now;
      if (isMeant) end();
    };
    let timer: number | undefined;
    const overlay = {
      element: roll,
      spoken: lines.join("\n"),
      // The text is shown only once, so an accidental press must not skip it.
      needsCare: true,
      confirm: endIfSeen,
      cancel: end,
      // With reduced motion, the text doesn't move by itself, and players scroll it.
      cursor: (direction: PadDirection) => scrollText(track, direction),
      onClose: () => window.clearTimeout(timer),
    };
    roll.onclick = endIfSeen;
    layer.open(overlay);
    // The text starts below the screen and ends when its last line has left the top.
    const travel = roll.clientHeight + track.scrollHeight;
    const lineHeight = track.scrollHeight / lines.length;
    const speed = Math.max(SLOWEST_LINES_PER_SECOND, linesPerSecond) * lineHeight;
    const durationMs = (travel / speed) * 1000;
    timer = window.setTimeout(end, durationMs);
    track.style.animationDuration = `${Math.round(durationMs)}ms`;
    track.style.setProperty("--travel", `${travel}px`);
    track.classList.add("runtime-scrolling-text__track--running");
  });
}
