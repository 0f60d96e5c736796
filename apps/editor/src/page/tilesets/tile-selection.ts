import { useCallback } from "react";
import { createViewState } from "../view-state/create-view-state";

export const SHEET_ZOOM = { min: 1, max: 6, step: 1 };

export const useSheetZoom = createViewState({ zoom: 2 });

const NO_TILES: readonly number[] = [];

export const useSelectedTiles = createViewState<Readonly<Record<string, readonly number[]>>>({});

/** Selects a tile for the Tileset Editor from another tool. */
export function selectTile(tilesetId: string, tileId: number): void {
  useSelectedTiles.setState({ [tilesetId]: [tileId] });
}

/** The tiles selected in the Tileset Editor, and a function that changes the selection. */
export function useTileSelection(tilesetId = "") {
  const selected = useSelectedTiles((tiles) => tiles[tilesetId]) ?? NO_TILES;
  const select = useCallback(
    (change: (selected: readonly number[]) => readonly number[]) =>
      useSelectedTiles.setState((tiles) => ({ [tilesetId]: change(tiles[tilesetId] ?? NO_TILES) })),
    [tilesetId],
  );
  return [selected, select] as const;
}
