import {
  type KeyboardEvent,
  type MouseEvent,
  type RefObject,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import { stepInList } from "../../form/step-in-list";
import type { PaletteEntry } from "./palette-entries";

const TILE = ".tile-button";
const STAR = ".tile-star";

/** Keyboard navigation: the list is one stop for the Tab key, and the arrow keys move between tiles. */
export function useTileKeys(
  entries: readonly PaletteEntry[],
  columns: number,
  list: RefObject<HTMLElement | null>,
) {
  const [reachedId, setReachedId] = useState<number>();
  /** The button to focus once it is rendered, and its tile's previous position. */
  const wanted = useRef<{ button: string; place: number }>(undefined);
  const placeOf = (wanted: (entry: PaletteEntry) => boolean) => entries.findIndex(wanted);
  const reached = placeOf(({ tile }) => tile.id === reachedId);
  const place = Math.max(0, reached >= 0 ? reached : placeOf(({ chosen }) => chosen));

  // Runs after every render, because the tile to focus may only exist now.
  useLayoutEffect(() => {
    if (!wanted.current) return;
    const { button, place: lastPlace } = wanted.current;
    wanted.current = undefined;
    const found = list.current?.querySelector<HTMLElement>(`${button}[data-tile="${reachedId}"]`);
    // A tile that is no longer a favorite may have left the list. The tile that took its position gets the focus.
    const next = entries[Math.min(lastPlace, entries.length - 1)];
    if (found) found.focus();
    else if (next && next.tile.id !== reachedId) reach(next.tile.id, button);
    else list.current?.querySelector("button")?.focus();
  });

  function reach(tileId: number, button: string) {
    wanted.current = { button, place: placeOf(({ tile }) => tile.id === tileId) };
    setReachedId(tileId);
  }

  return {
    /** The position of the tile that the Tab key reaches. */
    place,
    onKeyDown(event: KeyboardEvent) {
      const next = stepInList(event.key, place, entries.length, columns);
      if (next === undefined || event.ctrlKey || event.altKey || event.metaKey) return;
      event.preventDefault();
      reach(entries[next]!.tile.id, TILE);
    },
    onClick({ target, detail }: MouseEvent) {
      const button = (target as HTMLElement).closest<HTMLElement>("[data-tile]");
      if (!button) return;
      const tileId = Number(button.dataset.tile);
      // Moves the focus only after a key press. After a click, the list would scroll under the pointer.
      if (detail === 0) reach(tileId, button.matches(STAR) ? STAR : TILE);
      else setReachedId(tileId);
    },
  };
}
