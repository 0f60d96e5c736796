import type { CommonEvent } from "../model/common-events";
import { type NamedList, namedByField } from "../model/named-by-field";
import { humanizeKey } from "../text/humanize";
import type { CheckedProject } from "./checked-project";
import { readCommands } from "./events/read-commands";
import { type Issues, warning } from "./issue";
import type { ValidationIssue } from "./validate-project";

/**
 * Reports references to deleted records in the database and in common events. `reported` has the issues of the more
 * specific checks, which aren't repeated.
 */
export function* checkNamedRecords(project: CheckedProject, reported: readonly ValidationIssue[]): Issues {
  // Battle animations are left out: an empty project has the whole library, but not its pictures.
  const { schemaVersion: _, battleAnimations: _library, ...lists } = project.database;
  const messages = messagesByName(reported);
  for (const [list, records] of Object.entries({ ...lists, commonEvents: project.commonEvents })) {
    for (const record of records) {
      for (const [id, [named, kind]] of project.memory.getOrCompute(namedIn, record)) {
        if (project.records[named].has(id) || messages.get(record.name)?.includes(`"${id}"`)) continue;
        const issue = warning(
          `missing-record:${record.id}:${id}`,
          `${humanizeKey(list)} / ${record.name}`,
          `${kind} "${id}" does not exist.`,
          "Choose another one, or remove the reference.",
        );
        yield "commands" in record ? { ...issue, ...commandNaming(id, record) } : issue;
      }
    }
  }
}

function commandNaming(id: string, { commands }: CommonEvent): Pick<ValidationIssue, "commandIndex"> {
  // The last one, because loops and choices come before their nested commands and contain their ids, too.
  const commandIndex = readCommands(commands).commands.findLastIndex((command) => namedIn(command).has(id));
  return commandIndex < 0 ? {} : { commandIndex };
}

/**
 * Joins the messages about records of the same name. In a location, the kind comes before the name: "Item: Potion",
 * "Troops / Bats".
 */
function messagesByName(issues: readonly ValidationIssue[]): ReadonlyMap<string, string> {
  const messages = new Map<string, string>();
  for (const { location, message } of issues) {
    const name = location.replace(/^[\w ]+?(:| \/) /, "");
    messages.set(name, `${messages.get(name) ?? ""}${message}`);
  }
  return messages;
}

/** Maps each id that a record references, at any depth, to the list and kind of its record. */
function namedIn(record: object): ReadonlyMap<string, readonly [NamedList, string]> {
  const found = new Map<string, readonly [NamedList, string]>();
  const read = (part: object) => {
    for (const [field, value] of Object.entries(part)) {
      const named = namedByField(field);
      if (named) for (const id of [value ?? []].flat()) found.set(id, named);
      else if (typeof value === "object" && value !== null) read(value);
    }
  };
  read(record);
  return found;
}
