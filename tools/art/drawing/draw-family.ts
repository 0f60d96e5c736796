import { fork } from "node:child_process";
import { existsSync, readFileSync, rmSync } from "node:fs";
import { availableParallelism } from "node:os";
import { fileURLToPath } from "node:url";
import type { PictureFacts } from "@halvane/shared/content/original-picture";
import { codeDigest } from "./code-digest";
import { writeContactSheet } from "./contact-sheet";
import { loadFamily, type ShippedPicture } from "./load-family";
import {
  digest,
  ledgerPath,
  type PictureTable,
  readTable,
  updatePictureTable,
  writeTable,
} from "./shipped-picture";

/** Others may be working on this machine. */
const PROCESSES = Math.ceil(availableParallelism() / 4);
const WORKER = fileURLToPath(new URL("./picture-worker.ts", import.meta.url));

interface DrawnPicture {
  readonly id: string;
  readonly facts: PictureFacts;
}

/** From what a picture was drawn, and where it went. */
interface LedgerRow {
  readonly source: string;
  readonly file: string;
  readonly table: string;
}

/** Draws the named pictures side by side; each process takes the next one as soon as it is free. */
async function drawAll(name: string, module: string, ids: readonly string[]): Promise<PictureTable> {
  const facts: PictureTable = {};
  const waiting = [...ids];
  const work = () =>
    new Promise<void>((resolve, reject) => {
      const child = fork(WORKER, [name, module], { execArgv: ["--import", "tsx"] });
      const next = () => {
        const id = waiting.shift();
        if (id === undefined) child.disconnect();
        else child.send(id);
      };
      child.on("message", (drawn: DrawnPicture) => {
        facts[drawn.id] = drawn.facts;
        next();
      });
      child.on("exit", (code) =>
        code === 0 ? resolve() : reject(new Error(`Drawing stopped with code ${code}.`)),
      );
      next();
    });
  await Promise.all(Array.from({ length: Math.min(PROCESSES, ids.length) }, work));
  return facts;
}

/** Whether the file lies there as it was drawn, and its table knows it. */
function isShipped({ assetId, file, table }: ShippedPicture): boolean {
  const facts = readTable<PictureTable>(table)[assetId];
  return facts !== undefined && existsSync(file) && digest(readFileSync(file)) === facts.sha256;
}

/**
 * Draws what has changed of a family since the last time, in its records or in the drawing code, and writes the
 * facts of the files into the tables that the asset records are made from. With words given, only pictures whose
 * asset id holds one of them are looked at. Tells how many were drawn.
 */
export async function drawFamily(name: string, module: string, words: readonly string[]): Promise<number> {
  const all = await loadFamily(name, module);
  const wanted = words.length
    ? all.filter(({ assetId }) => words.some((word) => assetId.includes(word)))
    : all;
  const code = codeDigest(module);
  const sourceOf = ({ record }: ShippedPicture) => digest(code + JSON.stringify(record));
  const ledger = readTable<Record<string, LedgerRow>>(ledgerPath(name));
  const changed = wanted.filter(
    (picture) => ledger[picture.assetId]?.source !== sourceOf(picture) || !isShipped(picture),
  );
  const listed = new Set(all.map(({ assetId }) => assetId));
  const gone = Object.entries(ledger).filter(([assetId]) => !listed.has(assetId));
  const facts = await drawAll(
    name,
    module,
    changed.map(({ assetId }) => assetId),
  );

  const touched = new Set([...changed, ...gone.map(([, row]) => row!)].map(({ table }) => table));
  for (const table of touched) {
    const own = changed.filter((picture) => picture.table === table);
    await updatePictureTable(
      table,
      Object.fromEntries(own.map(({ assetId }) => [assetId, facts[assetId]!])),
      gone.filter(([, row]) => row!.table === table).map(([assetId]) => assetId),
    );
  }
  for (const [assetId, row] of gone) {
    rmSync(row!.file, { force: true });
    delete ledger[assetId];
  }
  for (const picture of changed) {
    const { assetId, file, table } = picture;
    ledger[assetId] = { source: sourceOf(picture), file, table };
  }
  if (touched.size > 0) writeTable(ledgerPath(name), ledger);
  if (changed.length > 0)
    writeContactSheet(
      name,
      changed.map(({ file }) => file),
    );
  return changed.length;
}
