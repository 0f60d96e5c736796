import type { Asset } from "@halvane/shared/model/assets";

/** The project's images sorted by name, backgrounds first. */
export function imageAssets(assets: Asset[]): Asset[] {
  return assets
    .filter((asset) => asset.type === "image")
    .sort((a, b) => Number(isBackground(b)) - Number(isBackground(a)) || a.name.localeCompare(b.name));
}

function isBackground(asset: Asset): boolean {
  return asset.category === "backgrounds" || asset.metadata.role === "background";
}
