import { readdir } from "node:fs/promises";

/** Files that operating systems add to folders and USB sticks. */
const HIDDEN_BY_SYSTEMS =
  /^(\.DS_Store|desktop\.ini|Thumbs\.db|System Volume Information|\$RECYCLE\.BIN|\.Spotlight-V100|\.fseventsd|\.TemporaryItems|\.DocumentRevisions-V100|\.Trash.*|\._.*)$/;

/**
 * On disks formatted for other systems, macOS creates a companion "._hero.png" beside each "hero.png", and moves and
 * deletes it with the file.
 */
export const isCompanion = (name: string): boolean => name.startsWith("._");

/** Returns the names in a folder, without the hidden files that operating systems add. */
export async function visibleNames(folder: string): Promise<string[]> {
  return (await readdir(folder)).filter((name) => !HIDDEN_BY_SYSTEMS.test(name));
}
