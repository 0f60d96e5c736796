import { groupBy } from "@halvane/shared/model/group-by";
import type { MapStamp } from "@halvane/shared/model/map-stamps";
import { matchRank, NOT_FOUND } from "../../form/match-rank";
import { MAP_SYNONYMS } from "../map-synonyms";

interface StampGroup {
  category: string;
  stamps: MapStamp[];
}

export const shownName = ({ displayName, name }: MapStamp) => displayName ?? name;

/** The stamps that match the search, by category. */
export function stampGroups(stamps: readonly MapStamp[], search: string): StampGroup[] {
  const distance = matchRank(search, MAP_SYNONYMS);
  const found = stamps.filter((stamp) => {
    const details = [stamp.name, stamp.category, ...stamp.tags].join("\n");
    return distance(shownName(stamp), details) !== NOT_FOUND;
  });
  return [...groupBy(found, ({ category }) => category)]
    .map(([category, members]) => ({ category, stamps: members }))
    .sort((a, b) => a.category.localeCompare(b.category));
}

/** The names that authors read. Stamps with the same name get numbers. */
export function stampNames(stamps: readonly MapStamp[]): ReadonlyMap<MapStamp, string> {
  const namesakes = new Map<string, number>();
  const names = new Map<MapStamp, string>();
  for (const stamp of stamps) {
    const name = shownName(stamp);
    const number = (namesakes.get(name) ?? 0) + 1;
    namesakes.set(name, number);
    names.set(stamp, number > 1 ? `${name} ${number}` : name);
  }
  return names;
}
