import { readFile } from "node:fs/promises";
import path from "node:path";
import { HalvError } from "@halvane/shared/model/halv-error";
import { parseJson } from "./file-text";
import { aboutVersions, UnjoinedVersions } from "./joined-versions";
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

/**
 * For a file that is about to be replaced; answers nothing when it is damaged or gone. Two versions that wait to be joined
 * are a failure: whatever took their place would decide for one side.
 */
export async function readJoined(filePath: string): Promise<unknown> {
  return readJson(filePath).catch((failure) => {
    if (failure instanceof UnjoinedVersions) throw failure;
  });
}
