import type { Asset } from "@halvane/shared/model/assets";
import type { GameMap } from "@halvane/shared/model/maps";
import { formatMessage } from "@halvane/shared/text/translation";
import { assetsToPreload } from "../loading/assets-in-play";
import type { GameScene } from "./game-scene";

const LOADED_PROPERTY = "--halv-loaded";
const WAITING_ATTRIBUTE = "data-runtime-waits";
const NAMED = 3;

/**
 * Loads the assets that play needs next. Returns undefined if all are loaded. Otherwise the game pauses, and a
 * progress bar appears after a moment. If some assets can't be loaded, a notice names them. Never resolves if another
 * game is loaded in the meantime.
 */
export function untilLoaded(scene: GameScene, assets: readonly Asset[]): Promise<void> | undefined {
  const { waits } = scene;
  const { root } = scene.ui;
  const wait = scene.arriving.need(assets, (share) => root.style.setProperty(LOADED_PROPERTY, String(share)));
  if (!wait) {
    reportMissing(scene, assets);
    return undefined;
  }
  waits.add(wait);
  root.setAttribute(WAITING_ATTRIBUTE, "");
  // Before the first map there is no play to pause.
  if (scene.map) scene.scene.pause();
  return wait.then(() => {
    if (!waits.delete(wait)) return new Promise(() => {});
    if (waits.size === 0) resumePlay(scene);
    reportMissing(scene, assets);
    return undefined;
  });
}

export function cancelAssetWaits(scene: GameScene): void {
  if (scene.waits.size === 0) return;
  scene.waits.clear();
  resumePlay(scene);
}

function resumePlay({ scene, ui }: GameScene): void {
  ui.root.removeAttribute(WAITING_ATTRIBUTE);
  ui.root.style.removeProperty(LOADED_PROPERTY);
  scene.resume();
}

/** Calls `begin` once the assets are loaded. Until then, the loading screen covers the game. */
export function beginAfterLoading(scene: GameScene, assets: readonly Asset[], begin: () => void): void {
  const wait = untilLoaded(scene, assets);
  if (!wait) {
    begin();
    return;
  }
  scene.hasBeenSeen = false;
  scene.ui.setStatus("loading");
  void wait.then(begin);
}

/**
 * Waits for the assets that the game starts with. Checks again afterwards, because a save with other assets may be
 * loaded in the meantime.
 */
export async function loadFirstAssets(scene: GameScene): Promise<void> {
  let wait = untilLoaded(scene, scene.needed.toContinue(scene.state));
  while (wait) {
    await wait;
    wait = untilLoaded(scene, scene.needed.toContinue(scene.state));
  }
}

/** Loads all other assets in the background, those of the nearest maps first. */
export async function loadOtherAssets(scene: GameScene, from: GameMap): Promise<void> {
  const { arriving, needed, bundle } = scene;
  const all = assetsToPreload(bundle);
  if (all.every((asset) => arriving.isSettled(asset))) return;
  const hasEnded = await arriving.preload(needed.inOrderOfReach(from.id));
  if (hasEnded) reportMissing(scene, all);
}

/** Shows one notice for all missing assets; each is reported only once. */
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
