import { mapIndex } from "@halvane/shared/maps/cells";
import type { GameMap } from "@halvane/shared/model/maps";
import { useEditorStore } from "../../store/editor-store";
import { isCovered } from "../tiles-above";
import { activeMap } from "./edit-active-map";

/** Tells the author which events are now inside a house, where the map and the game hide characters. */
export function reportCoveredEvents(before: GameMap | undefined): void {
  const after = activeMap();
  if (!before || !after) return;
  const covered = before.events.filter((event) => {
    const cell = mapIndex(after, event.x, event.y);
    return after.collision[cell] && !before.collision[cell] && isCovered(after, event);
  });
  if (covered.length === 0) return;
  const [events, them] =
    covered.length === 1
      ? [`The event "${covered[0]!.name}" is`, "it"]
      : [`${covered.length} events are`, "them"];
  const message = `${events} now covered. To move ${them}, drag ${them} with Inspect (S).`;
  useEditorStore.getState().addOutput("info", message);
}
