import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { ownValue } from "@halvane/shared/model/own-value";
import { recordsOf } from "../../core/project-records";
import type { AssetResolver } from "../../core/theme-styles";
import type { FindAddress } from "../../loading/file-requests";

/** Asset id → where it loads from; empty when its file can't be had. An asset without an entry loads from its path. */
export type AssetUrls = Readonly<Record<string, string>>;

/** Nothing for an asset that has no file to load: the game shows its stand-in. */
export function assetAddress(asset: Asset, assetUrls: AssetUrls): string | undefined {
  const given = ownValue(assetUrls, asset.id);
  if (given !== undefined) return given || undefined;
  if (leavesGameFolder(asset.path)) return undefined;
  return asset.path.split("/").map(encodeURIComponent).join("/");
}

/** `readAddress` answers for assets that have no address yet. Those of pictures are noted: the page shows some itself. */
export function addressFinder(
  assetUrls: Record<string, string>,
  readAddress?: (asset: Asset) => Promise<string>,
): FindAddress {
  return async (asset) => {
    if (!readAddress || ownValue(assetUrls, asset.id) !== undefined) return assetAddress(asset, assetUrls);
    const address = await readAddress(asset);
    if (asset.type === "image") assetUrls[asset.id] = address;
    return address;
  };
}

/** A project can come from anyone, and such a path could name another computer or the player's own files. */
export function leavesGameFolder(assetPath: string): boolean {
  return assetPath.startsWith("/") || assetPath.split("/").includes("..");
}

/** Answers whole addresses, which mean the same in style sheets. */
export function assetResolver(bundle: ProjectBundle, assetUrls: AssetUrls): AssetResolver {
  return (assetId) => {
    const asset = assetId ? recordsOf(bundle).assets.get(assetId) : undefined;
    const address = asset && assetAddress(asset, assetUrls);
    // Resolving a picture's data would copy megabytes.
    return address?.startsWith("data:") ? address : address && new URL(address, document.baseURI).href;
  };
}
