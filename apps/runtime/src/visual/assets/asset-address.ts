import type { Asset } from "@halvane/shared/model/assets";
import { ownValue } from "@halvane/shared/model/own-value";

/** Asset id → where it loads from. An asset without an entry loads from its path. */
export type AssetUrls = Readonly<Record<string, string>>;

export function assetAddress(asset: Asset, assetUrls: AssetUrls): string {
  return ownValue(assetUrls, asset.id) || asset.path.split("/").map(encodeURIComponent).join("/");
}
