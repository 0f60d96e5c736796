import type { GameMap } from "../model/maps";

/** What commands can name of a map, and what the author calls it. */
export type NamesOfMap = Record<"events" | "layers", readonly { id: string; name: string }[]>;

export function namesOfMap({ events, layers }: GameMap): NamesOfMap {
  const named = ({ id, name }: { id: string; name: string }) => ({ id, name });
  return { events: events.map(named), layers: layers.map(named) };
}

/** What the editor calls new events and layers by itself: those on two maps have nothing in common. */
const DEFAULT_NAME = /^(New Event( Copy( \d+)?)?|Layer \d+)$/;

/**
 * Whom commands from another map mean on this one: whoever has the name that they know. Nobody is given in place of
 * those whose name no one has here.
 */
export function namesakesOn(map: NamesOfMap, known: NamesOfMap): Map<string, string> {
  const namesakes = new Map<string, string>();
  for (const list of ["events", "layers"] as const) {
    for (const { id, name } of known[list]) {
      if (DEFAULT_NAME.test(name)) continue;
      const here = map[list].filter((record) => record.name === name);
      if (here[0] && !here.some((record) => record.id === id)) namesakes.set(id, here[0].id);
    }
  }
  return namesakes;
}
