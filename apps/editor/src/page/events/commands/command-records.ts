import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { GameMap } from "@halvane/shared/model/maps";
import { isolateBidi } from "@halvane/shared/text/isolate-bidi";
import { useMemo } from "react";
import { withDistinctNames } from "../../form/distinct-names";
import { eventChoices, layerChoices } from "../event-places";

interface NamedRecord {
  id: string;
  name: string;
}

/** The project's records that commands can refer to, as lists to choose from. */
export type CommandLists = ReturnType<typeof commandLists>;
export type RecordListName = keyof CommandLists;

/** Returns the displayed name of a record. */
export type NameOf = (list: RecordListName, id: string) => string;

type Records = Pick<ProjectBundle, "assets" | "commonEvents" | "database" | "manifest" | "maps">;

/** `home` is the map of the edited commands. Its events come first. */
export function commandLists({ assets, commonEvents, database, manifest, maps }: Records, home?: GameMap) {
  const { equipSlots, saveSlots } = manifest.settings;
  const { switches, variables, items, enemies, quests, actors, skills, statusEffects } = database;
  const images = assets.filter((asset) => asset.type === "image");
  return {
    switches,
    variables,
    items,
    enemies,
    quests,
    actors,
    skills,
    statusEffects,
    maps,
    commonEvents,
    assets,
    images,
    equipSlots,
    saveSlots: Array.from({ length: saveSlots }, (_, slot) => ({ id: `${slot}`, name: `Slot ${slot + 1}` })),
    sounds: assets.filter((asset) => asset.type === "audio"),
    portraits: images.filter((asset) => asset.category === "portraits"),
    events: eventChoices(home ? [home, ...maps.filter(({ id }) => id !== home.id)] : maps),
    mapLayers: layerChoices(maps),
  };
}

/**
 * Returns a function that looks up record names. It adds the id to names that several records share, such as "New
 * Switch". For a deleted record, it returns the id with a note.
 */
export function nameLookup(lists: CommandLists): NameOf {
  const tables = new Map<RecordListName, ReadonlyMap<string, string>>();
  return (list, id) => {
    let names = tables.get(list);
    if (!names) {
      const records = withDistinctNames(lists[list] as readonly NamedRecord[]);
      names = new Map(records.map((record) => [record.id, record.name]));
      tables.set(list, names);
    }
    const name = names.get(id);
    return name === undefined ? `${id} (missing)` : isolateBidi(name);
  };
}

export function useCommandRecords(
  { assets, commonEvents, database, manifest, maps }: Records,
  home?: GameMap,
) {
  return useMemo(() => {
    const lists = commandLists({ assets, commonEvents, database, manifest, maps }, home);
    return { lists, nameOf: nameLookup(lists) };
  }, [assets, commonEvents, database, manifest, maps, home]);
}
