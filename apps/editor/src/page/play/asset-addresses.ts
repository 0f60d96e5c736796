import type { Asset } from "@halvane/shared/model/assets";

interface AssetAddresses {
  /** Asset id → data address; empty for the unreadable. */
  urls: Record<string, string>;
  unreadable: Asset[];
}

/** A game begins with hundreds of small files: to ask for each by itself takes longer than to read them. */
const FILES_AT_ONCE = 64;

/** Reads the files of these assets; the game puts stand-ins where one is missing, and asks nobody else for it. */
export async function readAssetAddresses(assets: readonly Asset[]): Promise<AssetAddresses> {
  const groups: Promise<(string | null)[]>[] = [];
  for (let first = 0; first < assets.length; first += FILES_AT_ONCE) {
    groups.push(readTogether(assets.slice(first, first + FILES_AT_ONCE).map(({ path }) => path)));
  }
  const addresses = (await Promise.all(groups)).flat();
  return {
    urls: Object.fromEntries(assets.map(({ id }, index) => [id, addresses[index] ?? ""])),
    unreadable: assets.filter((_asset, index) => addresses[index] === null),
  };
}

/** Large files come in several answers. */
async function readTogether(paths: readonly string[]): Promise<(string | null)[]> {
  const addresses: (string | null)[] = [];
  while (addresses.length < paths.length) {
    addresses.push(...(await window.halvane.readAssetDataUrls(paths.slice(addresses.length))));
  }
  return addresses;
}
