import type { GenreThemeSpec } from "../art-specs";

/** The color of the street lamps, also used for highlights. */
export const SODIUM = "#e8a13f";

export const MODERN_THEME: GenreThemeSpec = {
  id: "modern",
  name: "Northgate",
  frame: "rivet",
  backdrop: "skyline",
  palette: {
    ink: "#0e1116",
    panel: "#1e232b",
    frame: "#7a828c",
    accent: SODIUM,
    text: "#e6e8ec",
    danger: "#c94a4a",
    mana: "#4a9ad0",
    sky: "#232c3f",
    land: "#2f3540",
  },
};
