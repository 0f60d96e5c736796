import { useLayoutEffect, useMemo } from "react";
import { createViewState } from "../../view-state/create-view-state";
import type { MapEditorState } from "../map-editor-state";
import type { TileOrder } from "./visible-tiles";

interface KeptOrder {
  filters: string;
  order: TileOrder;
}

/** By tileset. */
const useKeptOrders = createViewState<Record<string, KeptOrder>>({});

type Filters = Pick<MapEditorState, "search" | "category" | "favoritesOnly" | "showTerrainPieces">;

export const filtersInWords = ({ search, category, favoritesOnly, showTerrainPieces }: Filters) =>
  [search.trim(), category, favoritesOnly, showTerrainPieces].join("\n");

/**
 * New favorites and recent tiles only move to the front when the filters change the list anyway: no tile moves under the
 * pointer, and the author finds each where it was.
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
