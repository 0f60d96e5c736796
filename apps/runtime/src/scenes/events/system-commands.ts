import type { EventHost } from "@halvane/shared/events/host";
import type { GameScene } from "../game-scene";
import { isButtonDown } from "../input/gamepad-routing";

type SystemCommands = Pick<
  Required<EventHost>,
  "setSaveEnabled" | "setMenuEnabled" | "startTimer" | "stopTimer" | "isButtonPressed"
>;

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
