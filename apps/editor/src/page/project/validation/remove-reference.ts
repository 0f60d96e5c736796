import { visitCommands } from "@halvane/shared/events/visit-commands";
import type { Actor } from "@halvane/shared/model/actors";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { Enemy } from "@halvane/shared/model/enemies";
import { memoize } from "@halvane/shared/model/memoize";
import { namedByField } from "@halvane/shared/model/named-by-field";
import { isEquippable } from "@halvane/shared/rules/equipment";
import { summarizeList } from "@halvane/shared/text/listed";
import type { ValidationIssue } from "@halvane/shared/validation/validate-project";
import { produce } from "immer";
import { type IsGone, withoutUneditableReferences } from "../../events/commands/uneditable-references";
import { checkProject } from "../../store/check-project";
import { recordsIn } from "../../store/edit-record";
import { useEditorStore } from "../../store/editor-store";

const MISSING_RECORD = /"([^"]+)",? (?:which )?(?:does not exist|is not in the element table)/;

/**
 * Returns a function that removes references to a deleted record where no form can change them. For example, check
 * boxes only show existing records, so the author can't untick a deleted one. Returns undefined if this wouldn't fix
 * the issue.
 */
export function removeReference(
  bundle: ProjectBundle,
  { id, message }: ValidationIssue,
): (() => void) | undefined {
  const missingId = MISSING_RECORD.exec(message)?.[1];
  if (!missingId || issuesWithout(bundle, missingId).has(id)) return;
  return () => {
    const { openedProject, replaceBundle, addOutput } = useEditorStore.getState();
    const before = openedProject!.bundle;
    const after = withoutMissing(before, missingId);
    replaceBundle(after, "Remove reference");
    const count = countCommands(before) - countCommands(after);
    if (count === 0) return;
    const gone = count === 1 ? "an event command" : `${count} event commands`;
    const kept = new Set<unknown>(eventsOf(after));
    const names = eventsOf(before).flatMap((event) => (kept.has(event) ? [] : `"${event.name}"`));
    addOutput(
      "info",
      `Also removed ${gone} that needed the missing record, from ${summarizeList(names)}. Undo restores everything.`,
    );
  };
}

const eventsOf = ({ maps, commonEvents }: ProjectBundle) => [
  ...maps.flatMap(({ events }) => events),
  ...commonEvents,
];

function countCommands({ maps, commonEvents }: ProjectBundle): number {
  let count = 0;
  const pages = maps.flatMap(({ events }) => events.flatMap((event) => event.pages));
  for (const { commands } of [...pages, ...commonEvents]) visitCommands(commands, () => (count += 1));
  return count;
}

const foundBefore = memoize((_bundle: ProjectBundle) => new Map<string, ReadonlySet<string>>());

/** The ids of the issues that would remain. Memoized, because a deleted record often causes many issues. */
function issuesWithout(bundle: ProjectBundle, missingId: string): ReadonlySet<string> {
  const known = foundBefore(bundle);
  const remaining =
    known.get(missingId) ?? new Set(checkProject(withoutMissing(bundle, missingId)).map(({ id }) => id));
  known.set(missingId, remaining);
  return remaining;
}

/** Checks only the list that a field refers to, because records of different kinds can have the same id. */
function isMissingFrom(bundle: ProjectBundle, missingId: string): IsGone {
  const recordsOf = (field: string): readonly { id: string }[] => {
    if (field === "elementKey") return bundle.database.elements.map(({ key }) => ({ id: key }));
    const [list] = namedByField(field) ?? [];
    if (list === "events") return bundle.maps.flatMap(({ events }) => events);
    return list ? recordsIn(bundle, list) : [{ id: missingId }];
  };
  const isGone = new Map<string, boolean>();
  return (field, value) => {
    if (value !== missingId) return false;
    if (!isGone.has(field)) isGone.set(field, !recordsOf(field).some(({ id }) => id === missingId));
    return isGone.get(field)!;
  };
}

function withoutMissing(bundle: ProjectBundle, missingId: string): ProjectBundle {
  const isGone = isMissingFrom(bundle, missingId);
  return produce(bundle, (draft) => {
    removeFromDatabase(bundle, draft, isGone);
    bundle.maps.forEach(({ events }, mapIndex) => {
      events.forEach(({ pages }, eventIndex) => {
        pages.forEach(({ commands }, pageIndex) => {
          const kept = withoutUneditableReferences(commands, isGone);
          if (kept === commands) return;
          draft.maps[mapIndex]!.events[eventIndex]!.pages[pageIndex]!.commands = [...kept];
        });
      });
    });
    bundle.commonEvents.forEach(({ commands, switchId }, index) => {
      if (isGone("switchId", switchId)) delete draft.commonEvents[index]!.switchId;
      const kept = withoutUneditableReferences(commands, isGone);
      if (kept !== commands) draft.commonEvents[index]!.commands = [...kept];
    });
  });
}

/** Reads from the stored records, because reading from the draft would create a draft of each record. */
function removeFromDatabase({ database }: ProjectBundle, draft: ProjectBundle, isGone: IsGone): void {
  const { schemaVersion: _, ...lists } = database;
  for (const [list, records] of Object.entries(lists)) {
    records.forEach((record, index) => {
      for (const [field, value] of Object.entries(record)) {
        const kept = Array.isArray(value) ? value.filter((id) => !isGone(field, id)) : value;
        if (kept.length === value.length) continue;
        // An enemy needs at least one skill, so it gets the project's first skill instead.
        if (list === "enemies" && field === "skillIds" && kept.length === 0) {
          if (!database.skills[0]) continue;
          kept.push(database.skills[0].id);
        }
        Object.assign(draft.database[list as keyof typeof lists][index]!, { [field]: kept });
      }
    });
  }
  for (const list of ["actors", "enemies"] as const) {
    database[list].forEach((fighter, index) => {
      const gone = Object.keys(fighter.elementRates).filter((key) => isGone("elementKey", key));
      for (const key of gone) delete draft.database[list][index]!.elementRates[key];
      // Removes the skill from rules. Their form then asks for another one.
      rulesOf(fighter).forEach(({ skillId }, rule) => {
        if (isGone("skillId", skillId)) delete rulesOf(draft.database[list][index]!)[rule]!.skillId;
      });
    });
  }
  database.items.forEach((item, index) => {
    // Keeps the actions of items that can be equipped, because their form can change them.
    if (isEquippable(item)) return;
    for (const action of ["meleeSkillId", "rangedSkillId"] as const) {
      if (isGone(action, item[action])) delete draft.database.items[index]![action];
    }
  });
}

const rulesOf = (fighter: Actor | Enemy) => ("behavior" in fighter ? fighter.behavior : fighter.partyRules);
