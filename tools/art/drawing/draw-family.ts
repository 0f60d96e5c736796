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

/** Uses a quarter of the cores, because other programs may be running. */
const PROCESSES = Math.ceil(availableParallelism() / 4);
const WORKER = fileURLToPath(new URL("./picture-worker.ts", import.meta.url));

interface DrawnPicture {
  readonly id: string;
  readonly facts: PictureFacts;
}

/** The digest of a picture's code and record, and the paths of its file and metadata table. */
interface LedgerRow {
  readonly source: string;
  readonly file: string;
  readonly table: string;
}

/** Draws pictures in parallel. Each process takes the next picture when it is free. */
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

/** Whether the file is unchanged since it was drawn, and its metadata is in the table. */
function isShipped({ assetId, file, table }: ShippedPicture): boolean {
  const facts = readTable<PictureTable>(table)[assetId];
  return facts !== undefined && existsSync(file) && digest(readFileSync(file)) === facts.sha256;
}

/**
 * Draws the pictures of a family whose record or code has changed since the last run, and writes the metadata of the
 * files. Returns the number of drawn pictures. With `words`, only includes pictures whose asset id contains one of
 * them.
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
