import { defineGenrePack } from "../pack-record";
import { FANTASY_AUDIO } from "./audio";
import { FANTASY_CHARACTERS } from "./cast";
import { FANTASY_CREATURES } from "./creatures";
import { FANTASY_ICONS } from "./icons";
import { FANTASY_OBJECTS } from "./objects";
import { FANTASY_THEME } from "./theme";
import { FANTASY_TILESETS } from "./tilesets";

export const FANTASY_PACK = defineGenrePack({
  id: "fantasy",
  themeSpec: FANTASY_THEME,
  audioSpecs: FANTASY_AUDIO,
  tilesetSpecs: FANTASY_TILESETS,
  objectSpecs: FANTASY_OBJECTS,
  iconSpecs: FANTASY_ICONS,
  name: "High Fantasy",
  blurb:
    "A medieval village and the keep above it: guards and farmers, a smith, a healer, and the people who go into the woods armed.",
  genre: "fantasy",
  tags: ["medieval", "village", "dungeon"],
  creatures: FANTASY_CREATURES,
  characters: FANTASY_CHARACTERS,
});
