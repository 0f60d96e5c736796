import type { Asset } from "@halvane/shared/model/assets";

interface AssetAddresses {
  /** Asset id → data address; empty for the unreadable. */
  urls: Record<string, string>;
  unreadable: Asset[];
}

/** Reads the files of these assets; the game puts stand-ins where one is missing, and asks nobody else for it. */
export async function readAssetAddresses(assets: readonly Asset[]): Promise<AssetAddresses> {
  const urls: Record<string, string> = {};
  const unreadable: Asset[] = [];
  await Promise.all(
    assets.map(async (asset) => {
      try {
        urls[asset.id] = await window.halvane.readAssetDataUrl(asset.path);
      } catch {
        urls[asset.id] = "";
        unreadable.push(asset);
      }
    }),
  );
  return { urls, unreadable };
}
