import { randomUUID } from "node:crypto";
import { constants } from "node:fs";
import { access, appendFile, readdir, rm, stat, writeFile } from "node:fs/promises";
import { hostname } from "node:os";
import path from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import { HalvError } from "@halvane/shared/model/halv-error";
import { findLinkOut, refuseLinkOut } from "../files/contained-path";
import { makeFolder } from "../files/make-folder";
import { JOURNAL_FOLDER } from "../files/replace-files-together";

/** An empty file beside the journals, for each editor that is at work in the project. */
const CLAIM = /^(\d+)\.[0-9a-f-]{36}\.(.+)\.editor$/;
const THIS_COMPUTER = encodeURIComponent(hostname());

const LONGEST_WAIT_MS = 30_000;
const LONGEST_PAUSE_MS = 40;
/** A claim is renewed while its work goes on, so an old one belongs to an editor that was killed. */
const RENEWED_EVERY_MS = 5000;
const ABANDONED_AFTER_MS = 20_000;

/**
 * Runs work that writes into a project, or that must not see half of what another writes, while no other
 * editor does the same: two people may have the project open, also on two computers.
 *
 * Each editor first puts up its claim and then looks for others. So of two at the same moment at least one
 * sees the other and steps back, and a claim that was left behind can be removed by anyone.
 */
export async function aloneInProject<Result>(rootPath: string, work: () => Promise<Result>): Promise<Result> {
  const folder = path.join(rootPath, JOURNAL_FOLDER);
  await refuseLinkOut(rootPath, folder);
  await makeFolder(folder);
  const claim = await claimProject(folder);
  const renewal = setInterval(() => void appendFile(claim, ".").catch(() => undefined), RENEWED_EVERY_MS);
  try {
    return await work();
  } finally {
    clearInterval(renewal);
    await removeClaim(claim);
  }
}

/** Like `aloneInProject`, for work that only reads: it must also be possible where nothing can be written. */
export async function readAloneInProject<Result>(
  rootPath: string,
  work: () => Promise<Result>,
): Promise<Result> {
  const folder = path.join(rootPath, JOURNAL_FOLDER);
  const canClaim = await access(folder, constants.W_OK).then(
    async () => (await findLinkOut(rootPath, folder)) === undefined,
    () => false,
  );
  return canClaim ? aloneInProject(rootPath, work) : work();
}

async function claimProject(folder: string): Promise<string> {
  const giveUpAt = performance.now() + LONGEST_WAIT_MS;
  for (;;) {
    const claim = path.join(folder, `${process.pid}.${randomUUID()}.${THIS_COMPUTER}.editor`);
    await writeFile(claim, "", { flag: "wx" });
    if (!(await othersAreAtWork(folder, claim))) return claim;
    await removeClaim(claim);
    if (performance.now() > giveUpAt) {
      throw new HalvError(
        "PERMISSION_DENIED",
        "Another editor has been writing into this project's folder for a while. Try again when it has finished.",
        "Close the project in the other editor.",
      );
    }
    await wait(Math.random() * LONGEST_PAUSE_MS);
  }
}

async function othersAreAtWork(folder: string, ownClaim: string): Promise<boolean> {
  const others = (await readdir(folder)).filter(
    (name) => CLAIM.test(name) && name !== path.basename(ownClaim),
  );
  for (const name of others) {
    const claim = path.join(folder, name);
    if (await isHeld(claim, ownClaim)) return true;
    await removeClaim(claim);
  }
  return false;
}

async function isHeld(claim: string, ownClaim: string): Promise<boolean> {
  const [, processId, computer] = CLAIM.exec(path.basename(claim)) ?? [];
  if (computer === THIS_COMPUTER && !isRunning(Number(processId))) return false;
  // Both times come from the disk that the project lies on, whose clock may differ from this computer's.
  const [found, own] = await Promise.all([stat(claim).catch(() => undefined), stat(ownClaim)]);
  return found !== undefined && Math.abs(own.mtimeMs - found.mtimeMs) < ABANDONED_AFTER_MS;
}

function isRunning(processId: number): boolean {
  try {
    // Signal 0 only asks whether the process is there.
    return process.kill(processId, 0);
  } catch (error) {
    return (error as NodeJS.ErrnoException).code === "EPERM";
  }
}

async function removeClaim(claim: string): Promise<void> {
  await rm(claim, { force: true }).catch((error) => {
    console.warn("An editor's claim on the project could not be removed.", error);
  });
}
