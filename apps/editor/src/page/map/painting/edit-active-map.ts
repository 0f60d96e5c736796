import { holdsTheSame } from "@halvane/shared/maps/holds-the-same";
import { markChangedCells } from "@halvane/shared/maps/mark-changed-cells";
import { retileContourChanges } from "@halvane/shared/maps/terrain/contour-retiling";
import type { GameMap } from "@halvane/shared/model/maps";
import type { Tileset } from "@halvane/shared/model/tilesets";
import { useEditorStore } from "../../store/editor-store";

const store = useEditorStore.getState;

export function activeMap(): GameMap | undefined {
  const { openedProject, activeMapId } = store();
  return openedProject?.bundle.maps.find((map) => map.id === activeMapId);
}

export function tilesetOf(map: GameMap): Tileset | undefined {
  return store().openedProject?.bundle.tilesets.find((tileset) => tileset.id === map.tilesetId);
}

/**
 * One labelled edit of the map on show. Consecutive edits with the same group key are undone as one step; one that
 * leaves all as it was is none.
 */
export function mutateCanvasMap(label: string, change: (map: GameMap) => GameMap, groupKey?: string): void {
  const map = activeMap();
  const changed = map && change(map);
  if (changed && !holdsTheSame(map, changed)) store().mutateMap(label, map.id, () => changed, groupKey);
}

/**
 * As `mutateCanvasMap`; terrain around whatever changed takes its edges and textures anew. The cells that the
 * change answers must be its own copies or the map's: copying millions of them once more takes long.
 */
export function applyMapOperation(label: string, change: (map: GameMap) => GameMap, groupKey?: string): void {
  mutateCanvasMap(label, (map) => withEdges(map, change(map)), groupKey);
}

/** As `applyMapOperation`, for what changes tiles alone: the cells are closed and opened by what then lies there. */
export function changeTiles(label: string, change: (map: GameMap) => GameMap): void {
  mutateCanvasMap(label, (map) => {
    const changed = withEdges(map, change(map));
    const tileset = tilesetOf(changed);
    return tileset ? markChangedCells(map, changed, tileset) : changed;
  });
}

function withEdges(map: GameMap, changed: GameMap): GameMap {
  const tileset = tilesetOf(changed);
  return tileset ? retileContourChanges(map, changed, tileset, (cells) => cells) : changed;
}
