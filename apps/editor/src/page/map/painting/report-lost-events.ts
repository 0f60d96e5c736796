import type { GameMap } from "@halvane/shared/model/maps";
import { useEditorStore } from "../../store/editor-store";

/** Tells the author that events were deleted with their cells, because these cells may have been out of view. */
export function reportLostEvents(before: GameMap, after: GameMap): void {
  const kept = new Set(after.events.map(({ id }) => id));
  const lost = before.events.filter(({ id }) => !kept.has(id));
  if (lost.length === 0) return;
  const gone = lost.length === 1 ? `The event "${lost[0]!.name}" was` : `${lost.length} events were`;
  const message = `${gone} deleted with part of ${after.name}. Undo restores everything.`;
  useEditorStore.getState().addOutput("info", message);
}
