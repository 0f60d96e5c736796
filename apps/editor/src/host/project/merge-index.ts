import type { ProjectSettings } from "@halvane/shared/model/manifest";
import { keysInOrder, mergeWork } from "./merge-work";
import type { ProjectFileIndex } from "./project-index";

/**
 * Merges the author's changes since `known` into the project's current index, which others may have changed. The
 * result lists the maps that have a file in `mapFiles`.
 */
export function mergeIndex(
  known: ProjectFileIndex,
  own: ProjectFileIndex,
  stored: ProjectFileIndex,
  mapFiles: ReadonlySet<string>,
  onReplaced?: () => void,
): ProjectFileIndex {
  const { id, modifiedAt } = own.manifest;
  const [before, mine, theirs] = [known, own, stored].map(({ manifest }) => ({
    ...manifest,
    id: undefined,
    modifiedAt: undefined,
  }));
  const manifest = { ...own.manifest, ...mergeWork(before, mine, theirs, onReplaced), id, modifiedAt };
  const [startBefore, ownStart, othersStart] = [known, own, stored].map(startOf);
  const [start] = mergeWork(startBefore, ownStart, othersStart, onReplaced)!;
  if (manifest.settings) manifest.settings = { ...manifest.settings, ...start };
  const listed = keysInOrder(known.files.maps, own.files.maps, stored.files.maps);
  const maps = [...new Set([...listed, ...mapFiles])].filter((file) => mapFiles.has(file));
  return { ...own, manifest, files: { ...own.files, maps } };
}

/** Where the game starts, as a list without ids, which is merged as a whole: a position belongs to its map. */
function startOf({ manifest }: ProjectFileIndex) {
  const { startingMapId, startingPosition }: Partial<ProjectSettings> = Object(manifest.settings);
  return [{ startingMapId, startingPosition } as ProjectSettings];
}

export function withoutTime(index: ProjectFileIndex): ProjectFileIndex {
  return { ...index, manifest: { ...index.manifest, modifiedAt: "" } };
}
