import { randomUUID } from "node:crypto";
import { appendFile, readdir, rm, stat, writeFile } from "node:fs/promises";
import { hostname } from "node:os";
import path from "node:path";

const CLAIM_NAME = /^(\d+)\.([0-9a-f-]{36})\.(.+)\.editor$/;
const THIS_COMPUTER = encodeURIComponent(hostname());

/** A claim is renewed while it is meant, so an old one belongs to an editor that was killed. */
const RENEWED_EVERY_MS = 5000;
const ABANDONED_AFTER_MS = 20_000;
/** On this computer's own disks a renewal is seen at once. */
const MISSED_RENEWAL_AFTER_MS = 7500;

/** Clouds leave out what is called so. They would send every renewal, and bring it too late. */
const renewalOf = (claim: string) => path.join(path.dirname(claim), `~${path.basename(claim)}.tmp`);

/** The ids of the claims that this process has put up. */
const ownClaims = new Set<string>();
/** Those that it has ended, though Windows didn't let it take their files away: another program was reading them. */
const endedClaims = new Set<string>();

/** An empty file by which editors tell one another that they are at work, also on two computers. A second one renews it. */
export class EditorClaim {
  readonly id: string;
  readonly path: string;
  readonly #timer: NodeJS.Timeout;
  #renewal: Promise<void> | undefined;

  private constructor(folder: string, id: string) {
    this.id = id;
    this.path = path.join(folder, `${process.pid}.${id}.${THIS_COMPUTER}.editor`);
    this.#timer = setInterval(() => void this.renew(), RENEWED_EVERY_MS).unref();
  }

  static async putUp(folder: string, id: string = randomUUID()): Promise<EditorClaim> {
    const claim = new EditorClaim(folder, id);
    ownClaims.add(id);
    try {
      await writeFile(claim.path, "");
    } catch (error) {
      claim.#forget();
      throw error;
    }
    return claim;
  }

  renew(): Promise<void> {
    this.#renewal = appendFile(renewalOf(this.path), ".").catch(() => {});
    return this.#renewal;
  }

  async end(folder = path.dirname(this.path)): Promise<void> {
    this.#forget();
    await this.#renewal;
    if (!(await removeClaim(path.join(folder, path.basename(this.path))))) endedClaims.add(this.id);
  }

  #forget(): void {
    clearInterval(this.#timer);
    ownClaims.delete(this.id);
  }

  /**
   * The ids of the claims beside this one that other editors hold. Those of killed editors are taken away. A claim of another
   * computer without any renewal came through a cloud: nobody can tell whether it is meant, and it counts for `throughCloudMs`.
   * Earlier versions of the editor wrote their renewals into the claim.
   */
  async othersHeld(throughCloudMs = ABANDONED_AFTER_MS): Promise<Set<string>> {
    const folder = path.dirname(this.path);
    const held = new Set<string>();
    for (const name of await readdir(folder)) {
      const [, processId, id, computer] = CLAIM_NAME.exec(name) ?? [];
      if (id === undefined || id === this.id) continue;
      const claim = path.join(folder, name);
      const { size: renewals = 0 } = Object(await lastSign(claim).catch(() => undefined));
      const elsewhere = renewals > 0 ? ABANDONED_AFTER_MS : throughCloudMs;
      const longestSilence = computer === THIS_COMPUTER ? silenceOfHolder(Number(processId), id) : elsewhere;
      if (longestSilence > 0 && (await this.#isRenewed(claim, longestSilence))) held.add(id);
      else await removeClaim(claim);
    }
    return held;
  }

  /** Both times come from the disk that the project lies on, whose clock may differ from this computer's. */
  async #isRenewed(claim: string, longestSilenceMs: number): Promise<boolean> {
    const [found, own] = await Promise.all([lastSign(claim).catch(() => undefined), lastSign(this.path)]);
    return found !== undefined && Math.abs(own.mtimeMs - found.mtimeMs) < longestSilenceMs;
  }
}

const lastSign = (claim: string) => stat(renewalOf(claim)).catch(() => stat(claim));

/** For how long the process may leave a claim alone that it still means; 0 when it is gone. */
function silenceOfHolder(processId: number, claimId: string): number {
  if (endedClaims.has(claimId)) return 0;
  // In containers, editors often have the same number: one that was killed and the next, but also two that run.
  if (processId === process.pid && !ownClaims.has(claimId)) return MISSED_RENEWAL_AFTER_MS;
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

async function removeClaim(claim: string): Promise<boolean> {
  try {
    await Promise.all([claim, renewalOf(claim)].map((file) => rm(file, { force: true })));
    return true;
  } catch (error) {
    console.warn("An editor's claim on the project could not be removed.", error);
    return false;
  }
}
