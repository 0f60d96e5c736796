import { readFile } from "node:fs/promises";
import path from "node:path";
import { HalvError } from "@halvane/shared/model/halv-error";
import { parseJson } from "./file-text";
import { aboutVersions } from "./joined-versions";
import { type OnCells, readLargeJson } from "./large-json";
import { readRecordList } from "./record-list";
import { regularFileSize } from "./regular-file";

const LARGE_FILE_BYTES = 4 * 1024 * 1024;

export async function readJson(filePath: string, onCells?: OnCells): Promise<unknown> {
  try {
    return (await regularFileSize(filePath)) > LARGE_FILE_BYTES
      ? ((await readRecordList(filePath)) ?? (await readLargeJson(filePath, onCells)))
      : parseJson(await readFile(filePath, "utf8"));
  } catch (error) {
    const versions = error instanceof SyntaxError && (await aboutVersions(filePath));
    if (versions) throw versions;
    const failure = new HalvError(
      "INVALID_PROJECT",
      `Could not read ${path.basename(filePath)}.`,
      "Restore a backup or correct the damaged JSON file.",
      error instanceof Error ? error.message : String(error),
    );
    failure.cause = error;
    throw failure;
  }
}
