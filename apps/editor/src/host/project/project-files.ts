import { type ProjectBundle, ProjectBundleSchema } from "@halvane/shared/model/bundle";
import { PROJECT_SCHEMA_VERSION } from "@halvane/shared/model/engine";
import { type NewEntry, newJsonFile } from "../files/replace-files-together";
import {
  createIndex,
  LOCALES_FILE,
  type ProjectFileIndex,
  RECORD_FILES,
  RECORD_KINDS,
  type RecordKind,
} from "./project-index";

export interface ProjectFile extends NewEntry {
  /** The file's records; the same object as long as nothing in it has changed. */
  records: unknown;
}

/** Returns every file of a validated bundle except its index. */
export function recordFiles(bundle: ProjectBundle): ProjectFile[] {
  const { files } = createIndex(bundle);
  return [
    ...bundle.maps.map((map, position) => projectFile(files.maps[position]!, map)),
    ...RECORD_KINDS.map((kind) => projectFile(RECORD_FILES[kind], entriesOf(bundle, kind))),
    projectFile(LOCALES_FILE, bundle.locales),
  ];
}

export function projectFile(path: string, records: unknown): ProjectFile {
  const schemaVersion = PROJECT_SCHEMA_VERSION;
  const list = Array.isArray(records) ? { schemaVersion, entries: records } : records;
  return {
    ...newJsonFile(path, path === LOCALES_FILE ? { schemaVersion, locales: records } : list),
    records,
  };
}

/**
 * Builds a bundle from stored records without validating them. Records that aren't fields of the bundle itself go
 * into its database.
 */
export function bundleOf(
  manifest: ProjectBundle["manifest"],
  maps: readonly unknown[],
  { visualThemes, ...lists }: Record<RecordKind, unknown[]>,
  locales: unknown,
) {
  const kinds = Object.entries(lists);
  const own = kinds.filter(([kind]) => kind in ProjectBundleSchema.shape);
  const database = Object.fromEntries(kinds.filter((list) => !own.includes(list)));
  return {
    manifest,
    maps,
    ...Object.fromEntries(own),
    visualTheme: visualThemes[0],
    database: { schemaVersion: PROJECT_SCHEMA_VERSION, ...database },
    locales,
  };
}

/**
 * Returns the paths of the record files that an index names. Earlier versions of the editor may have stored them
 * elsewhere.
 */
export function recordFilesIn({ maps, locales, ...kinds }: ProjectFileIndex["files"]) {
  return [...maps, ...RECORD_KINDS.map((kind) => kinds[kind]), locales];
}

function entriesOf(bundle: ProjectBundle, kind: RecordKind): readonly unknown[] {
  if (kind === "visualThemes") return bundle.visualTheme ? [bundle.visualTheme] : [];
  return kind in bundle.database
    ? bundle.database[kind as keyof Omit<ProjectBundle["database"], "schemaVersion">]
    : bundle[kind as "tilesets"];
}
