/*
 * Gathers the records, art specs, rooms and maps of the modern setting into one pack and passes
 * them to `defineGenrePack`. The content is built in the imported modules as they load, and this
 * module only puts it together. The parts refer to each other by string id, so what one part names
 * has to be included through another. The scenery and scenes are not among the parts passed in
 * here.
 */
import { defineGenrePack } from "../pack-record";
import { MODERN_ACTORS } from "./actors";
import { MODERN_AUDIO } from "./audio";
import { MODERN_CHARACTERS } from "./cast";
import { MODERN_CREATURES } from "./creatures";
import { MODERN_ENEMIES } from "./enemies";
import { MODERN_ICONS } from "./icons";
import { MODERN_ITEMS } from "./items";
import { CAR_PARK_MAP } from "./maps/car-park";
import { FLATS_MAP } from "./maps/flats";
import { HIGH_STREET_MAP } from "./maps/high-street";
import { PRECINCT_MAP } from "./maps/precinct";
import { MODERN_OBJECTS } from "./objects";
import { BACK_LOT_ROOMS } from "./rooms/back-lot";
import { FLAT_ROOMS } from "./rooms/flat";
import { OFFICE_ROOMS } from "./rooms/office";
import { PRECINCT_ROOMS } from "./rooms/precinct";
import { STREET_ROOMS } from "./rooms/street";
import { MODERN_SKILLS } from "./skills";
import { MODERN_STATES } from "./states";
import { MODERN_THEME } from "./theme";
import { MODERN_TILESETS } from "./tilesets";
import { MODERN_TROOPS } from "./troops";

/**
 * The maps name their stamps by id, so the room lists have to stay in `stampSpecs`: the high
 * street needs one from `STREET_ROOMS`, the flats one from `FLAT_ROOMS` and the car park one from
 * `BACK_LOT_ROOMS`. All four maps have to stay in `mapSpecs` too, because their doors lead to one
 * another. The starting point takes its id from the map object, but its cell is a plain number
 * pair: (5, 4) is open pavement three rows below the door to the flats, and it must stay free if
 * the street is redrawn.
 */
export const MODERN_PACK = defineGenrePack({
  id: "modern",
  name: "Northgate",
  blurb:
    "An ordinary high street with flats over the shops, an office, a precinct, and two closed car park levels " +
    "where a man with a spirit level is taking an inch off every pillar.",
  genre: "modern",
  tags: ["town", "urban", "contemporary"],
  themeSpec: MODERN_THEME,
  iconSpecs: MODERN_ICONS,
  audioSpecs: MODERN_AUDIO,
  database: {
    actors: MODERN_ACTORS,
    enemies: MODERN_ENEMIES,
    troops: MODERN_TROOPS,
    skills: MODERN_SKILLS,
    items: MODERN_ITEMS,
    statusEffects: MODERN_STATES,
  },
  tilesetSpecs: MODERN_TILESETS,
  objectSpecs: MODERN_OBJECTS,
  stampSpecs: [...STREET_ROOMS, ...FLAT_ROOMS, ...OFFICE_ROOMS, ...PRECINCT_ROOMS, ...BACK_LOT_ROOMS],
  mapSpecs: [HIGH_STREET_MAP, FLATS_MAP, PRECINCT_MAP, CAR_PARK_MAP],
  startingPoint: { mapId: HIGH_STREET_MAP.id, x: 5, y: 4 },
  creatures: MODERN_CREATURES,
  characters: MODERN_CHARACTERS,
});
