import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { EventCommand } from "@halvane/shared/model/commands";
import { useMemo, useState } from "react";
import { identityOf } from "./command-identity";

interface Preview {
  listId: string;
  /** Its identity. */
  command: EventCommand;
}

/**
 * The command that is shown below the list, as it reads now. It stays while the author looks at other lists, and goes
 * when it is deleted.
 */
export function usePreviewedCommand(
  { maps }: ProjectBundle,
  listId: string,
  commands: readonly EventCommand[],
) {
  const [preview, setPreview] = useState<Preview>();
  const previewed = useMemo(() => {
    if (!preview) return undefined;
    const lists =
      preview.listId === listId
        ? [commands]
        : maps.flatMap(({ events }) => events.flatMap(({ pages }) => pages.map((page) => page.commands)));
    return lists.flat().find((command) => identityOf(command) === preview.command);
  }, [preview, listId, commands, maps]);
  return {
    previewed,
    preview: (command: EventCommand) => setPreview({ listId, command: identityOf(command) }),
    closePreview: () => setPreview(undefined),
  };
}
