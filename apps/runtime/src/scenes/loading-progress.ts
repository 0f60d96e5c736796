import Phaser from "phaser";
import type { GameScene } from "./game-scene";

const LOADED_PROPERTY = "--halv-loaded";

/** Fills the bar that the style sheet shows while the game loads. */
export function showLoadingProgress({ load, ui: { root } }: GameScene): void {
  const show = (share: number) => root.style.setProperty(LOADED_PROPERTY, String(share));
  load.on(Phaser.Loader.Events.PROGRESS, show);
  load.once(Phaser.Loader.Events.COMPLETE, () => {
    load.off(Phaser.Loader.Events.PROGRESS, show);
    root.style.removeProperty(LOADED_PROPERTY);
  });
}
