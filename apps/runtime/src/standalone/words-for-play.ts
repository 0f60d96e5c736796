import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { Database } from "@halvane/shared/model/database";
import type { ProjectManifest } from "@halvane/shared/model/manifest";

/** In place of a name that no player reads. */
export const NAMELESS = "-";
/** Lists of the database whose descriptions players read. */
const DESCRIBED = new Set(["items", "skills", "quests"]);

/** The project without what its author has written for himself, and without translations, which no game shows. */
export function withWordsForPlay(bundle: ProjectBundle): ProjectBundle {
  return {
    ...bundle,
    manifest: manifestForPlay(bundle.manifest),
    database: databaseForPlay(bundle.database),
    audio: bundle.audio.map((entry) => ({ ...entry, notes: "" })),
    locales: {},
  };
}

/** Players know the game by its title. What its author called the project is nobody's business. */
export function manifestForPlay(manifest: ProjectManifest): ProjectManifest {
  return { ...manifest, projectName: NAMELESS };
}

/**
 * Doors are known by their tag; all others help the author to find his files. A record still says where its first file came
 * from when another has taken its place; only what it says of others' work has been written on purpose.
 */
export function assetForPlay(asset: Asset): Asset {
  const tags = asset.tags.filter((tag) => tag === "door");
  if (asset.source === "third-party") return { ...asset, tags };
  const { licenseId: _license, sha256: _digest, ...metadata } = asset.metadata;
  return { ...asset, tags, source: "imported", metadata };
}

/** Events as they are, though their comments say nothing. */
export function withoutComments<Events>(events: Events): Events {
  const text = JSON.stringify(events, (_key, part) =>
    part?.type === "comment" ? { ...part, text: "" } : part,
  );
  return JSON.parse(text);
}

function databaseForPlay(database: Database): Database {
  const lists = Object.entries(database).map(([kind, records]) => {
    if (!Array.isArray(records)) return [kind, records];
    return [kind, records.map((record) => recordForPlay(record, DESCRIBED.has(kind)))];
  });
  return Object.fromEntries(lists);
}

function recordForPlay(record: object, isDescribed: boolean): object {
  return {
    ...record,
    ...("notes" in record && { notes: "" }),
    ...("description" in record && !isDescribed && { description: "" }),
  };
}
