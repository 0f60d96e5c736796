import { renameReferences } from "@halvane/shared/maps/copy-events";
import { type NamesOfMap, namesakesOn, namesOfMap } from "@halvane/shared/maps/namesakes";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { GameMap } from "@halvane/shared/model/maps";
import { create } from "zustand";
import { useMapEditor } from "../../map/map-editor-state";

interface CommandClipboard {
  commands: readonly EventCommand[];
  /** Of the map where they were copied. */
  names?: NamesOfMap;
  /** While commands are ticked in the list on show: wherever the focus is, they are meant rather than their event. */
  ticked: { copy: () => void; cut: () => void } | null;
}

/**
 * Lasts while the editor is open, so that commands reach the events of other maps and of other projects. The check names
 * what they miss there.
 */
export const useCommandClipboard = create<CommandClipboard>()(() => ({ commands: [], ticked: null }));

/** In place of whatever was copied before, on the map too: "Paste" means what was copied last. */
export function holdCommands(commands: readonly EventCommand[], map: GameMap | undefined): void {
  useCommandClipboard.setState({ commands, names: map && namesOfMap(map) });
  useMapEditor.setState({ copiedPiece: null, copiedEvent: null });
}

/** For an event of this map: whom they name on their own is here whoever has the same name. */
export function heldCommandsFor(map: GameMap | undefined): EventCommand[] {
  const { commands, names } = useCommandClipboard.getState();
  const copies = structuredClone([...commands]);
  if (map && names) renameReferences(copies, namesakesOn(map, names));
  return copies;
}

/** The commands at the places given, in the order of the list. They are never changed in place, so none is copied. */
export function pickCommands(commands: readonly EventCommand[], indices: readonly number[]): EventCommand[] {
  return indices.toSorted((a, b) => a - b).flatMap((index) => commands[index] ?? []);
}
