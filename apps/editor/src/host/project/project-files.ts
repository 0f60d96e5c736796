import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { PROJECT_SCHEMA_VERSION } from "@halvane/shared/model/engine";
import { type NewEntry, newJsonFile } from "../files/replace-files-together";
import { createIndex, LOCALES_FILE, PROJECT_FILENAME, RECORD_FILES, type RecordKind } from "./project-index";

export interface ProjectFile extends NewEntry {
  /** What the file holds; the same object as long as nothing in it has changed. */
  records: unknown;
}

/** Every file of a checked bundle, the index last. */
export function projectFiles(bundle: ProjectBundle): ProjectFile[] {
  const index = createIndex(bundle);
  const versioned = (content: object) => ({ schemaVersion: PROJECT_SCHEMA_VERSION, ...content });
  const file = (path: string, records: unknown, content = records): ProjectFile => ({
    ...newJsonFile(path, content),
    records,
  });
  return [
    ...bundle.maps.map((map, position) => file(index.files.maps[position]!, map)),
    ...(Object.keys(RECORD_FILES) as RecordKind[]).map((kind) => {
      const entries = entriesOf(bundle, kind);
      return file(RECORD_FILES[kind], entries, versioned({ entries }));
    }),
    file(LOCALES_FILE, bundle.locales, versioned({ locales: bundle.locales })),
    file(PROJECT_FILENAME, index),
  ];
}

function entriesOf(bundle: ProjectBundle, kind: RecordKind): readonly unknown[] {
  if (kind === "visualThemes") return bundle.visualTheme ? [bundle.visualTheme] : [];
  return kind in bundle.database
    ? bundle.database[kind as keyof Omit<ProjectBundle["database"], "schemaVersion">]
    : bundle[kind as "tilesets"];
}
