import { markOf } from "@halvane/shared/maps/tile-marks";
import type { TileDefinition, Tileset } from "@halvane/shared/model/tilesets";
import { memo } from "react";
import { useEditorStore } from "../../store/editor-store";
import { selectInPlace } from "../../view-state/list-memory";
import { useMapEditor } from "../map-editor-state";
import { selectOnPress } from "../select-on-press";
import { tilePreviewStyle } from "./tile-preview-style";
import { withRecentTile } from "./visible-tiles";

interface TileEntryProps {
  tile: TileDefinition;
  label: string;
  tileset: Tileset;
  sheetUrl: string;
  listName: string;
  selected: boolean;
  favorite: boolean;
  /** True for the one tile whose buttons the Tab key reaches. The arrow keys lead from there to the other tiles. */
  reachable: boolean;
}

/** A tile to paint with, and the star that makes it a favorite. */
export const TileEntry = memo(function TileEntry(props: TileEntryProps) {
  const { tile, label, tileset, sheetUrl, listName, selected, favorite, reachable } = props;
  const tabIndex = reachable ? 0 : -1;
  const blocks = markOf(tile) === "blocks" && tile.layerRecommendation !== "foreground";
  const traits = [tile.animation && "animated", blocks && "blocked"].filter(Boolean);
  return (
    <div className={`tile-entry ${selected ? "active" : ""}`}>
      <button
        type="button"
        className="tile-button"
        data-tile={tile.id}
        tabIndex={tabIndex}
        aria-pressed={selected}
        title={blocks ? `${label} · blocked` : label}
        {...selectOnPress(() => chooseTile(listName, tileset.id, tile.id))}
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
        className="tile-star row-buttons"
        data-tile={tile.id}
        tabIndex={tabIndex}
        aria-pressed={favorite}
        aria-label={favorite ? `Remove ${label} from favorites` : `Add ${label} to favorites`}
        onClick={() => toggleFavorite(tile.id)}
      >
        {favorite ? "★" : "☆"}
      </button>
    </div>
  );
});

function chooseTile(listName: string, tilesetId: string, tileId: number) {
  selectInPlace(listName, tileId);
  useEditorStore.getState().setSelectedTile(tileId);
  useMapEditor.setState(({ recentTileIds }) => ({
    recentTileIds: { ...recentTileIds, [tilesetId]: withRecentTile(recentTileIds[tilesetId] ?? [], tileId) },
  }));
}

function toggleFavorite(tileId: number) {
  useMapEditor.setState(({ favoriteTileIds }) => {
    const changed = new Set(favoriteTileIds);
    if (!changed.delete(tileId)) changed.add(tileId);
    return { favoriteTileIds: changed };
  });
}
