import { conditionHolds } from "@halvane/shared/events/conditions";
import type { EventState } from "@halvane/shared/events/state";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { EventCondition } from "@halvane/shared/model/conditions";

/** Whether a command's field, such as "itemId", refers to the deleted record. */
export type IsGone = (field: string, value: unknown) => boolean;

/**
 * Removes references to a deleted record from commands that no form can edit: commands nested in a choice or condition,
 * conditions other than switches, and items of a shop, unless it has only one. Leaves editable commands for the author
 * to fix. Returns the same list if nothing was removed.
 */
export function withoutUneditableReferences(
  commands: readonly EventCommand[],
  isGone: IsGone,
  isWritable = true,
): readonly EventCommand[] {
  const kept = commands.flatMap((command) => keptOf(command, isGone, isWritable));
  const isSame =
    kept.length === commands.length && kept.every((command, index) => command === commands[index]);
  return isSame ? commands : kept;
}

function keptOf(command: EventCommand, isGone: IsGone, isWritable: boolean): readonly EventCommand[] {
  const inside = (commands: EventCommand[]) =>
    withoutUneditableReferences(commands, isGone, false) as EventCommand[];
  switch (command.type) {
    case "loop": {
      const commands = withoutUneditableReferences(command.commands, isGone, isWritable) as EventCommand[];
      return [changed(command, { commands })];
    }
    case "showChoices": {
      const choices = command.choices.map((choice) => changed(choice, { commands: inside(choice.commands) }));
      return [
        choices.every((choice, index) => choice === command.choices[index])
          ? command
          : { ...command, choices },
      ];
    }
    case "conditional": {
      const thenCommands = inside(command.thenCommands);
      const elseCommands = inside(command.elseCommands);
      if ((isWritable && command.condition.type === "switch") || !names(command.condition, isGone)) {
        return [changed(command, { thenCommands, elseCommands })];
      }
      return holdsWithoutRecord(command.condition) ? thenCommands : elseCommands;
    }
    case "whileLoop": {
      const commands = inside(command.commands);
      if (!names(command.condition, isGone)) return [changed(command, { commands })];
      const { maximumIterations } = command;
      return holdsWithoutRecord(command.condition) ? [{ type: "loop", commands, maximumIterations }] : [];
    }
    case "openShop":
      return withList(command, "itemIds", isGone, isWritable);
    case "startBattle":
      return isWritable ? [command] : withList(command, "enemyIds", isGone, false);
    case "showText": {
      if (isWritable || !isGone("portraitAssetId", command.portraitAssetId)) return [command];
      const { portraitAssetId: _gone, ...text } = command;
      return [text];
    }
    case "setCameraTarget":
      return names(command, isGone) ? [] : [command];
    default:
      return isWritable || !names(command, isGone) ? [command] : [];
  }
}

/** Returns the same object if no value has changed. */
function changed<Entry extends object>(entry: Entry, values: Partial<Entry>): Entry {
  const isSame = Object.entries(values).every(([key, value]) => entry[key as keyof Entry] === value);
  return isSame ? entry : { ...entry, ...values };
}

/**
 * Removes the deleted record from a command's list. If that would empty the list, an editable command stays
 * unchanged, so that the author can choose another record. Any other command is deleted.
 */
function withList<Command extends EventCommand>(
  command: Command,
  field: keyof Command & string,
  isGone: IsGone,
  isWritable: boolean,
): readonly EventCommand[] {
  const ids = command[field] as string[];
  const left = ids.filter((id) => !isGone(field, id));
  if (left.length === ids.length) return [command];
  if (left.length === 0) return isWritable ? [command] : [];
  return [{ ...command, [field]: left }];
}

/** Whether a command or condition refers to the record, directly or as its target. */
function names(named: object, isGone: IsGone): boolean {
  return Object.entries(named).some(([field, value]) =>
    field === "target" ? names(value, isGone) : isGone(field, value),
  );
}

const NOTHING: EventState = {
  switches: {},
  variables: {},
  inventory: {},
  quests: {},
  currentMapId: "",
  playerPosition: { x: 0, y: 0 },
};

/** The result of a condition in the game when its record doesn't exist. */
function holdsWithoutRecord(condition: EventCondition): boolean {
  return conditionHolds(condition, NOTHING);
}
