import type { AnimationClip } from "@halvane/shared/model/animations";
import type { Asset } from "@halvane/shared/model/assets";
import { isRecord } from "@halvane/shared/model/is-record";
import { tilesetFollower } from "./follow-tilesets";
import { mergeIndex } from "./merge-index";
import { mergeMap } from "./merge-map";
import { mergeWork, type Versions } from "./merge-work";
import { PROJECT_FILENAME, type ProjectFileIndex, RECORD_FILES } from "./project-index";
import { renumberFrames } from "./renumber-frames";

/** The records of a project's files by path. */
export type RecordsByFile = ReadonlyMap<string, unknown>;

export const filesIn = (...projects: RecordsByFile[]) => [
  ...new Set(projects.flatMap((files) => [...files.keys()])),
];

export const isMap = (records: unknown) => isRecord(records) && "layers" in records;
export const isIndex = (records: unknown) => isRecord(records) && "manifest" in records;

/**
 * Numbers the frames in all versions of the clips or battle animations as on the merged sheets. One author may have
 * replaced a sheet by a wider one while another added animations. If a version is damaged, all keep their numbers: with
 * only some of them renumbered, every frame would count as changed.
 */
export function withSameFrames(file: string, versions: Versions, assets: Versions): Versions {
  if (file !== RECORD_FILES.animations && file !== RECORD_FILES.battleAnimations) return versions;
  try {
    const merged = mergeWork(...assets) as Asset[];
    return versions.map((animations, index) =>
      renumberFrames(animations as AnimationClip[], assets[index] as Asset[], merged),
    ) as Versions;
  } catch {
    return versions;
  }
}

/**
 * Merges one file; of the index, only the project settings. A project has only one theme, so the theme file is merged as
 * a record, not as a list.
 */
export function mergeFile(
  file: string,
  before: unknown,
  own: unknown,
  others: unknown,
  onReplaced?: (replaced: unknown) => void,
  added?: unknown,
): unknown {
  if (added === undefined && [before, own, others].every(isMap))
    return mergeMap(before, own, others, onReplaced);
  if ([before, own, others].every(isIndex)) {
    const [was, mine, theirs] = [before, own, others] as ProjectFileIndex[];
    return { ...mine, manifest: mergeIndex(was!, mine!, theirs!, new Set()).manifest };
  }
  if (file !== RECORD_FILES.visualThemes) return mergeWork(before, own, others, onReplaced, added);
  const [was, mine, theirs] = [before, own, others].map((themes) =>
    Array.isArray(themes) ? themes[0] : themes,
  );
  return mergeWork(was, mine, theirs, onReplaced) === mine ? own : others;
}

export function mergeFiles(
  before: RecordsByFile,
  own: RecordsByFile,
  others: RecordsByFile,
  added?: unknown,
): RecordsByFile {
  const versionsOf = (file: string) => [before, own, others].map((files) => files.get(file)) as Versions;
  const assets = versionsOf(RECORD_FILES.assets);
  const followTilesets = tilesetFollower(versionsOf(RECORD_FILES.tilesets));
  const join = (file: string) => {
    const versions = followTilesets(withSameFrames(file, versionsOf(file), assets));
    return mergeFile(file, ...versions, undefined, added);
  };
  const joined = new Map(
    filesIn(before, own, others)
      .map((file) => [file, join(file)] as const)
      .filter(([, records]) => records !== undefined),
  );
  const indexes = [before, own, others].map((files) => files.get(PROJECT_FILENAME) as ProjectFileIndex);
  const maps = indexes.flatMap(({ files }) => files.maps).filter((file) => joined.has(file));
  const [was, mine, theirs] = indexes as [ProjectFileIndex, ProjectFileIndex, ProjectFileIndex];
  return joined.set(PROJECT_FILENAME, mergeIndex(was, mine, theirs, new Set(maps)));
}
