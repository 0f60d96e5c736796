import type { Asset, AssetRole } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { ownValue } from "@halvane/shared/model/own-value";
import type Phaser from "phaser";
import { queueAudio } from "../../sound/audio-file";
import type { DeferredAddress } from "../../sound/deferred-audio";
import { makePrograms } from "../plain-pictures";
import { type AssetUrls, assetAddress } from "./asset-address";
import { assetsAtStart, isDeferredAudio } from "./assets-at-start";
import { PictureFile, uploadPicturesOnce } from "./picture-file";

/** Finds out where a piece of music lies when it is first played. */
export type ReadAudio = (asset: Asset) => Promise<string>;

const ROLES_WITH_FRAMES: ReadonlySet<AssetRole> = new Set<AssetRole>([
  "sprite-sheet",
  "object",
  "tileset",
  "effect",
  "weapon-overlay",
  "effect-overlay",
]);

export function deferredAudioUrls(
  bundle: ProjectBundle,
  assetUrls: AssetUrls,
  readAudio?: ReadAudio,
): ReadonlyMap<string, DeferredAddress> {
  const addressOf = (asset: Asset): DeferredAddress | undefined =>
    readAudio && !ownValue(assetUrls, asset.id) ? () => readAudio(asset) : assetAddress(asset, assetUrls);
  const addresses = new Map<string, DeferredAddress>();
  for (const asset of bundle.assets.filter(isDeferredAudio)) {
    const address = addressOf(asset);
    if (address) addresses.set(asset.id, address);
  }
  return addresses;
}

export function preloadProjectAssets(scene: Phaser.Scene, bundle: ProjectBundle, assetUrls: AssetUrls): void {
  if ("gl" in scene.renderer) {
    uploadPicturesOnce(scene.renderer);
    // The engine builds a program for every number of textures that meet: a fight would stop at each new one.
    scene.renderer.renderNodes.setMaxParallelTextureUnits(1);
    makePrograms(scene.renderer);
  }
  for (const asset of assetsAtStart(bundle)) {
    const address = assetAddress(asset, assetUrls);
    if (!address) continue;
    if (asset.type === "audio") queueAudio(scene, asset.id, address);
    if (asset.type === "image") queueImage(scene, asset, address);
  }
}

function queueImage(scene: Phaser.Scene, asset: Asset, address: string): void {
  const { frameWidth, frameHeight, columns, role } = asset.metadata;
  const frames =
    frameWidth && frameHeight && role && ROLES_WITH_FRAMES.has(role)
      ? { frameWidth, frameHeight, columns, spaced: !scene.game.config.pixelArt && role !== "tileset" }
      : undefined;
  scene.load.addFile(new PictureFile(scene.load, asset.id, address, frames));
}
