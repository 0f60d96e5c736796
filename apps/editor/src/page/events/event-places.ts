import { groupBy } from "@halvane/shared/model/group-by";
import type { GameMap } from "@halvane/shared/model/maps";

/** A record of a map's, and where it is. */
interface PlacedRecord {
  id: string;
  name: string;
  place: string;
}

/** Records on more maps are only counted. */
const MOST_NAMED_PLACES = 3;

/** The events of a map, each with the map's name. Those that share their name are told apart by their cells. */
function eventPlaces({ name: mapName, events }: GameMap): PlacedRecord[] {
  const known = new Set<string>();
  const shared = new Set<string>();
  for (const { name } of events) (known.has(name) ? shared : known).add(name);
  return events.map(({ id, name, x, y }) => ({
    id,
    name,
    place: shared.has(name) ? `${mapName}, x ${x}, y ${y}` : mapName,
  }));
}

/**
 * The events of all maps to choose from. Those of one id, as stamps and copied maps bring them, are a single choice: it
 * means whichever of them is there.
 */
export function eventChoices(maps: readonly GameMap[]): { id: string; name: string }[] {
  return [...groupBy(maps.flatMap(eventPlaces), ({ id }) => id)].map(([id, records]) => ({
    id,
    name: nameWithPlaces(records),
  }));
}

/** Likewise the layers; one that every map has goes by its names alone. */
export function layerChoices(maps: readonly GameMap[]): { id: string; name: string }[] {
  const layers = maps.flatMap((map) => map.layers.map(({ id, name }) => ({ id, name, place: map.name })));
  return [...groupBy(layers, ({ id }) => id)].map(([id, records]) => ({
    id,
    name:
      records.length < maps.length
        ? nameWithPlaces(records)
        : [...new Set(records.map(({ name }) => name))].join(" or "),
  }));
}

/** "Door (High Street or Lantern Row)"; whoever goes by another name elsewhere is found by that too. */
function nameWithPlaces(records: readonly PlacedRecord[]): string {
  return [...groupBy(records, ({ name }) => name)]
    .map(([name, namesakes]) => {
      const isMany = namesakes.length > MOST_NAMED_PLACES;
      const places = isMany ? `${namesakes.length} maps` : namesakes.map(({ place }) => place).join(" or ");
      return `${name} (${places})`;
    })
    .join(" or ");
}
