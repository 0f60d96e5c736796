/*
 * Finds the first executable file with a given name in the PATH folders, in their order.
 */
import { accessSync, constants, statSync } from "node:fs";
import { delimiter, join } from "node:path";

export function isProgram(path: string): boolean {
  try {
    accessSync(path, constants.X_OK);
    // Folders can also pass the check above.
    return statSync(path).isFile();
  } catch {
    return false;
  }
}

export function findOnSearchPath(name: string): string | undefined {
  return (process.env.PATH ?? "")
    .split(delimiter)
    .filter((folder) => folder !== "")
    .map((folder) => join(folder, name))
    .find(isProgram);
}
