import type { GenreObjectSpec } from "../art-specs";
import { packThings } from "../writing/pack-things";
import { GLOW } from "./theme";

const { object } = packThings("sci-fi");
const TALL = { width: 48, height: 64 };

export const SCI_FI_OBJECTS: GenreObjectSpec[] = [
  object("blast-door", "Blast Door", "door", "#7d868f", {
    accent: GLOW,
    behavior: "stateful",
    ...TALL,
    tags: ["door", "transfer"],
  }),
  object("airlock", "Airlock", "gate", "#8f99a3", {
    accent: "#c8a02f",
    behavior: "stateful",
    ...TALL,
    tags: ["door", "gate"],
  }),
  object("supply-crate", "Supply Crate", "chest", "#7d6a3f", {
    accent: GLOW,
    behavior: "stateful",
    tags: ["container"],
  }),
  object("crew-locker", "Crew Locker", "cabinet", "#6f7780", {
    accent: "#9aa4ae",
    behavior: "stateful",
    ...TALL,
    tags: ["container"],
  }),
  object("cargo-crate", "Cargo Crate", "crate", "#6a5c3a", { tags: ["container", "decor"] }),
  object("fuel-drum", "Fuel Drum", "barrel", "#a8752f", { tags: ["container", "decor"] }),
  object("bunk", "Bunk", "bed", "#5f6a78", { accent: "#3f5a58", tags: ["rest"] }),
  object("mess-table", "Mess Table", "table", "#8a7f6a", { tags: ["decor"] }),
  object("supply-rack", "Supply Rack", "shelf", "#79818c", { ...TALL, tags: ["readable", "decor"] }),
  object("bay-sign", "Bay Sign", "sign", "#c8a02f", { tags: ["readable"] }),
  object("monument", "Monument", "statue", "#6f7780", { ...TALL, tags: ["decor"] }),
  object("ceiling-lamp", "Ceiling Lamp", "lamp", "#9aa4ae", {
    accent: "#f2e2a8",
    behavior: "switched",
    tags: ["decor", "light"],
  }),
  object("plasma-heater", "Plasma Heater", "brazier", "#5f6a78", {
    accent: "#e8613f",
    behavior: "switched",
    tags: ["decor", "light"],
  }),
  object("console", "Console", "terminal", "#3d4c5a", {
    accent: GLOW,
    behavior: "switched",
    tags: ["terminal", "readable"],
  }),
  object("breaker", "Breaker", "lever", "#8a929c", {
    accent: "#c8a02f",
    behavior: "stateful",
    tags: ["switch"],
  }),
  object("coolant-vent", "Coolant Vent", "fountain", GLOW, {
    accent: "#bff4fb",
    behavior: "animated",
    tags: ["decor"],
  }),
  object("crew-banner", "Crew Banner", "banner", "#3f6f8a", {
    accent: GLOW,
    behavior: "animated",
    ...TALL,
    tags: ["decor"],
  }),
];
