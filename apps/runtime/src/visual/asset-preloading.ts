import type { Asset, AssetRole } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { ownValue } from "@halvane/shared/model/own-value";
import type Phaser from "phaser";
import { queueAudio } from "./audio-file";
import { PictureFile } from "./picture-file";

/** Asset id → where it loads from. An asset without an entry loads from its path. */
export type AssetUrls = Readonly<Record<string, string>>;

const ROLES_WITH_FRAMES: ReadonlySet<AssetRole> = new Set<AssetRole>([
  "sprite-sheet",
  "object",
  "tileset",
  "effect",
  "weapon-overlay",
  "effect-overlay",
]);

export function assetAddress(asset: Asset, assetUrls: AssetUrls): string {
  return ownValue(assetUrls, asset.id) || asset.path.split("/").map(encodeURIComponent).join("/");
}

/** Long pieces are loaded when they are first played. */
export function isDeferredAudio(asset: Asset): boolean {
  return asset.type === "audio" && (asset.category === "music" || asset.category === "ambience");
}

export function deferredAudioUrls(bundle: ProjectBundle, assetUrls: AssetUrls): AssetUrls {
  const deferred = bundle.assets.filter(isDeferredAudio);
  return Object.fromEntries(deferred.map((asset) => [asset.id, assetAddress(asset, assetUrls)]));
}

export function preloadProjectAssets(scene: Phaser.Scene, bundle: ProjectBundle, assetUrls: AssetUrls): void {
  for (const asset of bundle.assets) {
    const address = assetAddress(asset, assetUrls);
    if (asset.type === "audio" && !isDeferredAudio(asset)) queueAudio(scene, asset.id, address);
    if (asset.type === "image") queueImage(scene, asset, address);
  }
}

function queueImage(scene: Phaser.Scene, asset: Asset, address: string): void {
  const { frameWidth, frameHeight, role } = asset.metadata;
  const frames =
    frameWidth && frameHeight && role && ROLES_WITH_FRAMES.has(role)
      ? { frameWidth, frameHeight }
      : undefined;
  scene.load.addFile(new PictureFile(scene.load, asset.id, address, frames));
}
