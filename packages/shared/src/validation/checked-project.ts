import type { ProjectBundle } from "../model/bundle";
import type { ValidationMemory } from "./memory";

type ById<RecordList extends readonly { id: string }[]> = ReadonlyMap<string, RecordList[number]>;

/** A project as the checks read it. Where two records of a list share an id, the tables hold the later one. */
export interface CheckedProject extends ProjectBundle {
  records: {
    maps: ById<ProjectBundle["maps"]>;
    tilesets: ById<ProjectBundle["tilesets"]>;
    assets: ById<ProjectBundle["assets"]>;
    commonEvents: ById<ProjectBundle["commonEvents"]>;
    equipSlots: ById<ProjectBundle["manifest"]["settings"]["equipSlots"]>;
    actors: ById<ProjectBundle["database"]["actors"]>;
    enemies: ById<ProjectBundle["database"]["enemies"]>;
    skills: ById<ProjectBundle["database"]["skills"]>;
    items: ById<ProjectBundle["database"]["items"]>;
    statusEffects: ById<ProjectBundle["database"]["statusEffects"]>;
    quests: ById<ProjectBundle["database"]["quests"]>;
    switches: ById<ProjectBundle["database"]["switches"]>;
    variables: ById<ProjectBundle["database"]["variables"]>;
  };
  /** The events that stand on any map; those inside map stamps are not among them. */
  eventIds: ReadonlySet<string>;
  memory: ValidationMemory;
}

export function indexProject(bundle: ProjectBundle, memory: ValidationMemory): CheckedProject {
  const { database } = bundle;
  const table = <T extends { id: string }>(records: readonly T[]) => memory.recall(byId<T>, records);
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
    },
    eventIds: new Set(bundle.maps.flatMap((map) => map.events.map((event) => event.id))),
    memory,
  };
}

function byId<T extends { id: string }>(records: readonly T[]): ReadonlyMap<string, T> {
  return new Map(records.map((record) => [record.id, record]));
}
