import type { EventCommandType } from "@halvane/shared/model/commands";
import { type KeyboardEvent, useRef, useState } from "react";
import { Select, TextInput } from "../../form/controls";
import { Field } from "../../form/field";
import { bestMatch, COMMAND_COUNT, filterCommands, groupCommands } from "../commands/command-picker";

const LIST_ROWS = 12;

interface CommandPickerProps {
  type: EventCommandType;
  search: string;
  onSearch: (search: string) => void;
  onChoose: (type: EventCommandType) => void;
  /** The author has found the kind and goes on to its fields. */
  onDone: (type: EventCommandType) => void;
}

/** Finds a kind of command by its name, or by what it has to do with. */
export function CommandPickerFields({ type, search, onSearch, onChoose, onDone }: CommandPickerProps) {
  const list = useRef<HTMLSelectElement>(null);
  const [hasBrowsed, setHasBrowsed] = useState(false);
  // Until the author goes through the list, it shows what Enter will take.
  const shown = (!hasBrowsed && search.trim() && bestMatch(search)) || type;
  const matches = filterCommands(search);
  const groups = groupCommands(matches, type);
  const rowCount = groups.reduce((count, { commands }) => count + 1 + commands.length, 0);

  const goOn = (found: EventCommandType | undefined) => (event: KeyboardEvent) => {
    if (event.key !== "Enter" || event.ctrlKey) return;
    event.preventDefault();
    if (found) onDone(found);
  };

  return (
    <div className="command-picker">
      <Field label="Find a command" help={searchHelp(search, matches.length)}>
        <TextInput
          placeholder="Search commands"
          value={search}
          onChange={({ target }) => {
            setHasBrowsed(false);
            onSearch(target.value);
          }}
          onKeyDown={(event) => {
            goOn(search.trim() ? bestMatch(search) : type)(event);
            if (event.key === "ArrowDown") {
              event.preventDefault();
              list.current?.focus();
            }
          }}
        />
      </Field>
      <Field label="Command">
        <Select
          ref={list}
          size={search ? Math.min(LIST_ROWS, rowCount) : undefined}
          value={shown}
          onFocus={() => {
            setHasBrowsed(true);
            if (shown !== type) onChoose(shown);
          }}
          onChange={({ target }) => onChoose(target.value as EventCommandType)}
          onKeyDown={search ? goOn(type) : undefined}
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
