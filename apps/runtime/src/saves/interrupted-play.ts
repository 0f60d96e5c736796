import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { deserializeSave, type SaveData, serializeSave } from "@halvane/shared/rules/save-data";
import { pageStorage } from "../core/page-storage";

type Game = Pick<ProjectBundle, "manifest">;

/** How long a reloaded page waits until the old one has released its lock. */
const OLD_PAGE_MS = 1000;

/** The prefix of every tab's key for interrupted play. */
const prefixOf = ({ manifest }: Game) => `halvane:${manifest.id}:interrupted`;
/**
 * The `sessionStorage` entry that contains this tab's own key. The save itself is stored like the player's saves, because
 * Firefox doesn't restore a tab's session storage if it is larger than 2 kB.
 */
const ownKeyOf = ({ manifest }: Game) => `halvane:${manifest.id}:tab`;

/**
 * Gives the tab a key of its own for interrupted play, and a lock on it while the page is open. Phones and tablets
 * restore a tab without its storage: such a tab takes the latest interrupted play that no open tab has locked.
 */
export async function lockInterruptedPlay(game: Game): Promise<void> {
  try {
    const own = sessionStorage.getItem(ownKeyOf(game));
    if (own && (await lock(own, { signal: AbortSignal.timeout(OLD_PAGE_MS) }))) return;
    const prefix = prefixOf(game);
    const storage = pageStorage();
    const left = Array.from({ length: storage?.length ?? 0 }, (_, index) => storage?.key(index) ?? "")
      .filter((key) => key.startsWith(prefix))
      .map((key) => ({ key, timestamp: readSave(key)?.timestamp ?? "" }))
      .sort((one, other) => other.timestamp.localeCompare(one.timestamp));
    for (const key of [...left.map(({ key }) => key), `${prefix}:${Date.now()}${Math.random()}`]) {
      if (!(await lock(key, { ifAvailable: true }))) continue;
      sessionStorage.setItem(ownKeyOf(game), key);
      return;
    }
  } catch {
    // Without storage, interrupted play isn't kept.
  }
}

/** Resolves to false if another page has the lock. */
function lock(name: string, options: LockOptions): Promise<boolean> {
  return new Promise((resolve) => {
    // Browsers have no locks for pages loaded over plain http.
    if (!navigator.locks) return resolve(true);
    const closed = new Promise((close) => window.addEventListener("pagehide", close, { once: true }));
    const hold = (held: Lock | null) => {
      resolve(held !== null);
      return held && closed;
    };
    navigator.locks.request(name, options, hold).catch(() => resolve(false));
  });
}

/** Saves the current play for the page that replaces this one after a reload. Deletes it if `save` is undefined. */
export function writeInterruptedPlay(game: Game, save: SaveData | undefined): void {
  try {
    const key = sessionStorage.getItem(ownKeyOf(game));
    if (!key) return;
    if (save) pageStorage()?.setItem(key, serializeSave(save));
    else pageStorage()?.removeItem(key);
  } catch {
    // Without storage, interrupted play isn't kept. The player's own saves aren't affected.
  }
}

export function readInterruptedPlay(game: Game): SaveData | undefined {
  try {
    return readSave(sessionStorage.getItem(ownKeyOf(game)) ?? "");
  } catch {
    return undefined;
  }
}

function readSave(key: string): SaveData | undefined {
  try {
    return deserializeSave(pageStorage()?.getItem(key) ?? "");
  } catch {
    return undefined;
  }
}
