import { mapIndex } from "@halvane/shared/maps/cells";
import { roleOf } from "@halvane/shared/maps/layers";
import type { GameMap } from "@halvane/shared/model/maps";
import { useEditorStore } from "../../store/editor-store";
import { activeMap } from "./edit-active-map";

/** Tells the author which events are now inside a house, where the map and the game hide characters. */
export function reportCoveredEvents(before: GameMap | undefined): void {
  const after = activeMap();
  if (!before || !after) return;
  const tops = after.layers.filter((layer) => layer.visible && roleOf(layer) === "foreground");
  const covered = before.events.filter(({ x, y }) => {
    const cell = mapIndex(after, x, y);
    const isClosed = after.collision[cell] && !before.collision[cell];
    return isClosed && tops.some(({ data }) => data[cell]! >= 0);
  });
  if (covered.length === 0) return;
  const [events, them] =
    covered.length === 1
      ? [`The event "${covered[0]!.name}" is`, "it"]
      : [`${covered.length} events are`, "them"];
  const message = `${events} now covered. To move ${them}, drag ${them} with Inspect (S).`;
  useEditorStore.getState().addOutput("info", message);
}
