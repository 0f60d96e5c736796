import type { GameMap } from "@halvane/shared/model/maps";

interface EventPlace {
  id: string;
  name: string;
  place: string;
}

/** The events of a map, each with the map's name. Those that share their name are told apart by their cells. */
export function eventPlaces({ name: mapName, events }: GameMap): EventPlace[] {
  const known = new Set<string>();
  const shared = new Set<string>();
  for (const { name } of events) (known.has(name) ? shared : known).add(name);
  return events.map(({ id, name, x, y }) => ({
    id,
    name,
    place: shared.has(name) ? `${mapName}, x ${x}, y ${y}` : mapName,
  }));
}
