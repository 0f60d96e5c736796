import type { EventHost } from "@halvane/shared/events/host";
import { isButtonDown } from "../../input/gamepad-routing";
import { updateHud } from "../../ui/hud";
import type { GameScene } from "../game-scene";
import { completeQuest, reportQuestEvent } from "../quests";

type Notices = Pick<
  Required<EventHost>,
  | "setSaveEnabled"
  | "setMenuEnabled"
  | "startTimer"
  | "stopTimer"
  | "isButtonPressed"
  | "onQuestChanged"
  | "onCurrencyChanged"
  | "onSelfSwitchChanged"
  | "onSwitchChanged"
  | "onVariableChanged"
  | "onItemGained"
>;

/** What follows from a change that an event has just made to the state. */
export function notices(scene: GameScene): Notices {
  const { state, eventSystem, paidQuestIds } = scene;
  return {
    setSaveEnabled(enabled) {
      state.saveEnabled = enabled;
    },
    setMenuEnabled(enabled) {
      state.menuEnabled = enabled;
    },
    startTimer: (seconds) => eventSystem.startTimer(seconds),
    stopTimer: () => eventSystem.stopTimer(),
    isButtonPressed: (button) => isButtonDown(scene, button),
    onQuestChanged(questId, questState) {
      if (questState === "complete") completeQuest(scene, questId);
      // What is begun again begins from the start; a quest under way keeps its progress.
      else if (paidQuestIds.delete(questId)) delete state.questObjectiveProgress[questId];
    },
    onCurrencyChanged: () => updateHud(scene),
    onSelfSwitchChanged: () => eventSystem.refreshPages(),
    onSwitchChanged: (switchId, value) => reportQuestEvent(scene, { kind: "switch", switchId, value }),
    onVariableChanged(variableId, value) {
      if (typeof value === "number") reportQuestEvent(scene, { kind: "variable", variableId, value });
    },
    onItemGained: (itemId, count) => reportQuestEvent(scene, { kind: "collect-item", itemId, count }),
  };
}
