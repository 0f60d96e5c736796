import Phaser from "phaser";
import { isPlayable, readGamepads } from "../../input/gamepad-input";
import { isKeyboardOutside } from "../../ui/give-focus";
import type { GameScene } from "../game-scene";

const { BLUR, CONTEXT_LOST, DESTROY, FOCUS, POST_STEP } = Phaser.Core.Events;
/** Who had a gamepad that is gone is back with any of these. */
const COMES_BACK = ["gamepadconnected", "keydown", "pointerdown", "focus"];

/** Nobody can fight what he doesn't see, nor while his keys go elsewhere. */
export function waitForPlayer(game: Phaser.Game, { world }: GameScene): void {
  // He may have left while the game was on its way.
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
  // Pads switch themselves off to spare their batteries.
  const followPad = ({ type }: Event) => {
    isPadGone = type === "gamepaddisconnected" && !readGamepads().some(isPlayable);
    settle();
  };
  for (const type of ["gamepaddisconnected", ...COMES_BACK]) {
    window.addEventListener(type, followPad, true);
    game.events.once(DESTROY, () => window.removeEventListener(type, followPad, true));
  }
  // A fight may also begin without him.
  game.events.on(POST_STEP, settle);
  // After sleep, and whenever else the graphics card is reset.
  game.events.on(CONTEXT_LOST, (renderer: Phaser.Renderer.WebGL.WebGLRenderer) => {
    isUnseen = true;
    settle();
    renderer.once(Phaser.Renderer.Events.RESTORE_WEBGL, () => {
      isUnseen = false;
      settle();
    });
  });
}
