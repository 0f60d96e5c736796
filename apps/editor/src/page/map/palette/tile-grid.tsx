import type { MapStamp } from "@halvane/shared/model/map-stamps";
import type { Tileset } from "@halvane/shared/model/tilesets";
import { useVirtualizer } from "@tanstack/react-virtual";
import { useMemo, useRef } from "react";
import { Button } from "../../form/button";
import { useColumns } from "../../frame/use-columns";
import { useEditorStore } from "../../store/editor-store";
import { ALL_CATEGORIES, useMapEditor } from "../map-editor-state";
import { objectPieces } from "./object-pieces";
import { terrainEntries, tileEntries } from "./palette-entries";
import { TileEntry } from "./tile-entry";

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
    const filter = {
      search,
      category,
      favoritesOnly,
      showTerrainPieces,
      favoriteTileIds,
      recentTileIds,
      objectPieces: pieces,
    };
    return isTerrainTool ? terrainEntries(tileset, filter) : tileEntries(tileset, filter);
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
      {entries.length === 0 && <NoTiles isFiltered={isFiltered} isTerrainTool={isTerrainTool} />}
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

function NoTiles({ isFiltered, isTerrainTool }: { isFiltered: boolean; isTerrainTool: boolean }) {
  if (isTerrainTool && !isFiltered) {
    return <p className="muted">This tileset has no terrain brushes: use the pencil (B).</p>;
  }
  const showAll = () => useMapEditor.setState({ search: "", category: ALL_CATEGORIES, favoritesOnly: false });
  return (
    <>
      <p className="muted">No tiles match these filters.</p>
      {isFiltered && (
        <Button small onClick={showAll}>
          Show all tiles
        </Button>
      )}
    </>
  );
}
