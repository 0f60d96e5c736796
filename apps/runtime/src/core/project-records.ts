import type { Actor } from "@halvane/shared/model/actors";
import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { Enemy } from "@halvane/shared/model/enemies";
import type { Item } from "@halvane/shared/model/items";
import type { GameMap } from "@halvane/shared/model/maps";
import type { Quest } from "@halvane/shared/model/quests";
import type { Skill } from "@halvane/shared/model/skills";
import type { StatusEffect } from "@halvane/shared/model/status-effects";
import type { EnemyTroop } from "@halvane/shared/model/troops";
import type { TilesetInPlay } from "./tileset-in-play";

/** The project's records by id. If several share an id, the first wins. */
export interface ProjectRecords {
  actors: ReadonlyMap<string, Actor>;
  skills: ReadonlyMap<string, Skill>;
  items: ReadonlyMap<string, Item>;
  enemies: ReadonlyMap<string, Enemy>;
  troops: ReadonlyMap<string, EnemyTroop>;
  quests: ReadonlyMap<string, Quest>;
  statusEffects: ReadonlyMap<string, StatusEffect>;
  maps: ReadonlyMap<string, GameMap>;
  tilesets: ReadonlyMap<string, TilesetInPlay>;
  assets: ReadonlyMap<string, Asset>;
}

const recordsByBundle = new WeakMap<ProjectBundle, ProjectRecords>();

/** Returns the project's records by id. Cached for each bundle, because the game looks up records in every frame. */
export function recordsOf(bundle: ProjectBundle): ProjectRecords {
  let records = recordsByBundle.get(bundle);
  if (!records) {
    const { database } = bundle;
    records = {
      actors: byId(database.actors),
      skills: byId(database.skills),
      items: byId(database.items),
      enemies: byId(database.enemies),
      troops: byId(database.troops),
      quests: byId(database.quests),
      statusEffects: byId(database.statusEffects),
      maps: byId(bundle.maps),
      tilesets: byId(bundle.tilesets),
      assets: byId(bundle.assets),
    };
    recordsByBundle.set(bundle, records);
  }
  return records;
}

/** Returns the map. Throws if the map or its tileset is missing, so call this before you leave the current map. */
export function requireMap({ maps, tilesets }: ProjectRecords, mapId: string): GameMap {
  const map = maps.get(mapId);
  if (!map) throw new Error(`Map "${mapId}" does not exist.`);
  if (!tilesets.has(map.tilesetId)) throw new Error(`Tileset "${map.tilesetId}" does not exist.`);
  return map;
}

function byId<Entry extends { id: string }>(entries: readonly Entry[]): ReadonlyMap<string, Entry> {
  const map = new Map<string, Entry>();
  for (const entry of entries) if (!map.has(entry.id)) map.set(entry.id, entry);
  return map;
}
