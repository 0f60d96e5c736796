import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { EventCommand } from "@halvane/shared/model/commands";
import { type ReactNode, useEffect, useMemo, useRef, useState } from "react";
import { Button } from "../../form/button";
import { CommandDialog } from "../form/command-dialog";
import { ClipboardToolbar } from "./clipboard-toolbar";
import { pickCommands, useCommandClipboard } from "./command-clipboard";
import { useCommandRecords } from "./command-records";
import type { RowActions } from "./command-row";
import { flattenCommands } from "./command-rows";
import { CommandRowsView } from "./command-rows-view";
import { DialoguePreview } from "./dialogue-preview";
import { commandStarts, cursorAt, cursorRow, LIST_START, stepFrom } from "./list-cursor";
import { type ListKeyAction, listKeyAction } from "./list-keys";
import "./command-list.css";

interface CommandListProps {
  bundle: ProjectBundle;
  /** The folder of the project. */
  project: string;
  /** Tells one list from the next: each is read from its start. */
  listId: string;
  commands: readonly EventCommand[];
  /** What the history calls a command: "event command". */
  noun: string;
  /** Commands can be ticked, cut, pasted, moved and duplicated, and messages previewed. */
  arranges?: boolean;
  /** Beside the button that adds a command. */
  heading: ReactNode;
  edit: (label: string, change: (commands: EventCommand[]) => void) => void;
}

/** The command in the dialog, or the place of a new one. */
interface EditedCommand {
  index: number;
  command?: EventCommand;
  search?: string;
}

