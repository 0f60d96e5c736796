import Phaser from "phaser";
import { ActionQueue, QUEUED_ACTIONS } from "../../input/action-queue";
import { BINDING_BY_CODE, KeyboardInput, MENU_KEYS } from "../../input/game-keys";
import { readKeyLetters } from "../../input/key-letters";
import type { GameScene } from "../game-scene";
import { setDebugVisible } from "../hud";
import { askForPauseMenu } from "../menus/pause-menu";

const DEBUG_KEY = "F3";

export function createInputs(scene: GameScene): void {
  scene.actionQueue = new ActionQueue();
  const keyboard = new KeyboardInput((code) => onPress(scene, code));
  scene.world.keys = keyboard.keys;
  void readKeyLetters();
  // A key tapped while the game waits for downloads is released when the game resumes.
  for (const moment of [Phaser.Scenes.Events.POST_UPDATE, Phaser.Scenes.Events.RESUME]) {
    scene.events.on(moment, () => keyboard.endFrame());
  }

  const onBlur = () => {
    keyboard.releaseAll();
    loseFocus(scene);
  };
  const onFocus = () => {
    scene.gamepadFocused = true;
  };
  window.addEventListener("blur", onBlur);
  window.addEventListener("focus", onFocus);
  scene.onEnd(() => {
    loseFocus(scene);
    keyboard.destroy();
    window.removeEventListener("blur", onBlur);
    window.removeEventListener("focus", onFocus);
    scene.ui.root.removeAttribute("data-controller");
  });
}

function onPress(scene: GameScene, code: string): void {
  const { world, menus, dependencies } = scene;
  if (code === DEBUG_KEY && dependencies.hasDebugKey && !menus.isBlocking) {
    setDebugVisible(scene, !scene.debugVisible);
  }
  if (MENU_KEYS.has(code)) askForPauseMenu(scene);
  const action = QUEUED_ACTIONS.find((queued) => queued === BINDING_BY_CODE.get(code));
  if (action && !world.busy && !menus.isBlocking) scene.actionQueue.push(action);
}

function loseFocus(scene: GameScene): void {
  scene.gamepadFocused = false;
  scene.gamepadInput.reset();
  scene.world.gamepad = undefined;
  scene.eventGamepadButtons = [];
  scene.actionQueue.clear();
  scene.gamepadNeedsNeutral = true;
  if (scene.world.player?.active) scene.movement.halt();
}
