const STORAGE_KEY = "halvane.map-tile-favorites";

/** The author's favourites, by tile id and for every tileset alike. Entries that are no ids are left out. */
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
