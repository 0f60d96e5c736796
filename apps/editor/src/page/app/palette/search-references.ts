import { isDeferredAudio } from "@halvane/runtime/loading/assets-in-play";
import { visitCommands } from "@halvane/shared/events/visit-commands";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { EventCondition } from "@halvane/shared/model/conditions";
import { isolateBidi } from "@halvane/shared/text/isolate-bidi";
import { commandLists, nameLookup } from "../../events/commands/command-records";
import { describeCommand } from "../../events/commands/describe-command";
import { describeCondition, describeInside } from "../../events/commands/describe-inside";
import { withDistinctNames } from "../../form/distinct-names";
import { wordBeginning } from "../../form/match-rank";
import { foldWords } from "./search-texts";

interface NamedRecord {
  id: string;
  name: string;
}

interface EventPart {
  commands: readonly EventCommand[];
  conditions?: readonly EventCondition[];
}

/** A command or a page's condition that refers to a record. */
interface Reference {
  pageIndex: number;
  command?: EventCommand;
  condition?: EventCondition;
}

export interface FoundReference extends Reference {
  excerpt: string;
  isReference: true;
}

export type ReferenceSearch = ReturnType<typeof createReferenceSearch>;

/** Finds what refers to a record by the record's name, such as the events that set a switch. */
export function createReferenceSearch(bundle: ProjectBundle) {
  const { schemaVersion: _, ...lists } = bundle.database;
  const nameOf = nameLookup(commandLists(bundle));
  const foldNames = (list: readonly NamedRecord[]) =>
    withDistinctNames(list).map(({ id, name }, index) => ({
      id,
      name,
      folded: foldWords(list[index]!.name),
    }));
  const records = [...Object.values(lists), bundle.maps, bundle.commonEvents].flatMap(foldNames);
  const music = foldNames(bundle.assets.filter(isDeferredAudio));
  let latest = { words: "", names: new Map<string, string>() };

  /**
   * Maps the ids of all records with this name or id to their names. If there are none, a word's beginning is enough.
   * Music is searched separately, so that a track named "Rain" doesn't hide a switch named "Rain has begun".
   */
  function namesBy(words: string): ReadonlyMap<string, string> {
    if (latest.words !== words) {
      const beginning = wordBeginning(words);
      const named = [records, music].flatMap((list) => {
        const exact = list.filter(({ id, folded }) => folded === words || id === words);
        return exact.length > 0 ? exact : list.filter(({ folded }) => beginning.test(folded));
      });
      latest = { words, names: new Map(named.map(({ id, name }) => [id, name])) };
    }
    return latest.names;
  }

  function describe({ command, condition }: Reference): string {
    if (condition) return `Condition: ${describeCondition(condition, nameOf)}`;
    return [describeCommand(command!, nameOf), describeInside(command!, nameOf)].filter(Boolean).join(" · ");
  }

  return {
    /** Prefers commands that change the state of the game to conditions. */
    inEvent(pages: readonly EventPart[], words: string): FoundReference | undefined {
      const names = namesBy(words);
      if (names.size === 0) return undefined;
      const all: Reference[] = [];
      for (const [pageIndex, { commands, conditions = [] }] of pages.entries()) {
        const condition = conditions.find((one) => namedIn(one, names));
        if (condition) all.push({ pageIndex, condition });
        visitCommands(commands, (command) => {
          if (namedIn(withoutNested(command), names)) all.push({ pageIndex, command });
        });
      }
      const found = all.find(({ command }) => command && !("condition" in command)) ?? all[0];
      return found && { ...found, excerpt: describe(found), isReference: true };
    },

    inRecord(record: object, words: string) {
      const name = namedIn(record, namesBy(words));
      return name === undefined ? undefined : { excerpt: `uses ${isolateBidi(name)}`, isReference: true };
    },
  };
}

/** Returns the name of the first record that a value refers to, at any depth. */
function namedIn(value: unknown, names: ReadonlyMap<string, string>): string | undefined {
  if (typeof value === "string") return names.get(value);
  if (typeof value !== "object" || value === null) return undefined;
  for (const part of Object.values(value)) {
    const name = namedIn(part, names);
    if (name) return name;
  }
}

const NESTED = new Set(["commands", "thenCommands", "elseCommands", "choices"]);

const withoutNested = (command: EventCommand) =>
  Object.entries(command).flatMap(([field, value]) => (NESTED.has(field) ? [] : [value]));
