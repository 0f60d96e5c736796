import { tilesetLookup } from "@halvane/shared/maps/tileset-lookup";
import type { MapStamp } from "@halvane/shared/model/map-stamps";
import type { Tileset } from "@halvane/shared/model/tilesets";
import { memo, useEffect, useMemo } from "react";
import { Checkbox, Select, TextInput } from "../../form/controls";
import { useEditorStore } from "../../store/editor-store";
import { ALL_CATEGORIES, useMapEditor } from "../map-editor-state";
import { selectBestMatch } from "../select-best-match";
import { SidePanelHeading } from "../side-panel-heading";
import { writeFavoriteTileIds } from "./favorite-tiles";
import { terrainEntries } from "./palette-entries";
import { TileGrid } from "./tile-grid";
import { tilePreviewStyle } from "./tile-preview-style";
import { tileCategories, tileSearch } from "./visible-tiles";
import "./tile-palette.css";

/** Tags that tell the painting tools which pieces of terrain join. Authors don't need them. */
const DRAWING_TAG = /^(renaissance|terrain-contour|phase-group:.*|blend-under-.*|texture-\d|variant-\d+)$/;

interface TilePaletteProps {
  tileset: Tileset;
  /** The same tileset without tiles that have no picture. */
  offered: Tileset;
  stamps: readonly MapStamp[];
  sheetUrl: string;
}

export const TilePalette = memo(function TilePalette(props: TilePaletteProps) {
  const { tileset, offered, stamps, sheetUrl } = props;
  const favoriteTileIds = useMapEditor((state) => state.favoriteTileIds);
  const isTerrainTool = useMapEditor((state) => state.tool === "terrain");
  useEffect(() => writeFavoriteTileIds(favoriteTileIds), [favoriteTileIds]);

  return (
    <>
      <SidePanelHeading eyebrow="Tileset" title={tileset.name} />
      <TileFilters tileset={offered} />
      <TileGrid
        key={`${tileset.id} ${isTerrainTool}`}
        isTerrainTool={isTerrainTool}
        tileset={offered}
        stamps={stamps}
        sheetUrl={sheetUrl}
      />
      <SelectedTile tileset={tileset} sheetUrl={sheetUrl} />
    </>
  );
});

function TileFilters({ tileset }: { tileset: Tileset }) {
  const isTerrainTool = useMapEditor((state) => state.tool === "terrain");
  const search = useMapEditor((state) => state.search);
  const category = useMapEditor((state) => state.category);
  const favoritesOnly = useMapEditor((state) => state.favoritesOnly);
  const showTerrainPieces = useMapEditor((state) => state.showTerrainPieces);
  const categories = useMemo(() => tileCategories(tileset), [tileset]);
  const set = useMapEditor.setState;
  // Resets the selected category if the tileset of a newly opened map doesn't have it.
  useEffect(() => {
    if (!categories.includes(category)) set({ category: ALL_CATEGORIES });
  }, [categories, category]);
  // A search kept from another map or tool must not leave the list empty.
  useEffect(() => {
    const filter = { ...useMapEditor.getState(), recentTileIds: [] };
    const isFound = isTerrainTool
      ? terrainEntries(tileset, filter, useEditorStore.getState().selectedTileId).length > 0
      : tileset.tiles.some(tileSearch(filter.search));
    if (!isFound) set({ search: "" });
  }, [tileset, isTerrainTool]);

  return (
    <div className="tile-filters stack">
      <TextInput
        type="search"
        placeholder="Search tiles and tags"
        aria-label="Search tiles"
        value={search}
        onChange={({ target }) => set({ search: target.value })}
        onKeyDown={selectBestMatch}
      />
      {!isTerrainTool && (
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
            onChange={(favoritesOnly) => set({ favoritesOnly })}
          />
        </div>
      )}
      <Checkbox
        label="Individual terrain joins"
        checked={showTerrainPieces}
        onChange={(showTerrainPieces) => set({ showTerrainPieces })}
      />
    </div>
  );
}

function SelectedTile({ tileset, sheetUrl }: Pick<TilePaletteProps, "tileset" | "sheetUrl">) {
  const selectedTileId = useEditorStore((state) => state.selectedTileId);
  const tile = tilesetLookup(tileset).tiles[selectedTileId];
  return (
    <footer className="selected-tile row">
      <span className="tile-preview" style={tilePreviewStyle(tile, tileset, sheetUrl, 40)} />
      <span className="tile-text">
        <strong className="ellipsis">{tile?.name}</strong>
        <small>
          Tile {selectedTileId} · {tile?.layerRecommendation ?? "ground"} layer
        </small>
        <small className="ellipsis">
          {tile?.tags.filter((tag) => !DRAWING_TAG.test(tag)).join(", ") || "No tags"}
        </small>
      </span>
    </footer>
  );
}
