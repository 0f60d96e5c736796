/** The names of the events and layers that commands on a map can reference. */
export type MapNames = Record<"events" | "layers", readonly { id: string; name: string }[]>;

export function mapNames({ events, layers }: MapNames): MapNames {
  const named = ({ id, name }: { id: string; name: string }) => ({ id, name });
  return { events: events.map(named), layers: layers.map(named) };
}

const DEFAULT_NAME = /^(New Event( Copy( \d+)?)?|(Layer|Common Event) \d+)$/;

/**
 * Whether this is the editor's default name for an event, a layer or a common event. These are never matched, because
 * two unrelated events or layers can have the same default name.
 */
export const isDefaultName = (name: string) => DEFAULT_NAME.test(name);

/**
 * Finds events and layers by name for commands copied from another map. Returns the new ids by their old ids. Ids
 * without a match on this map are left out.
 */
export function matchByName(map: MapNames, known: MapNames): Map<string, string> {
  const namesakes = new Map<string, string>();
  for (const list of ["events", "layers"] as const) {
    for (const { id, name } of known[list]) {
      if (isDefaultName(name)) continue;
      const here = map[list].filter((record) => record.name === name);
      if (here[0] && !here.some((record) => record.id === id)) namesakes.set(id, here[0].id);
    }
  }
  return namesakes;
}
