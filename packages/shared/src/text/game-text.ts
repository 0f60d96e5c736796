/*
 * Gathers the texts an author wrote into a project as one flat list of keyed entries, and measures
 * a language's catalogue against that list. Record fields get keys built from ids, while lines in
 * event commands use their own wording as the key. The collectors share one entries array and one
 * set of taken keys, which push fills together, so the first place a key turns up decides its
 * context and kind. The order of the walk through the bundle therefore matters.
 */
import type { ProjectBundle } from "../model/bundle";
import type { EventCommand } from "../model/commands";
import type { Catalogues } from "./translation";

export type GameTextKind = "name" | "description" | "objective" | "dialogue" | "choice";

/** A text written by the author that can be translated. */
export interface GameTextEntry {
  key: string;
  source: string;
  /** The place where the text is used, to help translators. */
  context: string;
  kind: GameTextKind;
}

export interface GameTextReview {
  locale: string;
  translated: number;
  total: number;
  /** Keys of translations whose text no longer exists in the project. */
  stale: string[];
}

/**
 * The wording is the key, so equal lines share one translation. Editing a line gives it a new key,
 * and a translation stored under the old one turns stale once no text uses that wording.
 */
export function freeTextKey(source: string): string {
  return `text:${source}`;
}

/**
 * The key doesn't depend on the wording, so a renamed record keeps its translation: "item",
 * "item-potion" and "name" give "item.item-potion.name".
 */
export function recordTextKey(collection: string, id: string, field: string): string {
  return `${collection}.${id}.${field}`;
}

/**
 * Blank texts and keys already taken are dropped without notice. The source is trimmed only for
 * the test and is stored with its spaces.
 */
function push(entries: GameTextEntry[], taken: Set<string>, entry: GameTextEntry): void {
  if (entry.source.trim() === "" || taken.has(entry.key)) return;
  taken.add(entry.key);
  entries.push(entry);
}

/**
 * Walks the commands depth first and appends to the caller's entries and taken instead of
 * returning a list. Command types without a case add nothing, so a new command with visible text
 * needs its own case here.
 */
export function collectFromCommands(
  commands: readonly EventCommand[],
  context: string,
  entries: GameTextEntry[],
  taken: Set<string>,
): void {
  // The kind isn't part of the key: a word met first as dialogue and later as a choice stays one
  // "dialogue" entry.
  const add = (source: string, kind: GameTextKind, place = "") =>
    push(entries, taken, { key: freeTextKey(source), source, context: context + place, kind });
  // Passes on the bare context, so a line inside a choice's branch isn't marked " / choice".
  const nested = (list: readonly EventCommand[]) => collectFromCommands(list, context, entries, taken);

  for (const command of commands) {
    switch (command.type) {
      case "showText":
        add(command.text, "dialogue");
        add(command.speaker, "name", " / speaker");
        break;
      case "showChoices":
        add(command.prompt, "dialogue");
        for (const choice of command.choices) {
          add(choice.text, "choice", " / choice");
          nested(choice.commands);
        }
        break;
      case "scrollingText":
        for (const line of command.lines) add(line, "dialogue");
        break;
      case "changeName":
        add(command.name, "name", " / new name");
        break;
      case "openShop":
        add(command.title, "name", " / shop");
        break;
      case "conditional":
        nested(command.thenCommands);
        nested(command.elseCommands);
        break;
      case "loop":
      case "whileLoop":
        nested(command.commands);
        break;
    }
  }
}

interface NamedRecord {
  id: string;
  name: string;
  description?: string;
}

/** Collects all translatable texts of a project, each key once, in the order shown to translators. */
export function collectGameText(bundle: ProjectBundle): GameTextEntry[] {
  const { manifest, database } = bundle;
  const entries: GameTextEntry[] = [];
  const taken = new Set<string>();

  const addField = (collection: string, id: string, field: string, source: string, context: string) =>
    push(entries, taken, {
      key: recordTextKey(collection, id, field),
      source,
      context,
      kind: field === "description" ? "description" : "name",
    });
  const addRecord = (collection: string, label: string, record: NamedRecord) => {
    const context = `${label} / ${record.name}`;
    addField(collection, record.id, "name", record.name, context);
    // A record without a description yields "", which push drops.
    addField(collection, record.id, "description", record.description ?? "", `${context} / description`);
  };

  addField("project", "manifest", "gameTitle", manifest.gameTitle, "Project / title");

  // The first string becomes part of the stored keys, so changing it detaches existing
  // translations. The label appears only in the context.
  const collections: [collection: string, label: string, records: readonly NamedRecord[]][] = [
    ["actor", "Actors", database.actors],
    ["enemy", "Enemies", database.enemies],
    ["skill", "Skills", database.skills],
    ["item", "Items", database.items],
    ["status", "Status effects", database.statusEffects],
    ["troop", "Troops", database.troops],
  ];
  for (const [collection, label, records] of collections) {
    for (const record of records) addRecord(collection, label, record);
  }

  for (const quest of database.quests) {
    addRecord("quest", "Quests", quest);
    for (const objective of quest.objectives) {
      // Goes straight to push because addField can't give the kind "objective". The key leaves out
      // the quest, so objectives need ids that differ across quests to get separate entries.
      push(entries, taken, {
        key: recordTextKey("objective", objective.id, "description"),
        source: objective.description,
        context: `Quests / ${quest.name} / objective`,
        kind: "objective",
      });
    }
  }
  for (const { id, name } of manifest.settings.equipSlots) {
    addField("equipSlot", id, "name", name, `Equipment slots / ${name}`);
  }
  for (const { id, name } of database.elements) addField("element", id, "name", name, `Elements / ${name}`);

  for (const map of bundle.maps) {
    addField("map", map.id, "name", map.name, `Maps / ${map.name}`);
    for (const event of map.events) {
      event.pages.forEach((page, index) => {
        // Pages are numbered from 1, and only when the event has several.
        const place = event.pages.length > 1 ? ` / page ${index + 1}` : "";
        collectFromCommands(page.commands, `${map.name} / ${event.name}${place}`, entries, taken);
      });
    }
  }
  for (const event of bundle.commonEvents) {
    collectFromCommands(event.commands, `Common events / ${event.name}`, entries, taken);
  }
  // Stamps come last, so a line that also occurs on a map keeps the map's context.
  for (const stamp of bundle.mapStamps) {
    for (const event of stamp.events) {
      for (const page of event.pages) {
        collectFromCommands(page.commands, `Rooms / ${stamp.name} / ${event.name}`, entries, taken);
      }
    }
  }
  return entries;
}

/**
 * Counts how many texts are translated into a language, and lists stale translations. Pass `entries` if you already
 * have them.
 */
export function reviewGameText(
  bundle: ProjectBundle,
  catalogues: Catalogues,
  locale: string,
  entries = collectGameText(bundle),
): GameTextReview {
  // The own-property test stops a locale such as "constructor" from finding an inherited member. A
  // language without a catalogue gets an empty table, hence no translated and no stale texts.
  const table = Object.hasOwn(catalogues, locale) ? catalogues[locale]! : {};
  const keys = new Set(entries.map((entry) => entry.key));
  // A blank translation doesn't count here, although resolveMessage would use it. If its key is
  // still in use, it isn't stale either.
  const isTranslated = (key: string) => Object.hasOwn(table, key) && table[key]!.trim() !== "";
  return {
    locale,
    translated: entries.filter((entry) => isTranslated(entry.key)).length,
    total: entries.length,
    stale: Object.keys(table).filter((key) => !keys.has(key)),
  };
}
