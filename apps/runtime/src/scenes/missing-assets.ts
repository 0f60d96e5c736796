import Phaser from "phaser";
import { t } from "../core/runtime-text";
import type { GameScene } from "./game-scene";

const NAMED = 3;

/** One notice for everything that did not load; the game goes on with stand-ins. */
export function reportMissingAssets(scene: GameScene): void {
  const names: string[] = [];
  scene.load.on(Phaser.Loader.Events.FILE_LOAD_ERROR, ({ key }: Phaser.Loader.File) => {
    names.push(scene.records.assets.get(key)?.name ?? key);
  });
  scene.load.once(Phaser.Loader.Events.COMPLETE, () => {
    if (names.length === 0) return;
    const more = names.length > NAMED ? ` +${names.length - NAMED}` : "";
    scene.ui.showToast(
      t("game.assets.missing", "Some files are missing and were replaced: {names}", {
        names: `${names.slice(0, NAMED).join(", ")}${more}`,
      }),
      "error",
    );
  });
}
