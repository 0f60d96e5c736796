import {
  type KeyboardEvent,
  type MouseEvent,
  type RefObject,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import type { PaletteEntry } from "./palette-entries";

/** The list is a single stop for the Tab key; the arrow keys, Home and End lead from tile to tile. */
export function useTileKeys(
  entries: readonly PaletteEntry[],
  columns: number,
  list: RefObject<HTMLElement | null>,
) {
  const [reachedId, setReachedId] = useState<number>();
  const bringFocus = useRef(false);
  const placeOf = (wanted: (entry: PaletteEntry) => boolean) => entries.findIndex(wanted);
  const reached = placeOf(({ tile }) => tile.id === reachedId);
  const place = Math.max(0, reached >= 0 ? reached : placeOf(({ chosen }) => chosen));

  // The tile may only now have come into the page, or have moved to the front because it was chosen.
  useLayoutEffect(() => {
    if (!bringFocus.current) return;
    bringFocus.current = false;
    list.current?.querySelector<HTMLElement>(`[data-tile="${reachedId}"]`)?.focus();
  });

  function reach(tileId: number | undefined) {
    if (tileId === undefined) return;
    bringFocus.current = true;
    setReachedId(tileId);
  }

  return {
    /** Of the tile that the Tab key leads to. */
    place,
    onKeyDown(event: KeyboardEvent) {
      const last = entries.length - 1;
      const target = {
        ArrowLeft: place - 1,
        ArrowRight: place + 1,
        ArrowUp: place - columns,
        ArrowDown: place + columns,
        Home: 0,
        End: last,
      }[event.key];
      if (target === undefined || event.ctrlKey || event.altKey || event.metaKey) return;
      event.preventDefault();
      if (target >= 0 && target <= last) reach(entries[target]!.tile.id);
    },
    onClick({ target, detail }: MouseEvent) {
      const tile = (target as HTMLElement).closest<HTMLElement>("[data-tile]");
      if (!tile) return;
      const tileId = Number(tile.dataset.tile);
      // A pointer needs no focus, and a list that scrolls to the front would be in its way.
      if (detail === 0) reach(tileId);
      else setReachedId(tileId);
    },
  };
}
