import type { Point } from "@halvane/shared/model/identifiers";
import type { GameMap } from "@halvane/shared/model/maps";
import { createId } from "@halvane/shared/model/record-ids";
import { useEditorStore } from "../../store/editor-store";
import { activeMap, applyMapOperation } from "./edit-active-map";
import { followContents } from "./follow-contents";
import { reportLostEvents } from "./report-lost-events";

/**
 * Applies `change`, which moves the active map's contents by `distance`. The same undo step updates everything that
 * refers to the map's cells.
 */
export function moveContents(label: string, change: (map: GameMap) => GameMap, distance: Point): void {
  const { mutateBundle } = useEditorStore.getState();
  const step = createId("map-move");
  const before = activeMap();
  applyMapOperation(label, change, step);
  const after = activeMap();
  if (before && after) reportLostEvents(before, after);
  if (!after || (distance.x === 0 && distance.y === 0)) return;
  mutateBundle(label, (draft) => followContents(draft, after, distance), step);
}
