/*
 * Gathers the theme, records, art, rooms and maps of the sci-fi pack into one definition. The
 * pieces are built in their own modules and passed on here unchanged, so new content stays out of
 * the pack until its list is named in this call.
 */
import { defineGenrePack } from "../pack-record";
import { SCI_FI_ACTORS } from "./actors";
import { SCI_FI_AUDIO } from "./audio";
import { SCI_FI_CHARACTERS } from "./cast";
import { SCI_FI_CREATURES } from "./creatures";
import { SCI_FI_ENEMIES } from "./enemies";
import { SCI_FI_ICONS } from "./icons";
import { SCI_FI_ITEMS } from "./items";
import { DOCK_MAP } from "./maps/cargo-dock";
import { CONCOURSE_MAP } from "./maps/concourse";
import { HABITAT_MAP } from "./maps/habitat-ring";
import { LOWER_MAP } from "./maps/lower-decks";
import { SCI_FI_OBJECTS } from "./objects";
import { CORRIDOR_JUNCTION, DECK_ROOMS } from "./rooms/deck";
import { DERELICT_ROOMS } from "./rooms/derelict";
import { DOCK_ROOMS } from "./rooms/dock";
import { HABITAT_ROOMS, OBSERVATION_DECK } from "./rooms/habitat";
import { LAB_ROOMS } from "./rooms/lab";
import { SCI_FI_SKILLS } from "./skills";
import { SCI_FI_STATES } from "./states";
import { SCI_FI_THEME } from "./theme";
import { SCI_FI_TILESETS } from "./tilesets";
import { SCI_FI_TROOPS } from "./troops";

/**
 * The junction and the observation deck are listed by name because DECK_ROOMS and HABITAT_ROOMS
 * leave them out; adding them there too would list them twice. The starting point takes its map id
 * from CONCOURSE_MAP, whereas the doors in the maps spell ids out as strings. Tile 6, 13 is open
 * deck, four columns west of Basso.
 */
export const SCI_FI_PACK = defineGenrePack({
  id: "sci-fi",
  name: "Deep Station",
  blurb:
    "A question sent home from Deep Station is answered nine years later. A month ago somebody on the lower " +
    "decks put one to the dark outside instead, and had his answer the same evening. The lower decks have " +
    "been sealed ever since.",
  genre: "sci-fi",
  tags: ["station", "ship", "lab"],
  themeSpec: SCI_FI_THEME,
  iconSpecs: SCI_FI_ICONS,
  audioSpecs: SCI_FI_AUDIO,
  database: {
    actors: SCI_FI_ACTORS,
    enemies: SCI_FI_ENEMIES,
    troops: SCI_FI_TROOPS,
    skills: SCI_FI_SKILLS,
    items: SCI_FI_ITEMS,
    statusEffects: SCI_FI_STATES,
  },
  tilesetSpecs: SCI_FI_TILESETS,
  objectSpecs: SCI_FI_OBJECTS,
  stampSpecs: [
    CORRIDOR_JUNCTION,
    OBSERVATION_DECK,
    ...DECK_ROOMS,
    ...HABITAT_ROOMS,
    ...LAB_ROOMS,
    ...DOCK_ROOMS,
    ...DERELICT_ROOMS,
  ],
  mapSpecs: [CONCOURSE_MAP, HABITAT_MAP, DOCK_MAP, LOWER_MAP],
  startingPoint: { mapId: CONCOURSE_MAP.id, x: 6, y: 13 },
  creatures: SCI_FI_CREATURES,
  characters: SCI_FI_CHARACTERS,
});
