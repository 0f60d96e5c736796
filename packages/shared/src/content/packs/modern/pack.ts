import { defineGenrePack } from "../pack-record";
import { MODERN_AUDIO } from "./audio";
import { MODERN_CHARACTERS } from "./cast";
import { MODERN_CREATURES } from "./creatures";
import { MODERN_ICONS } from "./icons";
import { MODERN_OBJECTS } from "./objects";
import { MODERN_THEME } from "./theme";
import { MODERN_TILESETS } from "./tilesets";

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
  tilesetSpecs: MODERN_TILESETS,
  objectSpecs: MODERN_OBJECTS,
  creatures: MODERN_CREATURES,
  characters: MODERN_CHARACTERS,
});
