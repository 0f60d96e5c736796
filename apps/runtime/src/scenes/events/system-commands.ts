import type { EventHost } from "@halvane/shared/events/host";
import type { GameScene } from "../game-scene";
import { isButtonDown } from "../input/gamepad-routing";

type SystemCommands = Pick<
  Required<EventHost>,
  "setSaveEnabled" | "setMenuEnabled" | "startTimer" | "stopTimer" | "isButtonPressed"
>;

/** What events allow the player, the timer on screen, and the keys that they ask for. */
export function systemCommands(scene: GameScene): SystemCommands {
  const { state, eventSystem } = scene;
  return {
    setSaveEnabled(enabled) {
      state.saveEnabled = enabled;
    },
    setMenuEnabled(enabled) {
      state.menuEnabled = enabled;
    },
    startTimer: (seconds) => eventSystem.timer.start(seconds),
    stopTimer: () => eventSystem.timer.stop(),
    isButtonPressed: (button) => isButtonDown(scene, button),
  };
}
