import type { AnimationClip } from "../../model/animations";
import type { Asset } from "../../model/assets";
import type { AudioEntry } from "../../model/audio";
import type { Database } from "../../model/database";
import type { GuiLayout } from "../../model/gui";
import type { MapStamp } from "../../model/map-stamps";
import type { GameMap } from "../../model/maps";
import type { Tileset } from "../../model/tilesets";
import type { VisualTheme } from "../../model/visual-theme";
import type { CreatureDesign } from "../designs/creatures/creature-design";
import type { CharacterDesign } from "../designs/people/character-design";
import type { GenreAudioSpec } from "../starter/audio/track-plan";
import type { GenreIconSpec, GenreObjectSpec, GenreThemeSpec } from "./art-specs";
import type { GenreMapSpec, GenreStampSpec, GenreTilesetSpec, MapPlace } from "./world-specs";

export const GENRE_PACK_SCHEMA_VERSION = 1;

export interface GenrePackCharacter {
  id: string;
  name: string;
  design: CharacterDesign;
  portrait: boolean;
  tags: string[];
}

export interface GenrePackCreature {
  id: string;
  name: string;
  design: CreatureDesign;
  tags: string[];
}

type GenrePackDatabase = Pick<
  Database,
  "actors" | "enemies" | "troops" | "skills" | "items" | "statusEffects"
>;

/**
 * The built-in content of one genre. Its compact designs are expanded into project records during installation; the
 * plain lists contain finished records.
 */
export interface GenrePack {
  id: string;
  name: string;
  blurb: string;
  genre: string;
  tags: string[];
  themeSpec?: GenreThemeSpec;
  visualTheme?: VisualTheme;
  startingPoint?: MapPlace;
  characters: GenrePackCharacter[];
  creatures: GenrePackCreature[];
  assets: Asset[];
  animations: AnimationClip[];
  tilesetSpecs: GenreTilesetSpec[];
  tilesets: Tileset[];
  objectSpecs: GenreObjectSpec[];
  iconSpecs: GenreIconSpec[];
  stampSpecs: GenreStampSpec[];
  mapStamps: MapStamp[];
  mapSpecs: GenreMapSpec[];
  maps: GameMap[];
  audioSpecs: GenreAudioSpec[];
  audio: AudioEntry[];
  gui: GuiLayout[];
  schemaVersion: number;
  database: GenrePackDatabase;
}

type GenrePackInput = Pick<GenrePack, "id" | "name" | "blurb" | "genre"> &
  Partial<Omit<GenrePack, "database">> & { database?: Partial<GenrePackDatabase> };

/** Adds empty lists for everything that a pack leaves out. The values aren't copied. */
export function defineGenrePack(input: GenrePackInput): GenrePack {
  return {
    tags: [],
    characters: [],
    creatures: [],
    assets: [],
    animations: [],
    tilesetSpecs: [],
    tilesets: [],
    objectSpecs: [],
    iconSpecs: [],
    stampSpecs: [],
    mapStamps: [],
    mapSpecs: [],
    maps: [],
    audioSpecs: [],
    audio: [],
    gui: [],
    ...input,
    schemaVersion: GENRE_PACK_SCHEMA_VERSION,
    database: {
      actors: [],
      enemies: [],
      troops: [],
      skills: [],
      items: [],
      statusEffects: [],
      ...input.database,
    },
  };
}

export function packCharacter(
  id: string,
  name: string,
  design: CharacterDesign,
  tags: string[] = [],
): GenrePackCharacter {
  return { id, name, design, portrait: true, tags };
}

export function packCreature(
  id: string,
  name: string,
  design: CreatureDesign,
  tags: string[] = [],
): GenrePackCreature {
  return { id, name, design, tags };
}
