import { tilesetLookup } from "@halvane/shared/maps/tileset-lookup";
import type { TileDefinition, Tileset } from "@halvane/shared/model/tilesets";
import { useVirtualizer } from "@tanstack/react-virtual";
import { memo, useEffect, useMemo, useRef } from "react";
import { Checkbox, Select, TextInput } from "../../form/controls";
import { useEditorStore } from "../../store/editor-store";
import { ALL_CATEGORIES, useMapEditor } from "../map-editor-state";
import { SidePanelHeading } from "../side-panel-heading";
import { writeFavoriteTileIds } from "./favorite-tiles";
import { tilePreviewStyle } from "./tile-preview-style";
import { tileCategories, visibleTiles, withRecentTile } from "./visible-tiles";
import "./tile-palette.css";

const COLUMNS = 2;
const ROW_HEIGHT = 44;

interface TilePaletteProps {
  tileset: Tileset;
  sheetUrl: string;
}

export const TilePalette = memo(function TilePalette({ tileset, sheetUrl }: TilePaletteProps) {
  const favoriteTileIds = useMapEditor((state) => state.favoriteTileIds);
  useEffect(() => writeFavoriteTileIds(favoriteTileIds), [favoriteTileIds]);

  return (
    <>
      <SidePanelHeading eyebrow="Tileset" title={tileset.name} />
      <TileFilters tileset={tileset} />
      <TileGrid tileset={tileset} sheetUrl={sheetUrl} />
      <SelectedTile tileset={tileset} sheetUrl={sheetUrl} />
    </>
  );
});

function TileFilters({ tileset }: { tileset: Tileset }) {
  const search = useMapEditor((state) => state.search);
  const category = useMapEditor((state) => state.category);
  const favoritesOnly = useMapEditor((state) => state.favoritesOnly);
  const showTerrainPieces = useMapEditor((state) => state.showTerrainPieces);
  const categories = useMemo(() => tileCategories(tileset), [tileset]);
  const set = useMapEditor.setState;
  // Another map's tileset may not have the category that was chosen for the last one.
  useEffect(() => {
    if (!categories.includes(category)) set({ category: ALL_CATEGORIES });
  }, [categories, category, set]);

  return (
    <div className="tile-filters">
      <TextInput
        type="search"
        placeholder="Search tiles and tags"
        aria-label="Search tiles"
        value={search}
        onChange={({ target }) => set({ search: target.value })}
      />
      <div className="row">
        <Select
          aria-label="Tile category"
          value={category}
          onChange={({ target }) => set({ category: target.value })}
        >
          {categories.map((name) => (
            <option key={name}>{name}</option>
          ))}
        </Select>
        <Checkbox
          label="Favorites"
          checked={favoritesOnly}
          onChange={({ target }) => set({ favoritesOnly: target.checked })}
        />
      </div>
      <Checkbox
        label="Individual terrain joins"
        checked={showTerrainPieces}
        onChange={({ target }) => set({ showTerrainPieces: target.checked })}
      />
      <small className="muted">Terrain brushes connect their edges as you paint.</small>
    </div>
  );
}

function TileGrid({ tileset, sheetUrl }: TilePaletteProps) {
  const search = useMapEditor((state) => state.search);
  const category = useMapEditor((state) => state.category);
  const favoritesOnly = useMapEditor((state) => state.favoritesOnly);
  const showTerrainPieces = useMapEditor((state) => state.showTerrainPieces);
  const favoriteTileIds = useMapEditor((state) => state.favoriteTileIds);
  const recentTileIds = useMapEditor((state) => state.recentTileIds);
  const selectedTileId = useEditorStore((state) => state.selectedTileId);

  const tiles = useMemo(
    () =>
      visibleTiles(tileset, {
        search,
        category,
        favoritesOnly,
        showTerrainPieces,
        favoriteTileIds,
        recentTileIds,
      }),
    [tileset, search, category, favoritesOnly, showTerrainPieces, favoriteTileIds, recentTileIds],
  );
  const scroller = useRef<HTMLDivElement>(null);
  const rows = useVirtualizer({
    count: Math.ceil(tiles.length / COLUMNS),
    getScrollElement: () => scroller.current,
    estimateSize: () => ROW_HEIGHT,
    overscan: 4,
  });

  return (
    <div ref={scroller} className="tile-grid">
      {tiles.length === 0 && <p className="muted">No tiles match these filters.</p>}
      <div style={{ position: "relative", height: rows.getTotalSize() }}>
        {rows.getVirtualItems().map((row) => (
          <div key={row.key} className="tile-row" style={{ transform: `translateY(${row.start}px)` }}>
            {tiles.slice(row.index * COLUMNS, (row.index + 1) * COLUMNS).map((tile) => (
              <TileEntry
                key={tile.id}
                tile={tile}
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

interface TileEntryProps extends TilePaletteProps {
  tile: TileDefinition;
  selected: boolean;
  favorite: boolean;
}

const TileEntry = memo(function TileEntry({ tile, tileset, sheetUrl, selected, favorite }: TileEntryProps) {
  const traits = [tile.animation && "animated", tile.collision && "blocked"].filter(Boolean).join(" ");
  return (
    <div className={`tile-entry ${selected ? "active" : ""}`}>
      <button
        type="button"
        className="tile-button"
        aria-pressed={selected}
        title={tile.collision ? `${tile.name} · blocked` : tile.name}
        onClick={() => chooseTile(tile.id)}
      >
        <span className="tile-preview" style={tilePreviewStyle(tile, tileset, sheetUrl)} />
        <span className="tile-text">
          <span className="tile-name">{tile.name}</span>
          {traits && <small>{traits}</small>}
        </span>
      </button>
      <button
        type="button"
        className="tile-star"
        aria-pressed={favorite}
        aria-label={favorite ? `Remove ${tile.name} from favorites` : `Add ${tile.name} to favorites`}
        onClick={() => toggleFavorite(tile.id)}
      >
        {favorite ? "★" : "☆"}
      </button>
    </div>
  );
});

function SelectedTile({ tileset, sheetUrl }: TilePaletteProps) {
  const selectedTileId = useEditorStore((state) => state.selectedTileId);
  const tile = tilesetLookup(tileset).tiles[selectedTileId];
  return (
    <footer className="selected-tile">
      <span className="tile-preview" style={tilePreviewStyle(tile, tileset, sheetUrl, 40)} />
      <span className="tile-text">
        <strong className="ellipsis">{tile?.name}</strong>
        <small>
          Tile {selectedTileId} · {tile?.layerRecommendation ?? "ground"} layer
        </small>
        <small className="ellipsis">{tile?.tags.join(", ") || "No tags"}</small>
      </span>
    </footer>
  );
}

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
