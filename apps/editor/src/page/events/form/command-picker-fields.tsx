import type { EventCommandType } from "@halvane/shared/model/commands";
import { type KeyboardEvent, useRef } from "react";
import { holdsCommand } from "../../form/command-key";
import { Select } from "../../form/controls";
import { Field } from "../../form/field";
import { TextField } from "../../form/text-field";
import { COMMAND_COUNT, filterCommands, groupCommands } from "../commands/command-picker";

const LIST_ROWS = 12;

interface CommandPickerProps {
  type: EventCommandType;
  search: string;
  onSearch: (search: string) => void;
  onBrowse: () => void;
  onChoose: (type: EventCommandType) => void;
  /** Called when the author has chosen a type and moves on to its fields. */
  onDone: () => void;
}

/** Finds a command type by its name or by related words. */
export function CommandPickerFields({
  type,
  search,
  onSearch,
  onBrowse,
  onChoose,
  onDone,
}: CommandPickerProps) {
  const list = useRef<HTMLSelectElement>(null);
  const matches = filterCommands(search);
  const groups = groupCommands(matches, type);
  const rowCount = groups.reduce((count, { commands }) => count + 1 + commands.length, 0);

  const goOn = (isFound: boolean) => (event: KeyboardEvent) => {
    if (event.key !== "Enter" || holdsCommand(event)) return;
    event.preventDefault();
    if (isFound) onDone();
  };

  return (
    <div className="form-grid command-picker">
      <TextField
        label="Find a command"
        help={searchHelp(search, matches.length)}
        placeholder="Search commands"
        value={search}
        onChange={onSearch}
        onKeyDown={(event) => {
          goOn(matches.length > 0)(event);
          if (event.key === "ArrowDown") {
            event.preventDefault();
            list.current?.focus();
          }
        }}
      />
      <Field label="Command">
        <Select
          ref={list}
          size={search ? Math.min(LIST_ROWS, rowCount) : undefined}
          value={type}
          onFocus={onBrowse}
          onChange={({ target }) => onChoose(target.value as EventCommandType)}
          onKeyDown={search ? goOn(true) : undefined}
        >
          {groups.map(({ name, commands }) => (
            <optgroup key={name} label={name}>
              {commands.map(([command, label]) => (
                <option key={command} value={command}>
                  {label}
                </option>
              ))}
            </optgroup>
          ))}
        </Select>
      </Field>
    </div>
  );
}

function searchHelp(search: string, matchCount: number): string {
  if (search === "") return 'Type part of a name or category, e.g. "weather" or "actor".';
  return matchCount === 0 ? "No command matches that search." : `${matchCount} of ${COMMAND_COUNT} commands`;
}
