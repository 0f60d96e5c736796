import type { ReactNode } from "react";
import { Button } from "../../form/button";
import { CommandDialog } from "../form/command-dialog";
import { ClipboardToolbar } from "./clipboard-toolbar";
import { CommandRowsView } from "./command-rows-view";
import { DialoguePreview } from "./dialogue-preview";
import { listKeyAction } from "./list-keys";
import { type CommandListInput, useCommandList } from "./use-command-list";
import "./command-list.css";

interface CommandListProps extends CommandListInput {
  /** Beside the button that adds a command. */
  heading: ReactNode;
}

/** A list of commands that is written like a text: by keys, line by line. */
export function CommandList({ heading, ...input }: CommandListProps) {
  const { bundle, commands, arranges } = input;
  const list = useCommandList(input);
  const { lists, nameOf, rows, current, ticked, held, edited, previewed, actions } = list;

  return (
    <section className="command-list" aria-label="Command list">
      <header className="command-list-heading">
        {heading}
        <span className="spacer" />
        <Button small data-action="add-command" onClick={() => list.startAdding(commands.length)}>
          ＋ Add Command
        </Button>
      </header>
      {arranges && (
        <ClipboardToolbar
          tickedCount={ticked.length}
          heldCount={held.length}
          onCopy={() => list.copy(ticked)}
          onCut={() => list.cut(ticked)}
          onPaste={() => list.paste(commands.length)}
          onClear={list.untick}
        />
      )}
      {rows.length > 0 ? (
        <CommandRowsView
          key={input.listId}
          {...{ rows, current, actions, lists, nameOf }}
          ref={list.keys}
          commandCount={commands.length}
          ticked={new Set(ticked)}
          onPoint={list.goToRow}
          onKeyDown={(event) => {
            const action = listKeyAction(event);
            if (!action) return;
            event.preventDefault();
            list.runKey(action);
          }}
        />
      ) : (
        <div className="command-list-empty">
          {arranges ? (
            <Button onClick={() => list.startAdding(0)}>Add the first command</Button>
          ) : (
            "No commands yet."
          )}
        </div>
      )}
      {previewed?.type === "showText" && (
        <DialoguePreview command={previewed} assets={lists.assets} onClose={list.closePreview} />
      )}
      {edited && (
        <CommandDialog
          bundle={bundle}
          command={edited.command}
          search={edited.search}
          onCancel={list.stopWriting}
          onApply={list.apply}
        />
      )}
    </section>
  );
}
