import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { parseProject } from "../core/parse-project";
import { type RecordsInPlay, readRecordsInPlay } from "./records-in-play";
import { isSealed } from "./seal";

/** Reads a game's records. Records that were changed since the build are validated first, which is slow. */
export async function readRecords(file: ArrayBuffer): Promise<ProjectBundle> {
  const bytes = new Uint8Array(file);
  const sealed = isSealed(bytes);
  const data: unknown = JSON.parse(new TextDecoder().decode(bytes));
  return (await sealed) ? readRecordsInPlay(data as RecordsInPlay) : parseProject(data);
}
