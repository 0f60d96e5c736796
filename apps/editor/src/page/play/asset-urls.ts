import type { Asset } from "@halvane/shared/model/assets";

interface AssetUrls {
  /** Data URLs by asset id; empty for unreadable files. */
  urls: Record<string, string>;
  unreadable: Asset[];
}

/**
 * Files per request: a game starts with hundreds of small files, and one request for each would take longer than
 * reading them.
 */
const FILES_AT_ONCE = 64;

/** Reads these assets' files as data URLs. The game uses placeholders for missing files. */
export async function readAssetUrls(assets: readonly Asset[]): Promise<AssetUrls> {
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

/**
 * If the files are too large for one reply, the host returns only the first ones. Requests the rest until all are
 * there.
 */
async function readTogether(paths: readonly string[]): Promise<(string | null)[]> {
  const addresses: (string | null)[] = [];
  while (addresses.length < paths.length) {
    addresses.push(...(await window.halvane.readAssetDataUrls(paths.slice(addresses.length))));
  }
  return addresses;
}
