/*
 * Lists the pack's interactive objects as specs for pictures, each with an id, a name, a kind and
 * one or two colors.
 */
import type { GenreObjectSpec } from "../art-specs";
import { packThings } from "../writing/pack-things";

/**
 * Bound to the same pack id as the helpers in the map files, which refer to these objects by key.
 */
const { object } = packThings("post-apoc");

/**
 * The maps pass "commons-gate" and "barricade-gate" to objectSheet for their doors, so renaming
 * either id means changing those calls too. The accent color is optional, and six entries, such as
 * the crate and the cairn, go without it.
 */
export const POST_APOC_OBJECTS: GenreObjectSpec[] = [
  object("commons-gate", "Commons Door", "door", "#7a5a3a", { accent: "#9a5f38" }),
  object("barricade-gate", "Barricade Gate", "gate", "#8a7a5a", { accent: "#5a4a3a" }),
  object("salvage-chest", "Salvage Chest", "chest", "#7a5f3a", { accent: "#c8a02f" }),
  object("supply-cabinet", "Supply Cabinet", "cabinet", "#6f6250", { accent: "#a89a72" }),
  object("crate", "Crate", "crate", "#8a6a45"),
  object("water-butt", "Water Butt", "barrel", "#5a7a8a"),
  object("cot", "Cot", "bed", "#7a6a5a", { accent: "#a89a72" }),
  object("work-table", "Work Table", "table", "#a08658"),
  object("salvage-rack", "Salvage Rack", "shelf", "#8a7a5a"),
  object("notice-board", "Notice Board", "sign", "#8a7a5a"),
  object("cairn", "Cairn", "statue", "#7a7268"),
  object("strung-bulb", "Strung Bulb", "lamp", "#8a8378", { accent: "#f2e2a8" }),
  object("cook-fire", "Cook Fire", "brazier", "#6a5a42", { accent: "#e8613f" }),
  object("radio-set", "Radio Set", "terminal", "#5a5248", { accent: "#c8a02f" }),
  object("pump-lever", "Pump Lever", "lever", "#8a7a5a", { accent: "#9a5f38" }),
  object("standpipe", "Standpipe", "fountain", "#6a7a82", { accent: "#a8c8d8" }),
  object("commons-banner", "Commons Banner", "banner", "#8a4a3a", { accent: "#e8ddc8" }),
];
