import { defineGenrePack } from "../pack-record";
import { SCI_FI_AUDIO } from "./audio";
import { SCI_FI_CHARACTERS } from "./cast";
import { SCI_FI_CREATURES } from "./creatures";
import { SCI_FI_ICONS } from "./icons";
import { SCI_FI_OBJECTS } from "./objects";
import { SCI_FI_THEME } from "./theme";
import { SCI_FI_TILESETS } from "./tilesets";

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
  tilesetSpecs: SCI_FI_TILESETS,
  objectSpecs: SCI_FI_OBJECTS,
  creatures: SCI_FI_CREATURES,
  characters: SCI_FI_CHARACTERS,
});
