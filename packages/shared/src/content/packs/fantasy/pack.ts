/*
 * Gathers the fantasy content into one pack record. The imported modules hold specs and database
 * records, and this definition only joins them; the drawing, planning and freezing happen when the
 * pack is expanded.
 */
import { defineGenrePack } from "../pack-record";
import { FANTASY_ACTORS } from "./actors";
import { FANTASY_AUDIO } from "./audio";
import { FANTASY_CHARACTERS } from "./cast";
import { FANTASY_CREATURES } from "./creatures";
import { FANTASY_ENEMIES } from "./enemies";
import { FANTASY_ICONS } from "./icons";
import { FANTASY_ITEMS } from "./items";
import { BARROW_MAP } from "./maps/barrow";
import { FORGE_MAP } from "./maps/forge";
import { GREEN_MAN_MAP } from "./maps/green-man";
import { GREENHOLLOW_MAP } from "./maps/greenhollow";
import { FANTASY_OBJECTS } from "./objects";
import { DUNGEON_ROOMS } from "./rooms/dungeon";
import { INTERIOR_ROOMS } from "./rooms/interiors";
import { VILLAGE_ROOMS } from "./rooms/village";
import { WILDS_ROOMS } from "./rooms/wilds";
import { FANTASY_SKILLS } from "./skills";
import { FANTASY_STATES } from "./states";
import { FANTASY_THEME } from "./theme";
import { FANTASY_TILESETS } from "./tilesets";
import { FANTASY_TROOPS } from "./troops";

/**
 * The maps name each other as door targets by plain id, so leaving one out of mapSpecs would break
 * the doors that lead to it. The stamps that the maps place must likewise be among the four room
 * lists. The starting point takes its map id from the map itself, and (5, 13) is a street cell in
 * that drawing.
 */
export const FANTASY_PACK = defineGenrePack({
  id: "fantasy",
  name: "High Fantasy",
  blurb:
    "A medieval village and the keep above it: guards and farmers, a smith, a healer, and the people who go into the woods armed.",
  genre: "fantasy",
  tags: ["medieval", "village", "dungeon"],
  themeSpec: FANTASY_THEME,
  iconSpecs: FANTASY_ICONS,
  audioSpecs: FANTASY_AUDIO,
  database: {
    actors: FANTASY_ACTORS,
    enemies: FANTASY_ENEMIES,
    troops: FANTASY_TROOPS,
    skills: FANTASY_SKILLS,
    items: FANTASY_ITEMS,
    statusEffects: FANTASY_STATES,
  },
  tilesetSpecs: FANTASY_TILESETS,
  objectSpecs: FANTASY_OBJECTS,
  stampSpecs: [...INTERIOR_ROOMS, ...VILLAGE_ROOMS, ...DUNGEON_ROOMS, ...WILDS_ROOMS],
  mapSpecs: [GREENHOLLOW_MAP, GREEN_MAN_MAP, FORGE_MAP, BARROW_MAP],
  startingPoint: { mapId: GREENHOLLOW_MAP.id, x: 5, y: 13 },
  creatures: FANTASY_CREATURES,
  characters: FANTASY_CHARACTERS,
});
