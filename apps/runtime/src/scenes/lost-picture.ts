import Phaser from "phaser";
import { t } from "../core/runtime-text";
import type { GameScene } from "./game-scene";

const { CONTEXT_LOST, DESTROY } = Phaser.Core.Events;
/** Usually a picture is back sooner. The notice of one that isn't stays for longer, and so never goes. */
const TOLD_EVERY_MS = 5000;

/** Some browsers give a page no graphics any more once it has lost them twice, but its menus still work. */
export function tellOfLostPicture(game: Phaser.Game, { ui }: GameScene): void {
  const tell = () =>
    ui.showToast(
      t("game.picture.lost", "The graphics failed. Press Escape and save, then reload the page."),
      "error",
    );
  game.events.on(CONTEXT_LOST, (renderer: Phaser.Renderer.WebGL.WebGLRenderer) => {
    const telling = window.setInterval(tell, TOLD_EVERY_MS);
    const stop = () => window.clearInterval(telling);
    renderer.once(Phaser.Renderer.Events.RESTORE_WEBGL, stop);
    game.events.once(DESTROY, stop);
  });
}
