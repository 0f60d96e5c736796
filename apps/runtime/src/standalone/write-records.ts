import { createHash } from "node:crypto";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { type RecordsInPlay, recordsInPlay } from "./records-in-play";
import { sealOf } from "./seal";

/** Writes a build's records, in pieces; `readRecords` reads them. */
export function* writtenRecords(bundle: ProjectBundle): Generator<string> {
  const hash = createHash("sha256");
  for (const piece of compactText(recordsInPlay(bundle))) {
    hash.update(piece);
    yield piece;
  }
  yield sealOf(hash.digest("hex"));
}

/**
 * Writes map by map, because one string for many large maps would exceed the maximum length. The closing brace comes
 * with the seal.
 */
function* compactText({ maps, ...records }: RecordsInPlay): Generator<string> {
  yield plainText(records).slice(0, -1);
  let separator = ',"maps":[';
  for (const map of maps) {
    yield separator + plainText(map);
    separator = ",";
  }
  yield "]";
}

/** Escapes all non-ASCII characters: browsers parse pure ASCII several times faster. */
function plainText(value: unknown): string {
  const written = (letter: string) => `\\u${letter.charCodeAt(0).toString(16).padStart(4, "0")}`;
  return JSON.stringify(value).replace(/[^\0-\x7f]/g, written);
}
