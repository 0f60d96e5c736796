import { ownValue } from "@halvane/shared/model/own-value";
import { removeFromInventory } from "@halvane/shared/rules/inventory";
import { sharedAccessibilitySettingsStore } from "../../core/accessibility-settings";
import { slotCountOf, slotSummary } from "../../saves/saved-games";
import { sharedAudioSettingsStore } from "../../sound/audio-settings";
import { createInventoryScreen } from "../../ui/menus/inventory-screen";
import { createOptionsScreen } from "../../ui/menus/options-screen";
import { createQuestLogScreen } from "../../ui/menus/quest-log-screen";
import { createSaveLoadScreen } from "../../ui/menus/save-load-screen";
import { currentActor, nameOf, statsOf } from "../actors";
import type { GameScene } from "../game-scene";
import { useItemOn } from "../item-use";
import { assignHotbarSlot } from "../party";
import { loadSave, saveByPlayer } from "../save-slots";
import { confirmLoad } from "../unsaved-progress";
import { vitalsOf } from "../vitals";
import { pushScreen } from "./push-screen";

export function openInventory(scene: GameScene): void {
  const { state, bundle, ui, dependencies } = scene;
  const screen = createInventoryScreen({
    bundle,
    inventory: () => state.inventory,
    target() {
      const actor = currentActor(scene);
      return { name: nameOf(scene, actor), stats: statsOf(scene, actor), ...vitalsOf(scene, actor) };
    },
    useItem: (itemId) => useItemOn(scene, itemId),
    discardItem: (itemId, amount) => discardItem(scene, itemId, amount),
    assignHotbarSlot: (index, itemId) => assignHotbarSlot(scene, index, itemId),
    hotbar: () => state.hotbarItemIds,
    assetUrl: dependencies.assetAddress,
    announce: (message) => ui.showToast(message),
  });
  pushScreen(scene, screen, "inventory");
}

function discardItem({ state, dependencies }: GameScene, itemId: string, amount: number): void {
  removeFromInventory(state.inventory, itemId, amount);
  dependencies.onStateChanged(state);
}

export function openQuestLog(scene: GameScene): void {
  const { state, bundle } = scene;
  const screen = createQuestLogScreen({
    bundle,
    state: (questId) => ownValue(state.quests, questId) ?? "inactive",
    progress: (questId) => ownValue(state.questObjectiveProgress, questId) ?? {},
  });
  pushScreen(scene, screen, "quests");
}

export function openOptions(scene: GameScene): void {
  const audio = sharedAudioSettingsStore();
  const accessibility = sharedAccessibilitySettingsStore();
  const screen = createOptionsScreen({
    audio: () => audio.settings,
    setAudio: (patch) => audio.update(patch),
    accessibility: () => accessibility.settings,
    setAccessibility: (patch) => accessibility.update(patch),
    resetAccessibility: () => accessibility.reset(),
  });
  pushScreen(scene, screen, "options");
}

/** Opens the list of slots for saving or loading. Saving and loading both close the menu. */
export function openSaveLoad(scene: GameScene, mode: "save" | "load", onClose?: () => void): void {
  const screen = createSaveLoadScreen({
    mode,
    slotCount: slotCountOf(scene.bundle),
    summary: (slot) => slotSummary(scene.bundle, slot),
    save(slot) {
      void saveByPlayer(scene, slot);
      scene.menus.closeAll();
    },
    load(slot) {
      if (!confirmLoad(scene)) return;
      scene.menus.closeAll();
      loadSave(scene, slot);
    },
    ...(onClose && { onClose }),
  });
  // Authors can change the layout of the save screen, but not of the load screen.
  pushScreen(scene, screen, mode === "save" ? "save" : "custom");
}
