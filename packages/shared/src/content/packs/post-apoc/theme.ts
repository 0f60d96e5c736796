/*
 * Sets the look of the pack's theme: a stone frame, a ruin as backdrop and nine colors by role.
 */
import type { GenreThemeSpec } from "../art-specs";

export const POST_APOC_THEME: GenreThemeSpec = {
  id: "post-apoc",
  name: "The Commons",
  frame: "stone",
  backdrop: "ruin",
  palette: {
    ink: "#14110e",
    panel: "#272219",
    frame: "#8a8072",
    accent: "#c8873f",
    text: "#ece4d4",
    danger: "#b0483a",
    mana: "#5f8f7a",
    sky: "#4a3f30",
    land: "#332c22",
  },
};
