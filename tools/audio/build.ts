import { existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { dirname } from "node:path";
import { fileURLToPath } from "node:url";
import { codeDigest } from "../art/drawing/code-digest";
import { digest, ledgerPath, readTable, writeTable } from "../art/drawing/shipped-picture";
import { type ShippedSound, shippedSounds } from "./shipped-sounds";
import { encodeWav } from "./wav";

/** Digests of a sound's source and of its file. */
interface LedgerRow {
  readonly source: string;
  readonly file: string;
  readonly sha256: string;
}

const LEDGER = ledgerPath("audio");

const isAsPlayed = ({ file, sha256 }: LedgerRow) => existsSync(file) && digest(readFileSync(file)) === sha256;

/**
 * Returns a function that computes the digest of a sound's code and record. Caches the digest of each code file,
 * because several sounds use the same ones.
 */
function createSourceOf(): (sound: ShippedSound) => string {
  const programs = new Map<string, string>();
  return ({ programs: names, record }) => {
    const code = names.map((name) => {
      const known = programs.get(name) ?? codeDigest(fileURLToPath(new URL(name, import.meta.url)));
      programs.set(name, known);
      return known;
    });
    return digest(JSON.stringify([code, record]));
  };
}

/**
 * Renders all shipped sounds whose record, score or code has changed since the last run, and returns their number.
 * With `words`, only includes sounds whose asset id contains one of them.
 */
export function writeShippedAudio(words: readonly string[]): number {
  const all = shippedSounds();
  const ledger = readTable<Record<string, LedgerRow>>(LEDGER);
  const sourceOf = createSourceOf();
  let count = 0;
  for (const sound of all) {
    const { assetId, file, play } = sound;
    if (words.length > 0 && !words.some((word) => assetId.includes(word))) continue;
    const source = sourceOf(sound);
    const known = ledger[assetId];
    if (known?.source === source && known.file === file && isAsPlayed(known)) continue;
    const content = encodeWav(play());
    mkdirSync(dirname(file), { recursive: true });
    writeFileSync(file, content);
    ledger[assetId] = { source, file, sha256: digest(content) };
    // Saved after each sound, so that an interrupted run can continue.
    writeTable(LEDGER, ledger);
    count++;
  }
  const listed = new Set(all.map(({ assetId }) => assetId));
  const files = new Set(all.map(({ file }) => file));
  const gone = Object.entries(ledger).filter(([assetId]) => !listed.has(assetId));
  for (const [assetId, row] of gone) {
    if (!files.has(row!.file)) rmSync(row!.file, { force: true });
    delete ledger[assetId];
  }
  if (gone.length > 0) writeTable(LEDGER, ledger);
  return count;
}
