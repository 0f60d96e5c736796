import type { GenreThemeSpec } from "../art-specs";

/** The color of lamps and active devices on the station. */
export const GLOW = "#4fd6e8";

export const SCI_FI_THEME: GenreThemeSpec = {
  id: "sci-fi",
  name: "Deep Station",
  frame: "rivet",
  backdrop: "skyline",
  palette: {
    ink: "#0c1016",
    panel: "#1b2029",
    frame: "#5f6a76",
    accent: GLOW,
    text: "#dfe8ee",
    danger: "#c8503f",
    mana: "#3f9fd0",
    sky: "#1d2b46",
    land: "#2b3644",
  },
};
