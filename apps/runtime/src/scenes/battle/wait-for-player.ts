import Phaser from "phaser";
import { isKeyboardOutside } from "../../ui/give-focus";
import type { GameScene } from "../game-scene";

const { BLUR, CONTEXT_LOST, FOCUS, POST_STEP } = Phaser.Core.Events;

/** Nobody can fight what he doesn't see, nor while his keys go elsewhere. */
export function waitForPlayer(game: Phaser.Game, { world }: GameScene): void {
  // He may have left while the game was on its way.
  let isElsewhere = isKeyboardOutside() && navigator.userActivation.hasBeenActive;
  let isUnseen = false;
  const settle = () => {
    if (isUnseen || (isElsewhere && world.combat)) game.pause();
    else game.resume();
  };
  const setElsewhere = (next: boolean) => () => {
    isElsewhere = next;
    settle();
  };
  game.events.on(BLUR, setElsewhere(true));
  game.events.on(FOCUS, setElsewhere(false));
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
