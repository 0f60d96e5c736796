import type { Cell } from "@halvane/shared/maps/cells";
import { roleOf } from "@halvane/shared/maps/layers";
import { regionFromCorners } from "@halvane/shared/maps/map-points";
import { tilesetLookup } from "@halvane/shared/maps/tileset-lookup";
import type { GameMap, TileLayer } from "@halvane/shared/model/maps";
import type { TileDefinition, Tileset } from "@halvane/shared/model/tilesets";
import { useEditorStore } from "../store/editor-store";
import { useMapEditor } from "./map-editor-state";
import { paintsTile, TOOLS } from "./painting/tools";
import { changesWhenPainted, joinsByBrushOnly, materialName } from "./palette/terrain-brushes";

export function MapStatusBar({ map, tileset }: { map: GameMap; tileset: Tileset }) {
  const pointer = useMapEditor((state) => state.pointer);
  const spanStart = useMapEditor((state) => state.spanStart);
  const tool = useMapEditor((state) => state.tool);
  const showTerrainPieces = useMapEditor((state) => state.showTerrainPieces);
  const activeLayerId = useEditorStore((state) => state.activeLayerId);
  const selectedTileId = useEditorStore((state) => state.selectedTileId);
  const layer = map.layers.find((candidate) => candidate.id === activeLayerId);
  const tile = paintsTile(tool) ? tilesetLookup(tileset).tiles[selectedTileId] : undefined;
  const advice =
    (tile && tool !== "terrain" && adviceOnEdges(tile, showTerrainPieces)) ||
    (tile && layer && adviceOnLayer(tile, layer));
  return (
    <footer className="map-status">
      <span>
        {map.width} × {map.height} tiles · {map.tileWidth}px
      </span>
      <span>{pointer ? `x ${pointer.x}, y ${pointer.y}` : "Move over the map"}</span>
      {pointer && spanStart && <span>{spanSize(spanStart, pointer)}</span>}
      <span>{TOOLS.find(({ id }) => id === tool)!.label}</span>
      {layer && (
        <span className={layer.locked || !layer.visible ? "map-status-warning" : ""}>
          {layerState(layer)}
        </span>
      )}
      {advice && <span className="map-status-warning">{advice}</span>}
    </footer>
  );
}

function layerState({ name, locked, visible }: TileLayer): string {
  if (locked) return `${name} is locked`;
  return visible ? name : `${name} is hidden`;
}

function adviceOnEdges(tile: TileDefinition, choosesPieces: boolean): string | undefined {
  if (changesWhenPainted(tile)) return `The cells around choose the edges of ${materialName(tile)}`;
  return !choosesPieces && joinsByBrushOnly(tile)
    ? `Terrain (T) joins the edges of ${materialName(tile)}`
    : undefined;
}

function adviceOnLayer({ name, layerRecommendation: role }: TileDefinition, layer: TileLayer) {
  return role !== undefined && role !== roleOf(layer) && `${name} is meant for a ${role} layer`;
}

function spanSize(start: Cell, end: Cell): string {
  const { width, height } = regionFromCorners(start.x, start.y, end.x, end.y);
  return `${width} × ${height}`;
}
