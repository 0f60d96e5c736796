import { visitCommands } from "@halvane/shared/events/visit-commands";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { EventCommand } from "@halvane/shared/model/commands";
import { useMemo } from "react";
import { createViewState } from "../../view-state/create-view-state";
import { identityOf } from "./command-identity";

interface Preview {
  listId: string;
  /** The identity of the command. */
  command: EventCommand;
}

const usePreview = createViewState<{ shown?: Preview | undefined }>({});

/**
 * The command in the preview below the list, in its current version. The preview stays open while other lists are
 * shown, and closes when the command is deleted.
 */
export function usePreviewedCommand(
  { maps }: ProjectBundle,
  listId: string,
  commands: readonly EventCommand[],
) {
  const preview = usePreview(({ shown }) => shown);
  const previewed = useMemo(() => {
    if (!preview) return undefined;
    const lists =
      preview.listId === listId
        ? [commands]
        : maps.flatMap(({ events }) => events.flatMap(({ pages }) => pages.map((page) => page.commands)));
    let found: EventCommand | undefined;
    visitCommands(lists.flat(), (command) => {
      if (identityOf(command) === preview.command) found = command;
    });
    return found;
  }, [preview, listId, commands, maps]);
  return {
    previewed,
    preview: (command: EventCommand) =>
      usePreview.setState({ shown: { listId, command: identityOf(command) } }),
    closePreview: () => usePreview.setState({ shown: undefined }),
  };
}
