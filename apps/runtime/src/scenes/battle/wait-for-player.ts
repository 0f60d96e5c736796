import Phaser from "phaser";
import { isInUse, isPlayable, readGamepads } from "../../input/gamepad-input";
import { isKeyboardOutside } from "../../ui/give-focus";
import type { GameScene } from "../game-scene";

const { BLUR, CONTEXT_LOST, DESTROY, FOCUS, POST_STEP } = Phaser.Core.Events;
/** After a gamepad has been disconnected, any of these events shows that the player is back. */
const SIGNS_OF_RETURN = ["gamepadconnected", "keydown", "pointerdown", "focus"];

/**
 * Pauses battles while the player is away: the window has no focus or the gamepad is disconnected. Pauses the whole
 * game while the graphics card is reset.
 */
export function waitForPlayer(game: Phaser.Game, { world }: GameScene): void {
  // The player may have switched windows while the game was loading.
  let isElsewhere = isKeyboardOutside() && navigator.userActivation.hasBeenActive;
  let isPadGone = false;
  let isUnseen = false;
  const settle = () => {
    if (isUnseen || ((isElsewhere || isPadGone) && world.combat)) game.pause();
    else game.resume();
  };
  const setElsewhere = (next: boolean) => () => {
    isElsewhere = next;
    settle();
  };
  game.events.on(BLUR, setElsewhere(true));
  game.events.on(FOCUS, setElsewhere(false));
  // Pauses battles while the gamepad is disconnected: gamepads switch themselves off to save their batteries.
  const followPad = ({ type }: Event) => {
    isPadGone = type === "gamepaddisconnected";
    settle();
    awaitOtherPad();
  };
  // The player may continue with another gamepad, whose buttons send no events.
  const awaitOtherPad = () => {
    const others = isPadGone ? readGamepads().filter(isPlayable) : [];
    if (others.some(isInUse)) {
      isPadGone = false;
      settle();
    } else if (others.length > 0) requestAnimationFrame(awaitOtherPad);
  };
  game.events.once(DESTROY, () => {
    isPadGone = false;
  });
  for (const type of ["gamepaddisconnected", ...SIGNS_OF_RETURN]) {
    window.addEventListener(type, followPad, true);
    game.events.once(DESTROY, () => window.removeEventListener(type, followPad, true));
  }
  // A battle can also start while the player is away.
  game.events.on(POST_STEP, settle);
  // The graphics card is reset after the computer has slept, for example.
  game.events.on(CONTEXT_LOST, (renderer: Phaser.Renderer.WebGL.WebGLRenderer) => {
    isUnseen = true;
    settle();
    renderer.once(Phaser.Renderer.Events.RESTORE_WEBGL, () => {
      isUnseen = false;
      settle();
    });
  });
}
