/*
 * Lists the fantasy pack's objects as specs, each with an id, a name, a kind, a main color and
 * options such as size, accent and tags. Pack expansion plans each spec and makes its clips from
 * the plan. Maps refer to some objects by id, so those ids have to stay as they are.
 */
import type { GenreObjectSpec } from "../art-specs";
import { packThings } from "../writing/pack-things";

const { object } = packThings("fantasy");

/**
 * Shared size for the signpost, the brazier and the altar. Entries without a width and height
 * leave the size to the planning code.
 */
const TALL = { width: 48, height: 64 };
const OAK = "#8a5c36";
const IRON = "#5b6270";
/**
 * Accent of both light sources, the wall torch and the brazier, so that their fires match.
 */
const FLAME = "#ffb648";

/**
 * The maps use "oak-door" and "iron-gate" for their doors, and the village notice board is drawn
 * with "signpost".
 */
export const FANTASY_OBJECTS: GenreObjectSpec[] = [
  object("oak-door", "Oak Door", "door", OAK, { accent: IRON }),
  object("iron-gate", "Iron Gate", "gate", IRON),
  object("treasure-chest", "Treasure Chest", "chest", "#9a5a30", {
    accent: "#e0b04a",
    tags: ["container", "treasure"],
  }),
  object("cupboard", "Cupboard", "cabinet", OAK, { accent: "#c9a25a", tags: ["container", "furniture"] }),
  object("crate", "Storage Crate", "crate", "#b0814a", { tags: ["container"] }),
  object("barrel", "Ale Barrel", "barrel", "#94602f", { accent: IRON, tags: ["container"] }),
  object("bed", "Straw Bed", "bed", OAK, { accent: "#a5473f", tags: ["furniture", "rest"] }),
  object("table", "Tavern Table", "table", "#9a6b3f", { tags: ["furniture"] }),
  object("bookshelf", "Bookshelf", "shelf", "#6d4529", {
    accent: "#84313f",
    tags: ["furniture", "readable"],
  }),
  object("signpost", "Signpost", "sign", "#a57845", { ...TALL, tags: ["readable"] }),
  object("shrine-statue", "Shrine Statue", "statue", "#a09d8d", { accent: "#6b8a4a", tags: ["shrine"] }),
  object("wall-torch", "Wall Torch", "lamp", IRON, { width: 32, height: 48, accent: FLAME, tags: ["light"] }),
  object("brazier", "Iron Brazier", "brazier", IRON, { ...TALL, accent: FLAME, tags: ["light"] }),
  object("rune-altar", "Rune Altar", "terminal", "#7d7f8c", {
    ...TALL,
    accent: "#7fd0c4",
    tags: ["shrine", "readable"],
  }),
  object("lever", "Stone Lever", "lever", "#8a8880", { accent: IRON }),
  object("fountain", "Village Fountain", "fountain", "#a8a290", {
    width: 64,
    height: 64,
    accent: "#6fb0c8",
    tags: ["water", "landmark"],
  }),
  object("banner", "Guild Banner", "banner", "#84313f", { accent: "#e0b04a" }),
];
