import { isDeepStrictEqual } from "node:util";
import { isRecord } from "@halvane/shared/model/is-record";
import type { ProjectManifest } from "@halvane/shared/model/manifest";
import type { ProjectFileIndex } from "./project-index";

interface JoinedIndex {
  /** Without a time. */
  index: ProjectFileIndex;
  /** Author and others have changed the same field, and the author's value stands. */
  replacesOthersWork: boolean;
}

/**
 * Puts what the author has changed since `known` into the index that lies in the project, which others may have changed
 * meanwhile. Each map with a file in `mapFiles` stays, unless the author has deleted it.
 */
export function joinIndex(
  known: ProjectFileIndex,
  own: ProjectFileIndex,
  stored: ProjectFileIndex,
  mapFiles: ReadonlySet<string>,
): JoinedIndex {
  const [before, ownManifest, storedManifest] = [known, own, stored].map(
    (index) => withoutTime(index).manifest,
  );
  const manifest = joinValues(before, ownManifest, storedManifest) as ProjectManifest;
  const deleted = new Set(mapsDeletedSince(known, own));
  const hasOwnOrder = !isDeepStrictEqual(known.files.maps, own.files.maps);
  const inOrder = (hasOwnOrder ? [own, stored] : [stored, own]).flatMap(({ files }) => files.maps);
  const maps = [...new Set([...inOrder, ...mapFiles])].filter(
    (file) => mapFiles.has(file) && !deleted.has(file),
  );
  return {
    index: { ...own, manifest, files: { ...own.files, maps } },
    replacesOthersWork: !isDeepStrictEqual(manifest, joinValues(before, storedManifest, ownManifest)),
  };
}

export function mapsDeletedSince(known: ProjectFileIndex, own: ProjectFileIndex): string[] {
  return known.files.maps.filter((file) => !own.files.maps.includes(file));
}

export function withoutTime(index: ProjectFileIndex): ProjectFileIndex {
  return { ...index, manifest: { ...index.manifest, modifiedAt: "" } };
}

/** Field by field; where both have changed one, the first wins. */
function joinValues(before: unknown, first: unknown, second: unknown): unknown {
  if (isDeepStrictEqual(before, first)) return second;
  if (isDeepStrictEqual(before, second) || !isRecord(before) || !isRecord(first) || !isRecord(second)) {
    return first;
  }
  const fields = Object.keys({ ...first, ...second });
  return Object.fromEntries(
    fields.map((field) => [field, joinValues(before[field], first[field], second[field])]),
  );
}
