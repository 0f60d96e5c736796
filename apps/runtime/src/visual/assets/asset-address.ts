import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { ownValue } from "@halvane/shared/model/own-value";
import { recordsOf } from "../../core/project-records";
import type { AssetResolver } from "../../core/theme-styles";
import type { FindAddress } from "../../loading/file-requests";

/**
 * Asset id → address. An empty address means that the file isn't available. An asset without an entry loads from its
 * path.
 */
export type AssetUrls = Readonly<Record<string, string>>;

/** Returns undefined for an asset without a file: the game shows a placeholder. */
export function assetAddress(asset: Asset, assetUrls: AssetUrls): string | undefined {
  const given = ownValue(assetUrls, asset.id);
  if (given !== undefined) return given || undefined;
  if (leavesGameFolder(asset.path)) return undefined;
  return asset.path.split("/").map(encodeURIComponent).join("/");
}

/**
 * Returns a function that finds an asset's address. It calls `readAddress` for assets without one, and adds the
 * addresses of pictures to `assetUrls`, because the page itself also shows some pictures.
 */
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

/**
 * Whether the path leads out of the game's folder. Anyone can send you a project, and such a path could point to
 * another computer or to your own files.
 */
export function leavesGameFolder(assetPath: string): boolean {
  return assetPath.startsWith("/") || assetPath.split("/").includes("..");
}

/** Returns a function that finds an asset's absolute URL. Style sheets would resolve relative URLs differently. */
export function assetResolver(bundle: ProjectBundle, assetUrls: AssetUrls): AssetResolver {
  return (assetId) => {
    const asset = assetId ? recordsOf(bundle).assets.get(assetId) : undefined;
    const address = asset && assetAddress(asset, assetUrls);
    // A data URL stays as it is: resolving it would copy megabytes.
    return address?.startsWith("data:") ? address : address && new URL(address, document.baseURI).href;
  };
}
