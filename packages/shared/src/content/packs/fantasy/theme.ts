/*
 * Gives the fantasy genre its look as plain data: a named frame and backdrop, and one color for
 * each role.
 */
import type { GenreThemeSpec } from "../art-specs";

export const FANTASY_THEME: GenreThemeSpec = {
  id: "fantasy",
  name: "High Fantasy",
  frame: "timber",
  backdrop: "spires",
  palette: {
    ink: "#17120e",
    panel: "#2c2119",
    frame: "#6b4a2f",
    accent: "#d9aa55",
    text: "#f4e6c6",
    danger: "#a83b3b",
    mana: "#4a5aa8",
    sky: "#4d6f9a",
    land: "#33452f",
  },
};
