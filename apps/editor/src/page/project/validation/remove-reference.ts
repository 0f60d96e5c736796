import { visitCommands } from "@halvane/shared/events/visit-commands";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { isEquippable } from "@halvane/shared/rules/equipment";
import { aFewOf } from "@halvane/shared/text/listed";
import type { ValidationIssue } from "@halvane/shared/validation/validate-project";
import { produce } from "immer";
import { type IsGone, withoutUnwritable } from "../../events/commands/unwritable-references";
import { checkProject } from "../../store/check-project";
import { useEditorStore } from "../../store/editor-store";

const MISSING_RECORD = /"([^"]+)",? (?:which )?(?:does not exist|is not in the element table)/;

/**
 * Takes a record that was deleted out of all places where no form could, if that settles the finding. Forms show only
 * records that exist in their lists to tick, for example.
 */
export function removeReference(
  bundle: ProjectBundle,
  { id, message }: ValidationIssue,
): (() => void) | undefined {
  const missingId = MISSING_RECORD.exec(message)?.[1];
  if (!missingId || findingsWithout(bundle, missingId).has(id)) return;
  return () => {
    const { openedProject, replaceBundle, addOutput } = useEditorStore.getState();
    const before = openedProject!.bundle;
    const after = withoutMissing(before, missingId);
    replaceBundle(after, "Remove reference");
    const count = countCommands(before) - countCommands(after);
    if (count === 0) return;
    const gone = count === 1 ? "An event command" : `${count} event commands`;
    const kept = new Set<unknown>(eventsOf(after));
    const names = eventsOf(before).flatMap((event) => (kept.has(event) ? [] : `"${event.name}"`));
    addOutput(
      "info",
      `${gone} that needed the missing record went with it, from ${aFewOf(names)}. Undo brings everything back.`,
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

const foundBefore = new WeakMap<ProjectBundle, Map<string, ReadonlySet<string>>>();

/** The ids of the findings that would be left. A deleted record is often found in many places, which share one answer. */
function findingsWithout(bundle: ProjectBundle, missingId: string): ReadonlySet<string> {
  const known = foundBefore.get(bundle) ?? new Map<string, ReadonlySet<string>>();
  foundBefore.set(bundle, known);
  const findings =
    known.get(missingId) ?? new Set(checkProject(withoutMissing(bundle, missingId)).map(({ id }) => id));
  known.set(missingId, findings);
  return findings;
}

/** The lists that the fields of commands and conditions name. */
const LISTS_BY_FIELD: Record<string, (bundle: ProjectBundle) => readonly { id: string }[]> = {
  actorId: ({ database }) => database.actors,
  enemyIds: ({ database }) => database.enemies,
  skillId: ({ database }) => database.skills,
  itemId: ({ database }) => database.items,
  itemIds: ({ database }) => database.items,
  statusEffectId: ({ database }) => database.statusEffects,
  questId: ({ database }) => database.quests,
  switchId: ({ database }) => database.switches,
  variableId: ({ database }) => database.variables,
  commonEventId: ({ commonEvents }) => commonEvents,
  mapId: ({ maps }) => maps,
  eventId: ({ maps }) => maps.flatMap(({ events }) => events),
  assetId: ({ assets }) => assets,
  portraitAssetId: ({ assets }) => assets,
  spriteAssetId: ({ assets }) => assets,
  elementKey: ({ database }) => database.elements.map(({ key }) => ({ id: key })),
};

/** Only where it is missing: records of two kinds may share an id. */
function isMissingFrom(bundle: ProjectBundle, missingId: string): IsGone {
  const fields = Object.keys(LISTS_BY_FIELD).filter(
    (field) => !LISTS_BY_FIELD[field]!(bundle).some(({ id }) => id === missingId),
  );
  return (field, value) => value === missingId && fields.includes(field);
}

function withoutMissing(bundle: ProjectBundle, missingId: string): ProjectBundle {
  const isGone = isMissingFrom(bundle, missingId);
  return produce(bundle, (draft) => {
    takeOutOfDatabase(bundle, draft, isGone);
    bundle.maps.forEach(({ events }, mapIndex) => {
      events.forEach(({ pages }, eventIndex) => {
        pages.forEach(({ commands }, pageIndex) => {
          const kept = withoutUnwritable(commands, isGone);
          if (kept === commands) return;
          draft.maps[mapIndex]!.events[eventIndex]!.pages[pageIndex]!.commands = [...kept];
        });
      });
    });
    bundle.commonEvents.forEach(({ commands }, index) => {
      const kept = withoutUnwritable(commands, isGone);
      if (kept !== commands) draft.commonEvents[index]!.commands = [...kept];
    });
  });
}

/** Reads the stored records: asking those being edited would make a draft of each. */
function takeOutOfDatabase({ database }: ProjectBundle, draft: ProjectBundle, isGone: IsGone): void {
  const { actors, enemies, items, quests, skills } = database;
  const takeOut = <Field extends string>(
    field: string,
    record: Record<Field, string[]>,
    key: Field,
    stored: () => Record<Field, string[]>,
    instead: string[] = [],
  ) => {
    const kept = record[key].filter((id) => !isGone(field, id));
    if (kept.length < record[key].length) stored()[key] = kept.length > 0 ? kept : instead;
  };
  for (const list of ["actors", "enemies"] as const) {
    database[list].forEach(({ elementRates }, index) => {
      const gone = Object.keys(elementRates).filter((key) => isGone("elementKey", key));
      for (const key of gone) delete draft.database[list][index]!.elementRates[key];
    });
  }
  actors.forEach((actor, index) => {
    takeOut("skillId", actor, "skillIds", () => draft.database.actors[index]!);
  });
  enemies.forEach((enemy, index) => {
    // Nobody fights without a skill.
    const first = skills[0]?.id;
    if (first) takeOut("skillId", enemy, "skillIds", () => draft.database.enemies[index]!, [first]);
  });
  quests.forEach((quest, index) => {
    takeOut("itemId", quest, "rewardItemIds", () => draft.database.quests[index]!);
  });
  items.forEach((item, index) => {
    const stored = () => draft.database.items[index]!;
    takeOut("statusEffectId", item, "statusEffectIds", stored);
    takeOut("statusEffectId", item, "curesStatusEffectIds", stored);
    // Only what can be worn shows its actions.
    if (isEquippable(item)) return;
    for (const action of ["meleeSkillId", "rangedSkillId"] as const) {
      if (isGone("skillId", item[action])) delete stored()[action];
    }
  });
}
