import type { Asset } from "@halvane/shared/model/assets";
import type { GameMap } from "@halvane/shared/model/maps";
import { formatMessage } from "@halvane/shared/text/translation";
import { assetsToBring } from "../loading/assets-in-play";
import type { GameScene } from "./game-scene";

const LOADED_PROPERTY = "--halv-loaded";
const WAITING_ATTRIBUTE = "data-runtime-waits";
const NAMED = 3;

/**
 * Nothing when all of it is there. Else play stands still until it is, and after a moment the player sees a bar; at last
 * he is told what the game has to do without. It never settles when another game has taken over.
 */
export function untilThere(scene: GameScene, assets: readonly Asset[]): Promise<void> | undefined {
  const { waits } = scene;
  const { root } = scene.ui;
  const wait = scene.arriving.need(assets, (share) => root.style.setProperty(LOADED_PROPERTY, String(share)));
  if (!wait) {
    reportMissing(scene, assets);
    return undefined;
  }
  waits.add(wait);
  root.setAttribute(WAITING_ATTRIBUTE, "");
  // Before the first map there is nothing to stop.
  if (scene.map) scene.scene.pause();
  return wait.then(() => {
    if (!waits.delete(wait)) return new Promise(() => {});
    if (waits.size === 0) goOn(scene);
    reportMissing(scene, assets);
    return undefined;
  });
}

/** The game that waited is left. */
export function giveUpWaits(scene: GameScene): void {
  if (scene.waits.size === 0) return;
  scene.waits.clear();
  goOn(scene);
}

function goOn({ scene, ui }: GameScene): void {
  ui.root.removeAttribute(WAITING_ATTRIBUTE);
  ui.root.style.removeProperty(LOADED_PROPERTY);
  scene.resume();
}

/** Begins at once when all of it is there. Else there is a cover until it is, as before the first map. */
export function behindCover(scene: GameScene, assets: readonly Asset[], begin: () => void): void {
  const wait = untilThere(scene, assets);
  if (!wait) {
    begin();
    return;
  }
  scene.hasBeenSeen = false;
  scene.ui.setStatus("loading");
  void wait.then(begin);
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
  const { arriving, needed, bundle } = scene;
  const all = assetsToBring(bundle);
  if (all.every((asset) => arriving.isSettled(asset))) return;
  const hasEnded = await arriving.bringAll(needed.inOrderOfReach(from.id));
  if (hasEnded) reportMissing(scene, all);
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
