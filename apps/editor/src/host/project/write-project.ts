import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { PROJECT_SCHEMA_VERSION } from "@halvane/shared/model/engine";
import { replaceFilesTogether } from "../files/replace-files-together";
import { createIndex, LOCALES_FILE, PROJECT_FILENAME, RECORD_FILES, type RecordKind } from "./project-index";

/** Writes every file of a checked bundle, the index last; a failure leaves the last saved state. */
export async function writeProject(rootPath: string, bundle: ProjectBundle): Promise<void> {
  const index = createIndex(bundle);
  const file = (path: string, content: unknown) => ({ path, content });
  const versioned = (content: object) => ({ schemaVersion: PROJECT_SCHEMA_VERSION, ...content });
  await replaceFilesTogether(rootPath, [
    ...bundle.maps.map((map, position) => file(index.files.maps[position]!, map)),
    ...(Object.keys(RECORD_FILES) as RecordKind[]).map((kind) =>
      file(RECORD_FILES[kind], versioned({ entries: entriesOf(bundle, kind) })),
    ),
    file(LOCALES_FILE, versioned({ locales: bundle.locales })),
    file(PROJECT_FILENAME, index),
  ]);
}

function entriesOf(bundle: ProjectBundle, kind: RecordKind): readonly unknown[] {
  if (kind === "visualThemes") return bundle.visualTheme ? [bundle.visualTheme] : [];
  return kind in bundle.database
    ? bundle.database[kind as keyof Omit<ProjectBundle["database"], "schemaVersion">]
    : bundle[kind as "tilesets"];
}
