import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { asParsed, parseProject } from "../core/parse-project";
import { hasOnlyAssetsInPlay } from "../visual/assets/assets-at-start";
import type { RecordsInPlay } from "./records-in-play";
import { isSealed } from "./seal";
import { withWholeTiles } from "./tiles-for-play";

/** Reads the records of a game. Those that are not as they were built are checked first, which takes long. */
export async function readRecords(file: ArrayBuffer): Promise<ProjectBundle> {
  const bytes = new Uint8Array(file);
  const sealed = isSealed(bytes);
  const data: unknown = JSON.parse(new TextDecoder().decode(bytes));
  if (!(await sealed)) return parseProject(data);
  const records = data as RecordsInPlay;
  const bundle = { ...records, tilesets: records.tilesets.map(withWholeTiles) };
  hasOnlyAssetsInPlay(bundle);
  return asParsed(bundle);
}
