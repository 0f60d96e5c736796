import { useLayoutEffect, useMemo } from "react";
import { createViewState } from "../../view-state/create-view-state";
import type { MapEditorState } from "../map-editor-state";
import type { TileOrder } from "./visible-tiles";

interface KeptOrder {
  filters: string;
  order: TileOrder;
}

/** The order in which each tileset's tiles were last shown, by tileset id. */
const useKeptOrders = createViewState<Record<string, KeptOrder>>({});

type Filters = Pick<MapEditorState, "search" | "category" | "favoritesOnly" | "showTerrainPieces">;

export const filtersInWords = ({ search, category, favoritesOnly, showTerrainPieces }: Filters) =>
  [search.trim(), category, favoritesOnly, showTerrainPieces].join("\n");

/**
 * Returns the order of the tiles, which only changes with the filters, so that no tile moves under the pointer. New
 * favorites and recent tiles move to the front at the next change.
 */
export function usePaletteOrder(tilesetId: string, filters: string, latest: TileOrder): TileOrder {
  // biome-ignore lint/correctness/useExhaustiveDependencies: later favorites and recent tiles must not move the tiles.
  const order = useMemo(() => {
    const kept = useKeptOrders.getState()[tilesetId];
    return kept?.filters === filters ? kept.order : latest;
  }, [tilesetId, filters]);
  useLayoutEffect(
    () => useKeptOrders.setState({ [tilesetId]: { filters, order } }),
    [tilesetId, filters, order],
  );
  return order;
}
