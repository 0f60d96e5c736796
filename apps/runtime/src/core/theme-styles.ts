import { cssUrl } from "@halvane/shared/assets/css-url";
import type { VisualTheme } from "@halvane/shared/model/visual-theme";

export type AssetResolver = (assetId: string | undefined) => string | undefined;

const VERDANT_THEME_ID = "theme-verdant";

const imageProperties = [
  ["panelAssetId", "--halv-panel-image"],
  ["dialoguePanelAssetId", "--halv-dialogue-image"],
  ["buttonAssetId", "--halv-button-image"],
  ["buttonSelectedAssetId", "--halv-button-selected-image"],
] as const;

const colorProperties = [
  ["primaryTextColor", "--halv-text-color"],
  ["accentColor", "--halv-accent-color"],
  ["dangerColor", "--halv-danger-color"],
] as const;

/** Sets the theme's CSS variables on the game's element. Removes those that the theme doesn't set. */
export function applyThemeStyles(
  root: HTMLElement,
  theme: VisualTheme | undefined,
  assetUrl: AssetResolver,
): void {
  root.classList.toggle("halv-theme-verdant", theme?.id === VERDANT_THEME_ID);
  if (theme) root.setAttribute("data-theme-id", theme.id);
  else root.removeAttribute("data-theme-id");
  for (const [field, property] of imageProperties) {
    const address = assetUrl(theme?.[field]);
    setOrRemove(root, property, address && cssUrl(address));
    if (field === "buttonAssetId") root.classList.toggle("halv-skinned-buttons", Boolean(address));
  }
  for (const [field, property] of colorProperties) setOrRemove(root, property, theme?.[field]);
}

function setOrRemove(root: HTMLElement, property: string, value: string | undefined): void {
  if (value) root.style.setProperty(property, value);
  else root.style.removeProperty(property);
}
