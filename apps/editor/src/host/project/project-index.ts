/*
 * Builds the index that lists a project's data files, and reads parts of a stored one back.
 * `createIndex` combines the bundle's manifest with the paths from `RECORD_FILES` and with map
 * paths derived from the map ids. `ProjectFileIndexSchema` describes the same shape for stored
 * indexes, but also accepts those that lack the later kinds. `readStoredState` checks only the
 * manifest's id and time, so it can still answer for an index that the full schema refuses.
 */
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { PROJECT_SCHEMA_VERSION } from "@halvane/shared/model/engine";
import { ProjectManifestSchema } from "@halvane/shared/model/manifest";
import { z } from "zod";
import { readJson } from "../files/read-json";

export const PROJECT_FILENAME = "project.halv";
export const INDEX_EXTENSION = ".halv";

/** The file of each record kind, in the order of the index. */
export const RECORD_FILES = {
  tilesets: "data/tilesets.json",
  assets: "data/assets.json",
  animations: "data/animations.json",
  mapStamps: "data/map-stamps.json",
  visualThemes: "gui/visual-themes.json",
  actors: "data/actors.json",
  enemies: "data/enemies.json",
  troops: "data/troops.json",
  elements: "data/elements.json",
  formations: "data/formations.json",
  battleAnimations: "data/battle-animations.json",
  skills: "data/skills.json",
  items: "data/items.json",
  statusEffects: "data/states.json",
  quests: "data/quests.json",
  switches: "data/switches.json",
  variables: "data/variables.json",
  commonEvents: "events/common-events.json",
  gui: "gui/layouts.json",
  audio: "data/audio.json",
  plugins: "plugins/installed.json",
} as const;
export type RecordKind = keyof typeof RECORD_FILES;
export const RECORD_KINDS = Object.keys(RECORD_FILES) as RecordKind[];

export const LOCALES_FILE = "data/locales.json";

const filePath = z.string().min(1);
/** Projects written before these kinds existed have no file for them. */
const laterFilePath = filePath.optional();

export const ProjectFileIndexSchema = z.object({
  schemaVersion: z.literal(PROJECT_SCHEMA_VERSION),
  manifest: ProjectManifestSchema,
  files: z.object({
    maps: z.array(filePath),
    tilesets: filePath,
    assets: filePath,
    animations: laterFilePath,
    mapStamps: laterFilePath,
    visualThemes: laterFilePath,
    actors: filePath,
    enemies: filePath,
    troops: laterFilePath,
    elements: laterFilePath,
    formations: laterFilePath,
    battleAnimations: laterFilePath,
    skills: filePath,
    items: filePath,
    statusEffects: filePath,
    quests: filePath,
    switches: filePath,
    variables: filePath,
    commonEvents: filePath,
    gui: filePath,
    audio: filePath,
    plugins: laterFilePath,
    locales: laterFilePath,
  }),
});
export type ProjectFileIndex = z.infer<typeof ProjectFileIndexSchema>;

const StoredStateSchema = z.object({ manifest: z.object({ id: z.string(), modifiedAt: z.string() }) });
export type StoredState = z.infer<typeof StoredStateSchema>["manifest"];

/** Returns the id and the time in an index; undefined if it can't be read. */
export async function readStoredState(indexPath: string): Promise<StoredState | undefined> {
  // A failed read becomes undefined, which the schema below then refuses without throwing. The
  // caller gets the same undefined for a failed read and for an index without an id or a time.
  const index = await readJson(indexPath).catch(() => undefined);
  return StoredStateSchema.safeParse(index).data?.manifest;
}

export function createIndex(bundle: ProjectBundle): ProjectFileIndex {
  return {
    schemaVersion: PROJECT_SCHEMA_VERSION,
    manifest: bundle.manifest,
    files: { maps: mapFiles(bundle.maps.map((map) => map.id)), ...RECORD_FILES, locales: LOCALES_FILE },
  };
}

/**
 * Two maps never share a file, even if their ids are equal or differ only in case, which some file systems ignore:
 * the later one gets a number.
 */
function mapFiles(mapIds: readonly string[]): string[] {
  const taken = new Set<string>();
  // Ids that belong to some map are never given out as numbered names. With the ids map-cave,
  // map-cave, Map-Cave and map-cave-2, the second map skips map-cave-2 and becomes map-cave-3, the
  // third becomes Map-Cave-4, and the last one keeps its own name.
  const reserved = new Set(mapIds.map((id) => id.toLowerCase()));
  return mapIds.map((id) => {
    let name = id;
    for (let number = 2; taken.has(name.toLowerCase()); number += 1) {
      const numbered = `${id}-${number}`;
      // If the numbered name is reserved, `name` stays as it was. It is still taken, so the loop
      // goes on to the next number.
      if (!reserved.has(numbered.toLowerCase())) name = numbered;
    }
    taken.add(name.toLowerCase());
    return `maps/${name}.json`;
  });
}
