import { randomUUID } from "node:crypto";
import { constants, type Stats } from "node:fs";
import { appendFile, readdir, rm, stat } from "node:fs/promises";
import { hostname } from "node:os";
import path from "node:path";
import { inProjectFolder } from "../files/held-folder";

const LOCK_NAME = /^(\d+)\.([0-9a-f-]{36})\.(.+)\.editor$/;
const THIS_COMPUTER = encodeURIComponent(hostname());

/** A lock in use is renewed regularly, so an old one belongs to an editor that was killed. */
const RENEWED_EVERY_MS = 5000;
const ABANDONED_AFTER_MS = 20_000;
/**
 * A shorter limit for locks with this process's id, see `silenceOfHolder`. They belong to editors on this computer,
 * whose renewals are visible immediately.
 */
const MISSED_RENEWAL_AFTER_MS = 7500;

/**
 * The lock's heartbeat file. Cloud services don't sync files named `~*.tmp`; they would otherwise upload every
 * renewal, and deliver it too late.
 */
const renewalOf = (lock: string) => path.join(path.dirname(lock), `~${path.basename(lock)}.tmp`);

/**
 * Appends to a file without following symlinks: another user of a shared project could create one that leads to this
 * user's files.
 */
const append = (file: string, text: string) =>
  inProjectFolder(path.resolve(file, "../../.."), path.dirname(file), (held) =>
    appendFile(path.join(held, path.basename(file)), text, {
      flag: constants.O_WRONLY | constants.O_CREAT | constants.O_APPEND | constants.O_NOFOLLOW,
    }),
  );

export const ownLocks = new Set<string>();
/**
 * The ids of released locks. Their files may still exist: Windows doesn't delete a file that another program is reading,
 * and an unplugged disk comes back with the file.
 */
const endedLocks = new Set<string>();

/**
 * A lock file: an empty file that tells other editors, also on other computers, that this editor is at work. A second
 * file beside it is the heartbeat that renews the lock.
 */
export class EditorLock {
  readonly id: string;
  readonly path: string;
  #timer: NodeJS.Timeout | undefined;
  /** The latest renewal; undefined before the first one and while the renewals are paused. */
  #renewal: Promise<unknown> | undefined;

  private constructor(folder: string, id: string) {
    this.id = id;
    this.path = path.join(folder, `${process.pid}.${id}.${THIS_COMPUTER}.editor`);
    this.#startRenewing();
  }

  static async acquire(folder: string, id: string = randomUUID()): Promise<EditorLock> {
    const lock = new EditorLock(folder, id);
    ownLocks.add(id);
    endedLocks.delete(id);
    try {
      await append(lock.path, "");
    } catch (error) {
      await lock.#stopRenewing();
      ownLocks.delete(id);
      throw error;
    }
    return lock;
  }

  #startRenewing(): void {
    this.#timer = setInterval(() => this.#renew(), RENEWED_EVERY_MS).unref();
  }

  #renew(): void {
    // Appending nothing recreates the lock if another editor has deleted it while this computer slept, and leaves an
    // existing one unchanged.
    this.#renewal = Promise.allSettled([append(this.path, ""), append(renewalOf(this.path), ".")]);
  }

  async #stopRenewing(): Promise<void> {
    clearInterval(this.#timer);
    await this.#renewal;
    this.#renewal = undefined;
  }

  /** Stops the renewals until `resume`, so that a USB stick can be unplugged and a disk can spin down. */
  async pause(): Promise<void> {
    await this.#stopRenewing();
    await rm(renewalOf(this.path), { force: true }).catch(() => {});
  }

  /** Resumes the renewals after `pause`, and waits for the first one. */
  async resume(): Promise<void> {
    if (this.#renewal) return;
    clearInterval(this.#timer);
    this.#startRenewing();
    this.#renew();
    await this.#renewal;
  }

  async release(folder = path.dirname(this.path)): Promise<void> {
    ownLocks.delete(this.id);
    await this.#stopRenewing();
    await removeLock(path.join(folder, path.basename(this.path)));
    endedLocks.add(this.id);
  }

  /**
   * Returns the ids of other editors' locks in a folder, and deletes the locks of killed editors.
   *
   * A lock from another computer is valid for `unrenewedMs` if its heartbeat isn't visible here, because cloud
   * services don't sync heartbeats. Earlier versions of the editor wrote the heartbeat into the lock itself.
   */
  async findOthers(unrenewedMs = ABANDONED_AFTER_MS, folder = path.dirname(this.path)): Promise<Set<string>> {
    const held = new Set<string>();
    for (const name of await readdir(folder)) {
      const [, processId, id, computer] = LOCK_NAME.exec(name) ?? [];
      if (id === undefined || id === this.id) continue;
      const lock = path.join(folder, name);
      const found = await lastSign(lock).catch(() => undefined);
      const elsewhere = found?.size ? ABANDONED_AFTER_MS : unrenewedMs;
      const longestSilence = computer === THIS_COMPUTER ? silenceOfHolder(Number(processId), id) : elsewhere;
      if (found && longestSilence > 0 && (await this.#isRenewed(found, longestSilence))) held.add(id);
      else await removeLock(lock);
    }
    return held;
  }

  /** Both times come from the project's disk, whose clock may differ from this computer's. */
  async #isRenewed(found: Stats, longestSilenceMs: number): Promise<boolean> {
    const own = await lastSign(this.path);
    return Math.abs(own.mtimeMs - found.mtimeMs) < longestSilenceMs;
  }
}

const lastSign = (lock: string) => stat(renewalOf(lock)).catch(() => stat(lock));

/** Returns how long a process may leave its lock without a renewal; 0 if the process has ended. */
function silenceOfHolder(processId: number, lockId: string): number {
  if (endedLocks.has(lockId)) return 0;
  // Editors in containers often have the same process id. The lock may belong to a killed editor with this id, or to
  // another editor that is still running.
  if (processId === process.pid && !ownLocks.has(lockId)) return MISSED_RENEWAL_AFTER_MS;
  return isRunning(processId) ? ABANDONED_AFTER_MS : 0;
}

function isRunning(processId: number): boolean {
  try {
    // Signal 0 only checks whether the process exists.
    return process.kill(processId, 0);
  } catch (error) {
    return (error as NodeJS.ErrnoException).code === "EPERM";
  }
}

async function removeLock(lock: string): Promise<void> {
  await Promise.all([lock, renewalOf(lock)].map((file) => rm(file, { force: true }))).catch((error) =>
    console.warn("An editor's lock on the project could not be removed.", error),
  );
}
