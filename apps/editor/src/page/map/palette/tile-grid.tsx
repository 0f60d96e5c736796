import type { MapStamp } from "@halvane/shared/model/map-stamps";
import type { TileDefinition, Tileset } from "@halvane/shared/model/tilesets";
import { useVirtualizer } from "@tanstack/react-virtual";
import { memo, useMemo, useRef } from "react";
import { Button } from "../../form/button";
import { useColumns } from "../../frame/use-columns";
import { useEditorStore } from "../../store/editor-store";
import { ALL_CATEGORIES, useMapEditor } from "../map-editor-state";
import { objectPieces } from "./object-pieces";
import { terrainBrushes } from "./terrain-brushes";
import { tilePreviewStyle } from "./tile-preview-style";
import { visibleTiles, withRecentTile } from "./visible-tiles";

const ROW_HEIGHT = 44;
/** Room for a tile's picture and a readable piece of its name. */
const COLUMN_WIDTH = 118;
const MIN_COLUMNS = 2;

interface TileGridProps {
  tileset: Tileset;
  stamps: readonly MapStamp[];
  sheetUrl: string;
}

/** The tiles that match the filters; only those in sight are in the page. */
export function TileGrid({ tileset, stamps, sheetUrl }: TileGridProps) {
  const isTerrainTool = useMapEditor((state) => state.tool === "terrain");
  const search = useMapEditor((state) => state.search);
  const category = useMapEditor((state) => state.category);
  const favoritesOnly = useMapEditor((state) => state.favoritesOnly);
  const showTerrainPieces = useMapEditor((state) => state.showTerrainPieces);
  const favoriteTileIds = useMapEditor((state) => state.favoriteTileIds);
  const recentTileIds = useMapEditor((state) => state.recentTileIds);
  const selectedTileId = useEditorStore((state) => state.selectedTileId);

  const pieces = useMemo(() => objectPieces(stamps), [stamps]);
  const entries = useMemo(() => {
    if (isTerrainTool && !showTerrainPieces) return terrainBrushes(tileset, search);
    const tiles = visibleTiles(tileset, {
      search,
      category: isTerrainTool ? ALL_CATEGORIES : category,
      favoritesOnly: favoritesOnly && !isTerrainTool,
      showTerrainPieces,
      favoriteTileIds,
      recentTileIds,
      objectPieces: pieces,
    });
    const shown = isTerrainTool ? tiles.filter((tile) => tile.autotileGroup) : tiles;
    return shown.map((tile) => ({ tile, label: tile.name }));
  }, [
    isTerrainTool,
    tileset,
    search,
    category,
    favoritesOnly,
    showTerrainPieces,
    favoriteTileIds,
    recentTileIds,
    pieces,
  ]);
  const isFiltered =
    search.trim() !== "" || (!isTerrainTool && (category !== ALL_CATEGORIES || favoritesOnly));
  const scroller = useRef<HTMLDivElement>(null);
  const list = useRef<HTMLDivElement>(null);
  const columns = useColumns(scroller, COLUMN_WIDTH, MIN_COLUMNS);
  const rows = useVirtualizer({
    count: Math.ceil(entries.length / columns),
    getScrollElement: () => scroller.current,
    estimateSize: () => ROW_HEIGHT,
    scrollMargin: list.current?.offsetTop ?? 0,
    overscan: 4,
  });

  return (
    <div ref={scroller} className="tile-grid">
      <small className="tile-note">Terrain brushes connect their edges as you paint.</small>
      {pieces.size > 0 && !isTerrainTool && category === ALL_CATEGORIES && search.trim() === "" && (
        <small className="tile-note" title="Their single tiles are under their categories.">
          Trees and houses: Stamp tool (M).
        </small>
      )}
      {entries.length === 0 && (
        <>
          <p className="muted">No tiles match these filters.</p>
          {isFiltered ? (
            <Button
              small
              onClick={() =>
                useMapEditor.setState({ search: "", category: ALL_CATEGORIES, favoritesOnly: false })
              }
            >
              Show all tiles
            </Button>
          ) : (
            isTerrainTool && <p className="muted">This tileset has no terrain brushes: use the pencil (B).</p>
          )}
        </>
      )}
      <div ref={list} className="tile-rows" style={{ height: rows.getTotalSize() }}>
        {rows.getVirtualItems().map((row) => (
          <div
            key={row.key}
            className="tile-row"
            style={{
              transform: `translateY(${row.start - rows.options.scrollMargin}px)`,
              gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))`,
            }}
          >
            {entries.slice(row.index * columns, (row.index + 1) * columns).map(({ tile, label }) => (
              <TileEntry
                key={tile.id}
                tile={tile}
                label={label}
                tileset={tileset}
                sheetUrl={sheetUrl}
                selected={tile.id === selectedTileId}
                favorite={favoriteTileIds.has(tile.id)}
              />
            ))}
          </div>
        ))}
      </div>
    </div>
  );
}

interface TileEntryProps {
  tile: TileDefinition;
  label: string;
  tileset: Tileset;
  sheetUrl: string;
  selected: boolean;
  favorite: boolean;
}

const TileEntry = memo(function TileEntry(props: TileEntryProps) {
  const { tile, label, tileset, sheetUrl, selected, favorite } = props;
  const traits = [tile.animation && "animated", tile.collision && "blocked"].filter(Boolean);
  return (
    <div className={`tile-entry ${selected ? "active" : ""}`}>
      <button
        type="button"
        className="tile-button"
        aria-pressed={selected}
        title={tile.collision ? `${label} · blocked` : label}
        onClick={() => chooseTile(tile.id)}
      >
        <span className="tile-preview" style={tilePreviewStyle(tile, tileset, sheetUrl)} />
        <span className="tile-text">
          <span className="tile-name">{label}</span>
          {traits.length > 0 && (
            <small className={traits.length > 1 ? "two-traits" : ""}>{traits.join(" ")}</small>
          )}
        </span>
      </button>
      <button
        type="button"
        className="tile-star"
        aria-pressed={favorite}
        aria-label={favorite ? `Remove ${label} from favorites` : `Add ${label} to favorites`}
        onClick={() => toggleFavorite(tile.id)}
      >
        {favorite ? "★" : "☆"}
      </button>
    </div>
  );
});

function chooseTile(tileId: number) {
  useEditorStore.getState().setSelectedTile(tileId);
  useMapEditor.setState(({ recentTileIds }) => ({ recentTileIds: withRecentTile(recentTileIds, tileId) }));
}

function toggleFavorite(tileId: number) {
  useMapEditor.setState(({ favoriteTileIds }) => {
    const changed = new Set(favoriteTileIds);
    if (!changed.delete(tileId)) changed.add(tileId);
    return { favoriteTileIds: changed };
  });
}
