import type { ProjectBundle } from "../../model/bundle";
import type { Database } from "../../model/database";
import type { ProjectManifest } from "../../model/manifest";
import { balanceEnemies } from "./balance-enemies";
import { expandGenrePack, type GenrePackContribution } from "./expand-pack";
import type { GenrePack } from "./pack-record";

interface GenrePackInstallOptions {
  /** Uses the pack's interface theme for the project. */
  applyTheme?: boolean;
  /** Starts the game on the pack's map, with its first actor. */
  makeStartingPoint?: boolean;
}

/** The number of added records, and other changes. */
export interface GenrePackInstallReport {
  packId: string;
  assets: number;
  animations: number;
  tilesets: number;
  mapStamps: number;
  maps: number;
  databaseEntries: number;
  audio: number;
  gui: number;
  themeApplied: boolean;
  startingMapChanged: boolean;
  startingActorChanged: boolean;
  /** Ids that the project already has. If there are any, nothing was installed. */
  conflicts: string[];
}

export interface GenrePackInstallResult {
  bundle: ProjectBundle;
  report: GenrePackInstallReport;
}

const RECORD_LISTS = ["assets", "animations", "tilesets", "mapStamps", "maps", "audio", "gui"] as const;
const DATABASE_LISTS = ["actors", "enemies", "troops", "skills", "items", "statusEffects"] as const;

/** The lists that packs add records to. */
type PackRecords = Pick<ProjectBundle, (typeof RECORD_LISTS)[number]> & {
  database: Pick<Database, (typeof DATABASE_LISTS)[number]>;
};

/** Returns a copy of the project with all records of a pack, or the unchanged project if an id is taken. */
export function installGenrePack(
  bundle: ProjectBundle,
  pack: GenrePack,
  options: GenrePackInstallOptions = {},
): GenrePackInstallResult {
  const added = balanceEnemies(pack, expandGenrePack(pack));
  const conflicts = packConflicts(bundle, added);
  const nothing: GenrePackInstallReport = {
    packId: pack.id,
    assets: 0,
    animations: 0,
    tilesets: 0,
    mapStamps: 0,
    maps: 0,
    databaseEntries: 0,
    audio: 0,
    gui: 0,
    themeApplied: false,
    startingMapChanged: false,
    startingActorChanged: false,
    conflicts,
  };
  if (conflicts.length > 0) return { bundle, report: nothing };

  const theme = options.applyTheme ? added.visualTheme : undefined;
  const start = options.makeStartingPoint ? startOf(pack, added) : {};
  return {
    bundle: {
      ...bundle,
      ...joinLists(RECORD_LISTS, bundle, added),
      // Copies the records, because pictures are cached by record and each project has its own files.
      assets: [...bundle.assets, ...added.assets.map((asset) => ({ ...asset }))],
      database: { ...bundle.database, ...joinLists(DATABASE_LISTS, bundle.database, added.database) },
      ...(theme && { visualTheme: theme }),
      manifest: { ...bundle.manifest, settings: { ...bundle.manifest.settings, ...start } },
    },
    report: {
      ...nothing,
      ...countPackRecords(added),
      themeApplied: theme !== undefined,
      startingMapChanged: start.startingMapId !== undefined,
      startingActorChanged: start.startingActorId !== undefined,
    },
  };
}

/** The pack's ids that the project already has, in records of any kind. */
export function packConflicts(bundle: ProjectBundle, added: PackRecords): string[] {
  const taken = new Set(recordIds(bundle));
  return recordIds(added).filter((id) => taken.has(id));
}

export function countPackRecords(added: PackRecords) {
  return {
    assets: added.assets.length,
    animations: added.animations.length,
    tilesets: added.tilesets.length,
    mapStamps: added.mapStamps.length,
    maps: added.maps.length,
    databaseEntries: DATABASE_LISTS.reduce((sum, list) => sum + added.database[list].length, 0),
    audio: added.audio.length,
    gui: added.gui.length,
  };
}

const recordIds = (records: PackRecords): string[] =>
  [
    ...RECORD_LISTS.map((list) => records[list]),
    ...DATABASE_LISTS.map((list) => records.database[list]),
  ].flatMap((list) => list.map(({ id }) => id));

function joinLists<Key extends string>(
  keys: readonly Key[],
  own: Readonly<Record<Key, readonly unknown[]>>,
  added: Readonly<Record<Key, readonly unknown[]>>,
) {
  return Object.fromEntries(keys.map((key) => [key, [...own[key], ...added[key]]]));
}

/**
 * Returns the settings that start the game with the pack's first actor at its starting point. By default, this is the
 * center of its first map.
 */
function startOf(
  { startingPoint }: GenrePack,
  { maps, database }: GenrePackContribution,
): Partial<ProjectManifest["settings"]> {
  const map = startingPoint ? maps.find(({ id }) => id === startingPoint.mapId) : maps[0];
  const [actor] = database.actors;
  return {
    ...(map && {
      startingMapId: map.id,
      startingPosition: startingPoint
        ? { x: startingPoint.x, y: startingPoint.y }
        : { x: Math.floor(map.width / 2), y: Math.floor(map.height / 2) },
    }),
    ...(actor && { startingActorId: actor.id }),
  };
}
