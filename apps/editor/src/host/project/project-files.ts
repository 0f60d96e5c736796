import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { PROJECT_SCHEMA_VERSION } from "@halvane/shared/model/engine";
import { type NewEntry, newJsonFile } from "../files/replace-files-together";
import {
  createIndex,
  LOCALES_FILE,
  type ProjectFileIndex,
  RECORD_FILES,
  type RecordKind,
} from "./project-index";

export interface ProjectFile extends NewEntry {
  /** What the file holds; the same object as long as nothing in it has changed. */
  records: unknown;
}

/** Every file of a checked bundle but its index. */
export function recordFiles(bundle: ProjectBundle): ProjectFile[] {
  const { files } = createIndex(bundle);
  const versioned = (content: object) => ({ schemaVersion: PROJECT_SCHEMA_VERSION, ...content });
  const file = (path: string, records: unknown, content = records): ProjectFile => ({
    ...newJsonFile(path, content),
    records,
  });
  return [
    ...bundle.maps.map((map, position) => file(files.maps[position]!, map)),
    ...(Object.keys(RECORD_FILES) as RecordKind[]).map((kind) => {
      const entries = entriesOf(bundle, kind);
      return file(RECORD_FILES[kind], entries, versioned({ entries }));
    }),
    file(LOCALES_FILE, bundle.locales, versioned({ locales: bundle.locales })),
  ];
}

/** Where each of these files lies by an index: in projects of earlier versions, perhaps elsewhere. */
export function recordFilesIn({
  maps,
  locales,
  ...kinds
}: ProjectFileIndex["files"]): (string | undefined)[] {
  return [...maps, ...(Object.keys(RECORD_FILES) as RecordKind[]).map((kind) => kinds[kind]), locales];
}

function entriesOf(bundle: ProjectBundle, kind: RecordKind): readonly unknown[] {
  if (kind === "visualThemes") return bundle.visualTheme ? [bundle.visualTheme] : [];
  return kind in bundle.database
    ? bundle.database[kind as keyof Omit<ProjectBundle["database"], "schemaVersion">]
    : bundle[kind as "tilesets"];
}
