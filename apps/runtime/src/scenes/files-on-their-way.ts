import type { Asset } from "@halvane/shared/model/assets";
import type { GameMap } from "@halvane/shared/model/maps";
import { formatMessage } from "@halvane/shared/text/translation";
import type { GameScene } from "./game-scene";

const LOADED_PROPERTY = "--halv-loaded";
const WAITING_ATTRIBUTE = "data-runtime-waits";
const NAMED = 3;

/**
 * Nothing when all of it is there. Else the player sees a bar after a moment; at last he is told what the game has to
 * do without.
 */
export function untilThere(scene: GameScene, assets: readonly Asset[]): Promise<void> | undefined {
  const { root } = scene.ui;
  const wait = scene.arriving.need(assets, (share) => root.style.setProperty(LOADED_PROPERTY, String(share)));
  if (!wait) {
    reportMissing(scene, assets);
    return undefined;
  }
  root.setAttribute(WAITING_ATTRIBUTE, "");
  return wait.then(() => {
    root.removeAttribute(WAITING_ATTRIBUTE);
    root.style.removeProperty(LOADED_PROPERTY);
    reportMissing(scene, assets);
  });
}

/** The same; play stands still meanwhile. It never settles when another game has taken over. */
export function standStillUntilThere(scene: GameScene, assets: readonly Asset[]): Promise<void> | undefined {
  const wait = untilThere(scene, assets);
  if (!wait) return undefined;
  const { gameSerial } = scene;
  scene.scene.pause();
  return wait.then(() => {
    if (scene.gameSerial !== gameSerial) return new Promise(() => {});
    scene.scene.resume();
    return undefined;
  });
}

/** Goes on at once when all of it is there. Else there is a cover until it is, as before the game begins. */
export function behindCover(scene: GameScene, assets: readonly Asset[], goOn: () => void): void {
  const wait = standStillUntilThere(scene, assets);
  if (wait) {
    scene.ui.setStatus("loading");
    void wait.then(goOn);
    return;
  }
  // Whoever was waited for before belongs to the game that was left.
  if (scene.scene.isPaused()) scene.scene.resume();
  goOn();
}

/** The game begins with these. A save may be loaded while it waits for them. */
export async function firstFilesAreThere(scene: GameScene): Promise<void> {
  let wait = untilThere(scene, scene.needed.toGoOn(scene.state));
  while (wait) {
    await wait;
    wait = untilThere(scene, scene.needed.toGoOn(scene.state));
  }
}

/** Whatever the player can come to travels while he plays, the nearest first. */
export async function bringOthers(scene: GameScene, from: GameMap): Promise<void> {
  const hasEnded = await scene.arriving.bringAll(scene.needed.inOrderOfReach(from.id));
  if (hasEnded) reportMissing(scene, [...scene.needed.inOrderOfReach(from.id)]);
}

/** One notice for all that could not be had, and only once for each. */
function reportMissing({ arriving, reportedMissing, ui }: GameScene, assets: readonly Asset[]): void {
  const isNews = (asset: Asset) => !arriving.isThere(asset) && !reportedMissing.has(asset);
  const missing = [...new Set(assets.filter(isNews))];
  if (missing.length === 0) return;
  for (const asset of missing) reportedMissing.add(asset);
  const names = missing.slice(0, NAMED).map(({ name }) => name);
  const more = missing.length > NAMED ? ` +${missing.length - NAMED}` : "";
  ui.showToast(
    formatMessage("Some files are missing and were replaced: {names}", {
      names: `${names.join(", ")}${more}`,
    }),
    "error",
  );
}
