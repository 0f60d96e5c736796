import type { VisualTheme } from "../../../model/visual-theme";

/** The interface theme of the starter art. Shared: copy it before adding it to a project. */
export const STARTER_VISUAL_THEME: VisualTheme = {
  id: "theme-verdant",
  name: "Verdant · Jade, ivory and amber",
  titleBackgroundAssetId: "asset-title-background",
  shadowAssetId: "asset-shadow-character",
  primaryTextColor: "#f1efdc",
  accentColor: "#93c8b0",
  dangerColor: "#c94f55",
};
