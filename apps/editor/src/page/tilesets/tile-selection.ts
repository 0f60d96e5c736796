import { useCallback } from "react";
import { createViewState } from "../view-state/create-view-state";

/** What the author has chosen on a sheet last. */
interface TileSelection {
  tilesetId: string;
  tileIds: readonly number[];
}

export const useSheetZoom = createViewState({ zoom: 2 });

const NO_TILES: readonly number[] = [];

export const useChosenTiles = createViewState<TileSelection>({ tilesetId: "", tileIds: NO_TILES });

/** For other tools that lead to a tile. */
export function selectTile(tilesetId: string, tileId: number): void {
  useChosenTiles.setState({ tilesetId, tileIds: [tileId] });
}

/** The tiles of the tileset that are chosen in its editor, and what changes the choice. */
export function useTileSelection(tilesetId: string | undefined) {
  const selected = useChosenTiles((selection) =>
    selection.tilesetId === tilesetId ? selection.tileIds : NO_TILES,
  );
  const select = useCallback(
    (change: (selected: readonly number[]) => readonly number[]) =>
      useChosenTiles.setState((selection) => ({
        tilesetId,
        tileIds: change(selection.tilesetId === tilesetId ? selection.tileIds : NO_TILES),
      })),
    [tilesetId],
  );
  return [selected, select] as const;
}
