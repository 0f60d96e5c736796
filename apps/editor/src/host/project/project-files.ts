import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { PROJECT_SCHEMA_VERSION } from "@halvane/shared/model/engine";
import { type NewEntry, newJsonFile } from "../files/replace-files-together";
import { createIndex, LOCALES_FILE, PROJECT_FILENAME, RECORD_FILES, type RecordKind } from "./project-index";

/** Every file of a checked bundle, the index last. */
export function projectFiles(bundle: ProjectBundle): NewEntry[] {
  const index = createIndex(bundle);
  const versioned = (content: object) => ({ schemaVersion: PROJECT_SCHEMA_VERSION, ...content });
  return [
    ...bundle.maps.map((map, position) => newJsonFile(index.files.maps[position]!, map)),
    ...(Object.keys(RECORD_FILES) as RecordKind[]).map((kind) =>
      newJsonFile(RECORD_FILES[kind], versioned({ entries: entriesOf(bundle, kind) })),
    ),
    newJsonFile(LOCALES_FILE, versioned({ locales: bundle.locales })),
    newJsonFile(PROJECT_FILENAME, index),
  ];
}

function entriesOf(bundle: ProjectBundle, kind: RecordKind): readonly unknown[] {
  if (kind === "visualThemes") return bundle.visualTheme ? [bundle.visualTheme] : [];
  return kind in bundle.database
    ? bundle.database[kind as keyof Omit<ProjectBundle["database"], "schemaVersion">]
    : bundle[kind as "tilesets"];
}
