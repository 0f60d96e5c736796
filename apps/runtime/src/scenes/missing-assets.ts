import { formatMessage } from "@halvane/shared/text/translation";
import Phaser from "phaser";
import type { GameScene } from "./game-scene";

const NAMED = 3;

/** One notice for everything that did not load or cannot be read; the game goes on with stand-ins. */
export function reportMissingAssets({ load, records, ui }: GameScene): void {
  const { ADD, FILE_COMPLETE, COMPLETE } = Phaser.Loader.Events;
  const awaited = new Set<string>();
  const expectFile = (key: string) => awaited.add(key);
  const arrive = (key: string) => awaited.delete(key);
  load.on(ADD, expectFile);
  load.on(FILE_COMPLETE, arrive);
  load.once(COMPLETE, () => {
    load.off(ADD, expectFile);
    load.off(FILE_COMPLETE, arrive);
    if (awaited.size === 0) return;
    const names = [...awaited].slice(0, NAMED).map((key) => records.assets.get(key)?.name ?? key);
    const more = awaited.size > NAMED ? ` +${awaited.size - NAMED}` : "";
    ui.showToast(
      formatMessage("Some files are missing and were replaced: {names}", {
        names: `${names.join(", ")}${more}`,
      }),
      "error",
    );
  });
}
