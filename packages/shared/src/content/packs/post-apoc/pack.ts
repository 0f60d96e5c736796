/*
 * Gathers the pack's theme, art, audio, game records, rooms and maps into one definition. The
 * parts refer to each other by id strings, not by imports, so an entry dropped from a list here
 * can leave a door or a room placement in another file pointing at nothing.
 */
import { defineGenrePack } from "../pack-record";
import { POST_APOC_ACTORS } from "./actors";
import { POST_APOC_AUDIO } from "./audio";
import { POST_APOC_CHARACTERS } from "./cast";
import { POST_APOC_CREATURES } from "./creatures";
import { POST_APOC_ENEMIES } from "./enemies";
import { POST_APOC_ICONS } from "./icons";
import { POST_APOC_ITEMS } from "./items";
import { COMMONS_MAP } from "./maps/commons";
import { LONGHOUSE_MAP } from "./maps/longhouse";
import { OLD_TOWN_MAP } from "./maps/old-town";
import { UNDERWORKS_MAP } from "./maps/underworks";
import { POST_APOC_OBJECTS } from "./objects";
import { COMMONS_ROOMS } from "./rooms/commons";
import { DEEP_ROOMS } from "./rooms/deep";
import { RUINS_ROOMS } from "./rooms/ruins";
import { SHELTER_ROOMS } from "./rooms/shelter";
import { WASTES_ROOMS } from "./rooms/wastes";
import { POST_APOC_SKILLS } from "./skills";
import { POST_APOC_STATES } from "./states";
import { POST_APOC_THEME } from "./theme";
import { POST_APOC_TILESETS } from "./tilesets";
import { POST_APOC_TROOPS } from "./troops";

/**
 * The id is also what packTilesetPlans compares to find the pack's environment. All four maps are
 * the target of some door, and the room lists must include the stamps that maps place, such as the
 * wall run in COMMONS_ROOMS. The start follows the id of COMMONS_MAP, but its position is fixed:
 * (10, 5) is on the boardwalk, three cells below the Longhouse door.
 */
export const POST_APOC_PACK = defineGenrePack({
  id: "post-apoc",
  name: "The Commons",
  blurb:
    "A wall of roofing iron, one pot, one longhouse, and not a lock in the place: what comes in belongs to " +
    "everyone. Outside lie the ash and the ruins of Old Town. Beneath them the Overseer still walks his " +
    "rounds, shutting doors.",
  genre: "post-apocalyptic",
  tags: ["survivors", "wasteland", "ruins"],
  themeSpec: POST_APOC_THEME,
  iconSpecs: POST_APOC_ICONS,
  audioSpecs: POST_APOC_AUDIO,
  database: {
    actors: POST_APOC_ACTORS,
    enemies: POST_APOC_ENEMIES,
    troops: POST_APOC_TROOPS,
    skills: POST_APOC_SKILLS,
    items: POST_APOC_ITEMS,
    statusEffects: POST_APOC_STATES,
  },
  tilesetSpecs: POST_APOC_TILESETS,
  objectSpecs: POST_APOC_OBJECTS,
  stampSpecs: [...COMMONS_ROOMS, ...SHELTER_ROOMS, ...WASTES_ROOMS, ...RUINS_ROOMS, ...DEEP_ROOMS],
  mapSpecs: [COMMONS_MAP, LONGHOUSE_MAP, OLD_TOWN_MAP, UNDERWORKS_MAP],
  startingPoint: { mapId: COMMONS_MAP.id, x: 10, y: 5 },
  creatures: POST_APOC_CREATURES,
  characters: POST_APOC_CHARACTERS,
});
