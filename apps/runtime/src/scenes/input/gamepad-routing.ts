import type { ActionButton } from "@halvane/shared/model/conditions";
import type { QueuedAction } from "../../input/action-queue";
import type { KeyBinding } from "../../input/game-keys";
import { EMPTY_PAD, type GamepadFrame } from "../../input/gamepad-input";
import type { GameScene } from "../game-scene";
import { askForPauseMenu } from "../menus/pause-menu";

const CONTROLLER_ATTRIBUTE = "data-controller";
const BUTTON = { quickHold: 6, start: 9, guard: 4, run: 10, flee: 11 } as const;
/** The D-pad moves the player like the stick. */
const D_PAD = [12, 13, 14, 15];
/**
 * Buttons that trigger nothing by themselves. If one is held when a menu or event ends, the player doesn't have to
 * release it first.
 */
const MAY_STAY_HELD: ReadonlySet<number> = new Set([BUTTON.run, BUTTON.quickHold, ...D_PAD]);

const PRESSED_ACTIONS: readonly (readonly [button: number, action: QueuedAction])[] = [
  [0, "interact"],
  [2, "attack"],
  [3, "ranged"],
  [1, "dodge"],
  [5, "switch"],
];
/** D-pad actions while the left trigger is held. */
const QUICK_ACTIONS: readonly (readonly [button: number, action: QueuedAction])[] = [
  [12, "quick1"],
  [15, "quick2"],
  [13, "quick3"],
  [14, "quick4"],
];

const EVENT_BUTTONS: Readonly<Record<ActionButton, { key: KeyBinding; button: number }>> = {
  confirm: { key: "interact", button: 0 },
  attack: { key: "attack", button: 2 },
  ranged: { key: "ranged", button: 3 },
  dodge: { key: "dodge", button: 1 },
  guard: { key: "guard", button: 4 },
  run: { key: "run", button: 10 },
};

/**
 * Sends this frame's gamepad input to one receiver: the open menu, else the open dialog, else the running event, else
 * play.
 */
export function pollGamepad(scene: GameScene): void {
  const frame = readFrame(scene);
  showController(scene, frame);
  scene.world.gamepad = undefined;
  scene.eventGamepadButtons = EMPTY_PAD.buttons;
  if (scene.menus.depth > 0) {
    scene.gamepadNeedsNeutral = true;
    scene.menus.handleGamepad(frame);
  } else if (scene.ui.handleGamepad(frame)) {
    scene.gamepadNeedsNeutral = true;
  } else if (scene.world.busy) {
    scene.gamepadNeedsNeutral = true;
    scene.eventGamepadButtons = frame.buttons;
  } else if (frame.id === undefined) {
    scene.gamepadNeedsNeutral = true;
  } else if (frame.pressed.has(BUTTON.start) && !scene.world.battleMode) {
    scene.gamepadNeedsNeutral = true;
    askForPauseMenu(scene);
  } else {
    play(scene, frame);
  }
}

function readFrame(scene: GameScene): GamepadFrame {
  if (scene.gamepadFocused && !document.hidden) return scene.gamepadInput.poll();
  scene.gamepadInput.reset();
  return EMPTY_PAD;
}

function showController({ ui }: GameScene, { id }: GamepadFrame): void {
  if (id === undefined) ui.root.removeAttribute(CONTROLLER_ATTRIBUTE);
  else if (ui.root.getAttribute(CONTROLLER_ATTRIBUTE) !== id) ui.root.setAttribute(CONTROLLER_ATTRIBUTE, id);
}

/**
 * Applies the gamepad to play. A held stick or D-pad keeps moving the player, for example through a door. If the
 * guard or flee button is still held from a menu or event, it must be released first.
 */
function play(scene: GameScene, { buttons, pressed, move }: GamepadFrame): void {
  scene.gamepadNeedsNeutral &&= buttons.some((isHeld, button) => isHeld && !MAY_STAY_HELD.has(button));
  const held = scene.gamepadNeedsNeutral ? EMPTY_PAD.buttons : buttons;
  scene.world.gamepad = {
    move,
    run: buttons[BUTTON.run] === true,
    guard: held[BUTTON.guard] === true,
    flee: held[BUTTON.flee] === true,
  };
  scene.eventGamepadButtons = held;
  if (pressed.size === 0) return;
  for (const [button, action] of PRESSED_ACTIONS) if (pressed.has(button)) scene.actionQueue.push(action);
  if (!buttons[BUTTON.quickHold]) return;
  for (const [button, action] of QUICK_ACTIONS) if (pressed.has(button)) scene.actionQueue.push(action);
}

/** Evaluates the event condition "button-pressed". */
export function isButtonDown(scene: GameScene, name: ActionButton): boolean {
  const { keys } = scene.world;
  if (!keys || !Object.hasOwn(EVENT_BUTTONS, name)) return false;
  const { key, button } = EVENT_BUTTONS[name];
  return keys[key].isDown || scene.eventGamepadButtons[button] === true;
}
