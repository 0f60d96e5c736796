import type { GenreObjectSpec } from "../art-specs";
import { packThings } from "../writing/pack-things";

const { object } = packThings("post-apoc");
const TALL = { width: 48, height: 64 };

export const POST_APOC_OBJECTS: GenreObjectSpec[] = [
  object("commons-gate", "Commons Door", "door", "#7a5a3a", {
    accent: "#9a5f38",
    behavior: "stateful",
    ...TALL,
    tags: ["door", "transfer"],
  }),
  object("barricade-gate", "Barricade Gate", "gate", "#8a7a5a", {
    accent: "#5a4a3a",
    behavior: "stateful",
    ...TALL,
    tags: ["door", "gate"],
  }),
  object("salvage-chest", "Salvage Chest", "chest", "#7a5f3a", {
    accent: "#c8a02f",
    behavior: "stateful",
    tags: ["container"],
  }),
  object("supply-cabinet", "Supply Cabinet", "cabinet", "#6f6250", {
    accent: "#a89a72",
    behavior: "stateful",
    ...TALL,
    tags: ["container"],
  }),
  object("crate", "Crate", "crate", "#8a6a45", { tags: ["container", "decor"] }),
  object("water-butt", "Water Butt", "barrel", "#5a7a8a", { tags: ["container", "decor"] }),
  object("cot", "Cot", "bed", "#7a6a5a", { accent: "#a89a72", tags: ["rest"] }),
  object("work-table", "Work Table", "table", "#a08658", { tags: ["decor"] }),
  object("salvage-rack", "Salvage Rack", "shelf", "#8a7a5a", { ...TALL, tags: ["readable", "decor"] }),
  object("notice-board", "Notice Board", "sign", "#8a7a5a", { tags: ["readable"] }),
  object("cairn", "Cairn", "statue", "#7a7268", { ...TALL, tags: ["decor"] }),
  object("strung-bulb", "Strung Bulb", "lamp", "#8a8378", {
    accent: "#f2e2a8",
    behavior: "switched",
    tags: ["decor", "light"],
  }),
  object("cook-fire", "Cook Fire", "brazier", "#6a5a42", {
    accent: "#e8613f",
    behavior: "switched",
    tags: ["decor", "light"],
  }),
  object("radio-set", "Radio Set", "terminal", "#5a5248", {
    accent: "#c8a02f",
    behavior: "switched",
    tags: ["terminal", "readable"],
  }),
  object("pump-lever", "Pump Lever", "lever", "#8a7a5a", {
    accent: "#9a5f38",
    behavior: "stateful",
    tags: ["switch"],
  }),
  object("standpipe", "Standpipe", "fountain", "#6a7a82", {
    accent: "#a8c8d8",
    behavior: "animated",
    tags: ["decor"],
  }),
  object("commons-banner", "Commons Banner", "banner", "#8a4a3a", {
    accent: "#e8ddc8",
    behavior: "animated",
    ...TALL,
    tags: ["decor"],
  }),
];
