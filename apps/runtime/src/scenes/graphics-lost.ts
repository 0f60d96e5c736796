import Phaser from "phaser";
import { t } from "../core/runtime-text";
import type { GameScene } from "./game-scene";

const { CONTEXT_LOST, DESTROY } = Phaser.Core.Events;
/**
 * The delay before the first notice and the interval between notices. Usually the graphics are back before the first.
 */
const NOTICE_EVERY_MS = 5000;

/**
 * Shows a notice while the graphics context is lost. Some browsers don't restore it for a page that has lost it
 * twice. The menus still work.
 */
export function notifyGraphicsLost(game: Phaser.Game, { ui }: GameScene): void {
  const tell = () =>
    ui.showToast(
      t("game.picture.lost", "The graphics failed. Press Escape and save, then reload the page."),
      "error",
    );
  game.events.on(CONTEXT_LOST, (renderer: Phaser.Renderer.WebGL.WebGLRenderer) => {
    const telling = window.setInterval(tell, NOTICE_EVERY_MS);
    const stop = () => window.clearInterval(telling);
    renderer.once(Phaser.Renderer.Events.RESTORE_WEBGL, stop);
    game.events.once(DESTROY, stop);
  });
}
