import { t } from "../../core/runtime-text";
import { element } from "../element";
import type { OverlayLayer } from "./overlay-layer";
import "./game-over-panel.css";

/** Only the given actions get a button. */
export interface GameOverOptions {
  /**
   * Whether the panel opens again, for example after the player has closed the list of saves. It then accepts presses
   * at once, because they can't be meant for the battle.
   */
  isKnown?: boolean;
  continueLabel?: string;
  onContinue?: () => void;
  onLoad?: () => void;
  onReturnToTitle?: () => void;
}

export function showGameOver(layer: OverlayLayer, options: GameOverOptions): void {
  const { isKnown, continueLabel, onContinue, onLoad, onReturnToTitle } = options;
  const goOn = continueLabel ?? t("ui.gameOver.continueFromLastSave", "Continue from last save");
  const choice = (action: string, text: string, act: (() => void) | undefined) => {
    if (!act) return [];
    const button = element("button", "", text);
    button.type = "button";
    button.dataset.action = action;
    button.onclick = () => {
      layer.close(overlay);
      act();
    };
    return [button];
  };
  const panel = element("div", "runtime-fullscreen-panel", [
    element("h1", "", t("ui.gameOver.title", "Game Over")),
    ...choice("continue", goOn, onContinue),
    ...choice("load", t("ui.gameOver.loadDifferentSave", "Load a different save"), onLoad),
    ...choice("title", t("ui.gameOver.returnToTitle", "Return to title"), onReturnToTitle),
  ]);
  panel.dataset.panel = "game-over";
  panel.setAttribute("role", "dialog");
  panel.setAttribute("aria-modal", "true");
  panel.setAttribute("aria-label", t("ui.gameOver.label", "Game over"));
  const overlay = { element: panel, needsCare: !isKnown, followsDefeat: true };
  layer.open(overlay);
}
