import Phaser from "phaser";
import { t } from "../core/runtime-text";
import type { GameScene } from "./game-scene";

const { CONTEXT_LOST, DESTROY } = Phaser.Core.Events;
/**
 * The first notice waits this long, because the graphics are usually back sooner. It is then repeated before it
 * disappears.
 */
const NOTICE_EVERY_MS = 5000;

/**
 * Shows a notice while the graphics are lost: some browsers don't restore them for a page that has lost them twice.
 * The menus still work.
 */
export function tellOfLostPicture(game: Phaser.Game, { ui }: GameScene): void {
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
