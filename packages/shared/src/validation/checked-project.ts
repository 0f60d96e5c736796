import type { ProjectBundle } from "../model/bundle";
import type { ValidationMemory } from "./memory";

/**
 * The project with lookup tables by id, as the checks use it. If two records of a list share an id, the later one
 * wins.
 */
export type CheckedProject = ReturnType<typeof indexProject>;

export function indexProject(bundle: ProjectBundle, memory: ValidationMemory) {
  const { database } = bundle;
  const table = <T extends { id: string }>(records: readonly T[]) => memory.getOrCompute(byId<T>, records);
  return {
    ...bundle,
    records: {
      maps: table(bundle.maps),
      tilesets: table(bundle.tilesets),
      assets: table(bundle.assets),
      commonEvents: table(bundle.commonEvents),
      equipSlots: table(bundle.manifest.settings.equipSlots),
      actors: table(database.actors),
      enemies: table(database.enemies),
      skills: table(database.skills),
      items: table(database.items),
      statusEffects: table(database.statusEffects),
      quests: table(database.quests),
      switches: table(database.switches),
      variables: table(database.variables),
      /** The ids of the events on all maps, without those in map stamps. */
      events: new Set(bundle.maps.flatMap(({ events }) => events.map(({ id }) => id))),
    },
    memory,
  };
}

function byId<T extends { id: string }>(records: readonly T[]): ReadonlyMap<string, T> {
  return new Map(records.map((record) => [record.id, record]));
}
