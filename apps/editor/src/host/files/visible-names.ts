import { readdir } from "node:fs/promises";

/** Systems put these into folders and on sticks by themselves. */
const HIDDEN_BY_SYSTEMS =
  /^(\.DS_Store|desktop\.ini|Thumbs\.db|System Volume Information|\$RECYCLE\.BIN|\.Spotlight-V100|\.fseventsd|\.TemporaryItems|\.DocumentRevisions-V100|\.Trash.*|\._.*)$/;

/** On disks of other systems, macOS keeps a "._hero.png" beside each "hero.png", and makes, moves and deletes it along. */
export const isCompanion = (name: string): boolean => name.startsWith("._");

/** What lies in a folder as its author sees it. */
export async function visibleNames(folder: string): Promise<string[]> {
  return (await readdir(folder)).filter((name) => !HIDDEN_BY_SYSTEMS.test(name));
}
