import { hasOwnCommands } from "@halvane/shared/events/placeholder-reply";
import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { EventChoice } from "@halvane/shared/model/commands";
import type { Database } from "@halvane/shared/model/database";
import type { ProjectManifest } from "@halvane/shared/model/manifest";

/** Replaces names that players never see. */
export const NAMELESS = "-";
/** Database lists whose descriptions players see. */
const DESCRIBED = new Set(["items", "skills", "quests"]);

/** Removes the author's notes and the translations: games show neither. */
export function withWordsForPlay(bundle: ProjectBundle): ProjectBundle {
  return {
    ...bundle,
    manifest: manifestForPlay(bundle.manifest),
    database: databaseForPlay(bundle.database),
    audio: bundle.audio.map((entry) => ({ ...entry, notes: "" })),
    locales: {},
  };
}

/** Removes the project's name, which is private: players see only the game's title. */
export function manifestForPlay(manifest: ProjectManifest): ProjectManifest {
  return { ...manifest, projectName: NAMELESS };
}

/**
 * Removes what only helps the author: all tags except the one that marks doors, and the origin of the author's own
 * files, which can be out of date after a file was replaced. The credits of third-party files stay.
 */
export function assetForPlay(asset: Asset): Asset {
  const tags = asset.tags.filter((tag) => tag === "door");
  if (asset.source === "third-party") return { ...asset, tags };
  const { licenseId: _license, sha256: _digest, ...metadata } = asset.metadata;
  return { ...asset, tags, source: "imported", metadata };
}

/**
 * Removes the texts of comments and the placeholders after choices from events. The comment commands themselves stay.
 */
export function eventsForPlay<Events>(events: Events): Events {
  const text = JSON.stringify(events, (_key, part) => {
    if (part?.type === "comment") return { ...part, text: "" };
    if (part?.type !== "showChoices") return part;
    const choices: EventChoice[] = part.choices;
    return {
      ...part,
      choices: choices.map((choice) => (hasOwnCommands(choice) ? choice : { ...choice, commands: [] })),
    };
  });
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