/** A list of commands that is written like a text: by keys, line by line. */
export function CommandList(props: CommandListProps) {
  const { bundle, project, listId, commands, noun, arranges = false, heading, edit } = props;
  const { lists, nameOf } = useCommandRecords(bundle);
  const rows = useMemo(() => flattenCommands(commands, 0, [], nameOf), [commands, nameOf]);
  const starts = useMemo(() => commandStarts(rows), [rows]);
  const [place, setPlace] = useState({ listId, cursor: LIST_START });
  const [ticked, setTicked] = useState<readonly number[]>([]);
  const [edited, setEdited] = useState<EditedCommand>();
  const [previewed, setPreviewed] = useState<EventCommand>();
  const clipboard = useCommandClipboard((held) => (held.project === project ? held.commands : []));
  const keys = useRef<HTMLDivElement>(null);

  const cursor = place.listId === listId ? place.cursor : LIST_START;
  const current = cursorRow(cursor, starts, rows.length);
  const goTo = (index: number) => setPlace({ listId, cursor: { index, offset: 0 } });
  const goToRow = (row: number) => setPlace({ listId, cursor: cursorAt(row, starts) });

  // Once a command is written, the next key belongs to the list, wherever the dialog was opened from.
  const isEditing = edited !== undefined;
  const wasEditing = useRef(false);
  useEffect(() => {
    if (wasEditing.current && !isEditing) keys.current?.focus({ preventScroll: true });
    wasEditing.current = isEditing;
  }, [isEditing]);

  const openEditor = (index: number) => setEdited({ index, command: commands[index] });

  function apply(command: EventCommand) {
    if (!edited) return;
    const { index, command: replaced } = edited;
    edit(`${replaced ? "Edit" : "Add"} ${noun}`, (list) => list.splice(index, replaced ? 1 : 0, command));
    setEdited(undefined);
    goTo(index);
  }

  function remove(indices: readonly number[], label = `Delete ${noun}`) {
    edit(label, (list) => {
      for (const index of indices.toSorted((a, b) => b - a)) list.splice(index, 1);
    });
  }

  function insert(label: string, index: number, inserted: readonly EventCommand[]) {
    edit(label, (list) => list.splice(index, 0, ...inserted));
    goTo(index + inserted.length - 1);
  }

  function move(index: number, by: -1 | 1) {
    const target = index + by;
    const moved = commands[index];
    if (!moved || target < 0 || target >= commands.length) return;
    edit(`Move ${noun}`, (list) => {
      list.splice(index, 1);
      list.splice(target, 0, moved);
    });
    goTo(target);
  }

  const copy = (indices: readonly number[]) =>
    useCommandClipboard.setState({ project, commands: pickCommands(commands, indices) });

  function cut(indices: readonly number[]) {
    copy(indices);
    setTicked([]);
    remove(indices, `Cut ${noun}s`);
  }

  function paste(index: number) {
    if (clipboard.length === 0) return;
    insert(`Paste ${noun}s`, Math.min(index, commands.length), clipboard);
    setTicked([]);
  }

  const afterTicked = ticked.length > 0 ? ticked.at(-1)! + 1 : undefined;
  const tick = (index: number, on: boolean) =>
    setTicked((before) =>
      on ? [...new Set([...before, index])].sort((a, b) => a - b) : before.filter((other) => other !== index),
    );

  const actions: RowActions = {
    open(index) {
      if (arranges && commands[index]?.type === "showText") setPreviewed(commands[index]);
      else openEditor(index);
    },
    edit: openEditor,
    remove: (index) => remove([index]),
    arrange: arranges
      ? {
          tick,
          move,
          duplicate: (index) => insert(`Duplicate ${noun}`, index + 1, pickCommands(commands, [index])),
        }
      : undefined,
  };

  function runKey(action: ListKeyAction) {
    const { index } = cursor;
    const isNested = current !== starts[index];
    const chosen = ticked.length > 0 ? ticked : isNested ? [] : [index];
    switch (action.kind) {
      case "go": {
        const reached = stepFrom(current, action.steps, rows);
        if (action.ticks && arranges) {
          tick(index, true);
          tick(cursorAt(reached, starts).index, true);
        }
        return goToRow(reached);
      }
      case "add":
        return setEdited({ index: Math.min(index + 1, commands.length), search: action.search });
      case "edit":
        return isNested ? undefined : openEditor(index);
      case "remove":
        setTicked([]);
        return chosen.length > 0 ? remove(chosen) : undefined;
    }
    if (!actions.arrange) return;
    switch (action.kind) {
      case "move":
        return isNested ? undefined : move(index, action.by);
      case "duplicate":
        return isNested ? undefined : actions.arrange.duplicate(index);
      case "tick":
        return isNested ? undefined : tick(index, !ticked.includes(index));
      case "tickAll":
        return setTicked(commands.map((_, position) => position));
      case "untick":
        return setTicked([]);
      case "copy":
        return copy(chosen);
      case "cut":
        return chosen.length > 0 ? cut(chosen) : undefined;
      case "paste":
        return paste(afterTicked ?? index + 1);
    }
  }

  return (
    <section className="command-list" aria-label="Command list">
      <header className="command-list-heading">
        {heading}
        <span className="spacer" />
        <Button small onClick={() => setEdited({ index: commands.length })}>
          ＋ Add Command
        </Button>
      </header>
      {arranges && (
        <ClipboardToolbar
          tickedCount={ticked.length}
          heldCount={clipboard.length}
          onCopy={() => copy(ticked)}
          onCut={() => cut(ticked)}
          onPaste={() => paste(afterTicked ?? commands.length)}
          onClear={() => setTicked([])}
        />
      )}
      {rows.length > 0 && (
        <CommandRowsView
          {...{ rows, current, actions, lists, nameOf }}
          ref={keys}
          commandCount={commands.length}
          ticked={new Set(ticked)}
          onPoint={goToRow}
          onKeyDown={(event) => {
            const action = listKeyAction(event);
            if (!action) return;
            event.preventDefault();
            runKey(action);
          }}
        />
      )}
      {rows.length === 0 && !arranges && <p className="command-list-empty">No commands yet.</p>}
      {rows.length === 0 && arranges && (
        <div className="command-list-empty">
          <Button onClick={() => setEdited({ index: 0 })}>Add the first command</Button>
        </div>
      )}
      {previewed?.type === "showText" && (
        <DialoguePreview command={previewed} assets={lists.assets} onClose={() => setPreviewed(undefined)} />
      )}
      {edited && (
        <CommandDialog
          bundle={bundle}
          command={edited.command}
          search={edited.search}
          onCancel={() => setEdited(undefined)}
          onApply={apply}
        />
      )}
    </section>
  );
}
