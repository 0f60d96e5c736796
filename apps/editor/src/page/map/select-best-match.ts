import type { KeyboardEvent } from "react";
import { leaveEmptySearch } from "../form/leave-on-enter";
import { matchRank } from "../form/match-rank";
import { MAP_SYNONYMS } from "./map-synonyms";

/**
 * Enter selects the best match among tiles or stamps and leaves the search field, so that letter keys select tools
 * again. Escape also leaves the field if it is empty.
 */
export function selectBestMatch(event: KeyboardEvent<HTMLInputElement>): void {
  leaveEmptySearch(event);
  const { key, currentTarget: field } = event;
  if (key !== "Enter" || !field.value.trim()) return;
  const distance = matchRank(field.value, MAP_SYNONYMS);
  const results = [...field.closest("aside")!.querySelectorAll<HTMLElement>(".tile-button, .stamp-button")];
  const shortest = Math.min(...results.map(({ title }) => distance(title)));
  const best = results.find(({ title }) => distance(title) === shortest);
  if (!best) return;
  // The click may move the focus to the tile's button, which the same key press would then activate again.
  event.preventDefault();
  field.blur();
  best.click();
}
