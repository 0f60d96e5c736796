import { defineGenrePack } from "../pack-record";
import { POST_APOC_ACTORS } from "./actors";
import { POST_APOC_AUDIO } from "./audio";
import { POST_APOC_CHARACTERS } from "./cast";
import { POST_APOC_CREATURES } from "./creatures";
import { POST_APOC_ENEMIES } from "./enemies";
import { POST_APOC_ICONS } from "./icons";
import { POST_APOC_ITEMS } from "./items";
import { POST_APOC_OBJECTS } from "./objects";
import { POST_APOC_SKILLS } from "./skills";
import { POST_APOC_STATES } from "./states";
import { POST_APOC_THEME } from "./theme";
import { POST_APOC_TILESETS } from "./tilesets";
import { POST_APOC_TROOPS } from "./troops";

export const POST_APOC_PACK = defineGenrePack({
  id: "post-apoc",
  name: "The Commons",
  blurb:
    "Forty-one people live behind a wall of roofing iron, with one pot, one longhouse and one rule: what " +
    "comes in goes on the table. Beyond the gate lie ash, the ruins of Old Town, and the works beneath it, " +
    "where the Overseer is still counting heads.",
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
  creatures: POST_APOC_CREATURES,
  characters: POST_APOC_CHARACTERS,
});
