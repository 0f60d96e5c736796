import { renameReferences } from "@halvane/shared/maps/copy-events";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { GameMap } from "@halvane/shared/model/maps";
import { create } from "zustand";
import { useMapEditor } from "../../map/map-editor-state";
import { type CopiedNames, copiedNames, matchCopiedNames } from "../copied-names";

interface CommandClipboard {
  commands: readonly EventCommand[];
  /** The names of what the commands can reference where they were copied. */
  names?: CopiedNames;
  /**
   * Set while commands are ticked in the open list: Copy and Cut then apply to them instead of the event, wherever
   * the focus is.
   */
  ticked: { copy: () => void; cut: () => void } | null;
  /** Pastes the commands at the end of the open list. Null while no list is open. */
  pasteHere: (() => void) | null;
}

/**
 * The clipboard for commands. It is kept while the editor is open, so that commands can be pasted into other maps and
 * projects. Validation reports records that are missing there.
 */
export const useCommandClipboard = create<CommandClipboard>()(() => ({
  commands: [],
  ticked: null,
  pasteHere: null,
}));

/**
 * Copies commands to the clipboard and clears what was copied on the map, so that "Paste" always means the last copy.
 */
export function copyCommands(commands: readonly EventCommand[], map: GameMap | undefined): void {
  useCommandClipboard.setState({ commands, names: copiedNames(map) });
  useMapEditor.setState({ copiedPiece: null, copiedEvent: null });
}

/**
 * Returns copies of the commands to paste into an event of this map. References to events and layers of the original
 * map, and to common events of another project, change to those of the same name here.
 */
export function commandsToPaste(map: GameMap | undefined): EventCommand[] {
  const { commands, names } = useCommandClipboard.getState();
  const copies = structuredClone([...commands]);
  if (names) renameReferences(copies, matchCopiedNames(map, names));
  return copies;
}

/**
 * Returns the commands at these indices in list order. They aren't cloned, because commands are never modified in
 * place.
 */
export function pickCommands(commands: readonly EventCommand[], indices: readonly number[]): EventCommand[] {
  return indices.toSorted((a, b) => a - b).flatMap((index) => commands[index] ?? []);
}
