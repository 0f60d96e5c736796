/*
 * Lists the objects of the pack, each with a key, a shown name, a kind and a colour. Other content
 * refers to them by key, as the map doors do with objectSheet("blast-door").
 */
import type { GenreObjectSpec } from "../art-specs";
import { packThings } from "../writing/pack-things";
import { GLOW } from "./theme";

const { object } = packThings("sci-fi");

/**
 * Renaming a key here means changing the strings that use it, such as "airlock" on the lower hatch
 * or "bay-sign" on the signs. The accent is optional, and the coolant vent takes GLOW as its main
 * colour instead.
 */
export const SCI_FI_OBJECTS: GenreObjectSpec[] = [
  object("blast-door", "Blast Door", "door", "#7d868f", { accent: GLOW }),
  object("airlock", "Airlock", "gate", "#8f99a3", { accent: "#c8a02f" }),
  object("supply-crate", "Supply Crate", "chest", "#7d6a3f", { accent: GLOW }),
  object("crew-locker", "Crew Locker", "cabinet", "#6f7780", { accent: "#9aa4ae" }),
  object("cargo-crate", "Cargo Crate", "crate", "#6a5c3a"),
  object("fuel-drum", "Fuel Drum", "barrel", "#a8752f"),
  object("bunk", "Bunk", "bed", "#5f6a78", { accent: "#3f5a58" }),
  object("mess-table", "Mess Table", "table", "#8a7f6a"),
  object("supply-rack", "Supply Rack", "shelf", "#79818c"),
  object("bay-sign", "Bay Sign", "sign", "#c8a02f"),
  object("monument", "Monument", "statue", "#6f7780"),
  object("ceiling-lamp", "Ceiling Lamp", "lamp", "#9aa4ae", { accent: "#f2e2a8" }),
  object("plasma-heater", "Plasma Heater", "brazier", "#5f6a78", { accent: "#e8613f" }),
  object("console", "Console", "terminal", "#3d4c5a", { accent: GLOW }),
  object("breaker", "Breaker", "lever", "#8a929c", { accent: "#c8a02f" }),
  object("coolant-vent", "Coolant Vent", "fountain", GLOW, { accent: "#bff4fb" }),
  object("crew-banner", "Crew Banner", "banner", "#3f6f8a", { accent: GLOW }),
];
