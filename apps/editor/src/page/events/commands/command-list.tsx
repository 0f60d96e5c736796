import type { KeyboardEvent, MouseEvent, ReactNode } from "react";
import { Button } from "../../form/button";
import { CommandDialog } from "../form/command-dialog";
import { pressByEnter } from "../press-by-enter";
import { ClipboardToolbar } from "./clipboard-toolbar";
import { CommandRowsView } from "./command-rows-view";
import { DialoguePreview } from "./dialogue-preview";
import { type ListKeyAction, listKeyAction } from "./list-keys";
import { type CommandListInput, useCommandList } from "./use-command-list";
import "./command-list.css";

interface CommandListProps extends CommandListInput {
  /** Shown beside the "Add Command" button. */
  heading: ReactNode;
}

/** The shortcuts that work in an empty list. */
const WITHOUT_COMMANDS: readonly ListKeyAction["kind"][] = ["add", "paste"];

/** A command list that can be edited by keyboard alone, line by line. */
export function CommandList({ heading, ...input }: CommandListProps) {
  const { bundle, commands, arranges = false } = input;
  const list = useCommandList(input);
  const { lists, nameOf, rows, current, ticked, held, edited, previewed, actions } = list;

  const runKeys = (known: (action: ListKeyAction) => boolean) => (event: KeyboardEvent) => {
    const action = listKeyAction(event);
    if (!action || !known(action)) return;
    event.preventDefault();
    // Otherwise, the Event Editor would also handle the key, and Delete would delete the whole event.
    event.stopPropagation();
    list.runKey(action);
  };

  /**
   * Wraps an action, so that the focus returns to the list afterwards. Otherwise, the next Delete would delete the
   * whole event.
   */
  const thenFocusList = (run: () => void) => () => {
    run();
    list.focusList();
  };

  /** A click on the empty list focuses it, so that Ctrl+V then pastes commands. */
  function focusEmptyList(event: MouseEvent) {
    if (event.target !== event.currentTarget) return;
    event.preventDefault();
    list.focusList();
  }

  return (
    <section className="command-list" aria-label="Command list" onKeyDown={pressByEnter}>
      <header className="command-list-heading">
        {heading}
        <span className="spacer" />
        <Button small data-action="add-command" data-once onClick={() => list.startAdding(commands.length)}>
          ＋ Add Command
        </Button>
      </header>
      {arranges && (
        <ClipboardToolbar
          tickedCount={ticked.length}
          heldCount={held.length}
          onCopy={thenFocusList(() => list.copy(ticked))}
          onCut={thenFocusList(() => list.cut(ticked))}
          onPaste={thenFocusList(() => list.paste(commands.length))}
          onClear={thenFocusList(list.untick)}
        />
      )}
      {rows.length > 0 ? (
        <CommandRowsView
          key={input.listId}
          name={`commands ${input.listId}`}
          {...{ rows, current, previewed, arranges, actions, lists, nameOf }}
          ref={list.setFocusTarget}
          commandCount={commands.length}
          ticked={new Set(ticked)}
          onPoint={list.goToRow}
          onReach={list.applyKeysToCursor}
          onKeyDown={runKeys(list.appliesToList)}
        />
      ) : (
        // biome-ignore lint/a11y/noStaticElementInteractions: the button inside handles the keyboard
        <div className="command-list-empty" onMouseDown={focusEmptyList}>
          {arranges ? (
            <Button
              ref={list.setFocusTarget}
              data-work
              data-once
              onClick={() => list.startAdding(0)}
              onKeyDown={runKeys(
                (action) => WITHOUT_COMMANDS.includes(action.kind) && list.appliesToList(action),
              )}
            >
              Add the first command
            </Button>
          ) : (
            "No commands yet."
          )}
        </div>
      )}
      {arranges && previewed?.type === "showText" && (
        <DialoguePreview
          command={previewed}
          assets={lists.assets}
          onClose={thenFocusList(list.closePreview)}
        />
      )}
      {edited && (
        <CommandDialog
          bundle={bundle}
          home={input.home}
          command={edited.command}
          search={edited.search}
          startsInMessage={edited.startsInMessage}
          onCancel={list.stopWriting}
          onApply={list.apply}
        />
      )}
    </section>
  );
}
