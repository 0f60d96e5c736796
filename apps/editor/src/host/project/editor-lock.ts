import { randomUUID } from "node:crypto";
import { constants, type Stats } from "node:fs";
import { appendFile, readdir, rm, stat } from "node:fs/promises";
import { hostname } from "node:os";
import path from "node:path";
import { inProjectFolder } from "../files/held-folder";

const LOCK_NAME = /^(\d+)\.([0-9a-f-]{36})\.(.+)\.editor$/;
const THIS_COMPUTER = encodeURIComponent(hostname());

/** A claim is renewed while it is meant, so an old one belongs to an editor that was killed. */
const RENEWED_EVERY_MS = 5000;
const ABANDONED_AFTER_MS = 20_000;
/** On this computer's own disks a renewal is seen at once. */
const MISSED_RENEWAL_AFTER_MS = 7500;

/** Clouds leave out what is called so. They would send every renewal, and bring it too late. */
const renewalOf = (lock: string) => path.join(path.dirname(lock), `~${path.basename(lock)}.tmp`);

/** Follows no symlink: another user of a shared project could put one there that leads to our files. */
const append = (file: string, text: string) =>
  inProjectFolder(path.resolve(file, "../../.."), path.dirname(file), (held) =>
    appendFile(path.join(held, path.basename(file)), text, {
      flag: constants.O_WRONLY | constants.O_CREAT | constants.O_APPEND | constants.O_NOFOLLOW,
    }),
  );

/** The ids of the claims that this process has put up. */
export const ownLocks = new Set<string>();
/** Those that it has ended, though Windows didn't let it take their files away: another program was reading them. */
const endedLocks = new Set<string>();

/** An empty file by which editors tell one another that they are at work, also on two computers. A second one renews it. */
export class EditorLock {
  readonly id: string;
  readonly path: string;
  #timer: NodeJS.Timeout | undefined;
  /** The latest one; nothing while the claim rests. */
  #renewal: Promise<unknown> | undefined;

  private constructor(folder: string, id: string) {
    this.id = id;
    this.path = path.join(folder, `${process.pid}.${id}.${THIS_COMPUTER}.editor`);
    this.#startRenewing();
  }

  static async putUp(folder: string, id: string = randomUUID()): Promise<EditorLock> {
    const lock = new EditorLock(folder, id);
    ownLocks.add(id);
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
    // Another editor may have taken the claim away while this computer slept. One that is there stays as it is.
    this.#renewal = Promise.allSettled([append(this.path, ""), append(renewalOf(this.path), ".")]);
  }

  async #stopRenewing(): Promise<void> {
    clearInterval(this.#timer);
    await this.#renewal;
    this.#renewal = undefined;
  }

  /** Until it is woken, nothing is written: a stick may be unplugged, or a disk rest. */
  async rest(): Promise<void> {
    await this.#stopRenewing();
    await rm(renewalOf(this.path), { force: true }).catch(() => {});
  }

  /** Others see from now on that it is renewed. */
  async wake(): Promise<void> {
    if (this.#renewal) return;
    clearInterval(this.#timer);
    this.#startRenewing();
    this.#renew();
    await this.#renewal;
  }

  async end(folder = path.dirname(this.path)): Promise<void> {
    ownLocks.delete(this.id);
    await this.#stopRenewing();
    if (!(await removeLock(path.join(folder, path.basename(this.path))))) endedLocks.add(this.id);
  }

  /**
   * The ids of the claims in a folder, which is this one's if none is given, that other editors hold. Those of killed editors are taken away. A claim of another
   * computer without any renewal rests, or came through a cloud: nobody can tell whether it is meant, and it counts for
   * `unrenewedMs`. Earlier versions of the editor wrote their renewals into the claim.
   */
  async othersHeld(unrenewedMs = ABANDONED_AFTER_MS, folder = path.dirname(this.path)): Promise<Set<string>> {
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

  /** Both times come from the disk that the project lies on, whose clock may differ from this computer's. */
  async #isRenewed(found: Stats, longestSilenceMs: number): Promise<boolean> {
    const own = await lastSign(this.path);
    return Math.abs(own.mtimeMs - found.mtimeMs) < longestSilenceMs;
  }
}

const lastSign = (lock: string) => stat(renewalOf(lock)).catch(() => stat(lock));

/** For how long the process may leave a claim alone that it still means; 0 when it is gone. */
function silenceOfHolder(processId: number, lockId: string): number {
  if (endedLocks.has(lockId)) return 0;
  // In containers, editors often have the same number: one that was killed and the next, but also two that run.
  if (processId === process.pid && !ownLocks.has(lockId)) return MISSED_RENEWAL_AFTER_MS;
  return isRunning(processId) ? ABANDONED_AFTER_MS : 0;
}

function isRunning(processId: number): boolean {
  try {
    // Signal 0 only asks whether the process is there.
    return process.kill(processId, 0);
  } catch (error) {
    return (error as NodeJS.ErrnoException).code === "EPERM";
  }
}

async function removeLock(lock: string): Promise<boolean> {
  try {
    await Promise.all([lock, renewalOf(lock)].map((file) => rm(file, { force: true })));
    return true;
  } catch (error) {
    console.warn("An editor's claim on the project could not be removed.", error);
    return false;
  }
}
