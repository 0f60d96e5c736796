const STORAGE_KEY = "halvane.map-tile-favorites";

/** The author's favorite tile ids, the same for every tileset. Invalid entries are skipped. */
export function readFavoriteTileIds(): Set<number> {
  try {
    const stored: unknown = JSON.parse(localStorage.getItem(STORAGE_KEY) ?? "[]");
    return new Set(Array.isArray(stored) ? stored.filter(isTileId) : []);
  } catch {
    return new Set();
  }
}

export function writeFavoriteTileIds(ids: ReadonlySet<number>): void {
  localStorage.setItem(STORAGE_KEY, JSON.stringify([...ids]));
}

function isTileId(value: unknown): value is number {
  return Number.isInteger(value) && (value as number) >= 0;
}
