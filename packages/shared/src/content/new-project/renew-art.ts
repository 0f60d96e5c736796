/*
 * Replaces outdated drawings in a bundle with the current ones, matching records by id so that
 * references to them stay valid. applyRenaissanceArt runs the steps in place and in a fixed order:
 * assets, clips, tilesets, theme, GUI, practice weapons and, on request, maps. A second run finds
 * its own results and leaves them as they are. Shared art records are cloned before they enter a
 * project, so projects can't change each other's.
 */
import type { ProjectBundle } from "../../model/bundle";
import { ASSET_BINDING, type GuiLayout } from "../../model/gui";
import { RENAISSANCE_ART } from "../starter/pictures/renaissance-art";
import { STARTER_VISUAL_THEME } from "../starter/pictures/visual-theme";
import { createStarterMapStamps } from "../starter/tilesets/starter-stamps";
import { createStarterTilesets } from "../starter/tilesets/starter-tilesets";
import { TILESET_SPECS } from "../starter/tilesets/tileset-specs";
import { restyleBattleHud } from "./battle-hud";
import { composeVerdantMap, type MapRecipes } from "./verdant-map";
import { installWeaponShowcase } from "./weapon-showcase";

const isRetiredGui = (assetId: string) => assetId.startsWith("asset-gui-") || assetId === "asset-title-logo";

function renewAssets(bundle: ProjectBundle, currentSheets: ReadonlySet<string>): void {
  // Collects the separate pictures that clips of current sheets still lay over the figure. This
  // must happen before renewClips, which deletes the overlay lists read here.
  const overlays = new Set(
    bundle.animations
      .filter(({ assetId }) => currentSheets.has(assetId))
      .flatMap((clip) => clip.overlays?.map(({ assetId }) => assetId) ?? []),
  );
  const current = new Map(RENAISSANCE_ART.assets.map((asset) => [asset.id, asset]));
  // An asset without a current version stays as it is, since structuredClone(undefined) gives
  // undefined and `??` then picks the old asset.
  bundle.assets = bundle.assets
    .filter(({ id }) => !overlays.has(id) && !isRetiredGui(id))
    .map((asset) => structuredClone(current.get(asset.id)) ?? asset);
}

/** Adds the current art's new clips to the animation sets that the project has. */
function addArtClips(bundle: ProjectBundle): void {
  const owners = new Set(bundle.animations.map(({ ownerId }) => ownerId));
  const clipIds = new Set(bundle.animations.map(({ id }) => id));
  for (const clip of RENAISSANCE_ART.clips) {
    // Skips figures that the project doesn't have and clips that it already has. The second check
    // keeps another run from adding clips twice.
    if (!owners.has(clip.ownerId) || clipIds.has(clip.id)) continue;
    bundle.animations.push(structuredClone(clip));
    // Clips can share a sheet, so it is added with the first clip that needs it and found here for
    // the rest.
    if (bundle.assets.some(({ id }) => id === clip.assetId)) continue;
    const sheet = RENAISSANCE_ART.assets.find(({ id }) => id === clip.assetId);
    if (sheet) bundle.assets.push(structuredClone(sheet));
  }
}

function renewClips(bundle: ProjectBundle, currentSheets: ReadonlySet<string>): void {
  for (const clip of bundle.animations) {
    if (!currentSheets.has(clip.assetId)) continue;
    delete clip.overlays;
    // The set keeps "renaissance" from appearing twice: "tobble", "production-pack", "renaissance"
    // becomes "tobble", "renaissance".
    clip.tags = [...new Set([...clip.tags.filter((tag) => tag !== "production-pack"), "renaissance"])];
  }
}

const STARTER_TILESET_IDS: ReadonlySet<string> = new Set(TILESET_SPECS.map(([word]) => `tileset-${word}`));

/**
 * Creates the new tilesets and stamps only if the project uses a starter tileset. They are large, and most new
 * projects don't need them.
 */
function renewTilesets(bundle: ProjectBundle): void {
  const held = new Set(bundle.tilesets.map(({ id }) => id));
  // Runs before the early return, so stamps of starter tilesets also go when the project has none
  // of those tilesets.
  bundle.mapStamps = bundle.mapStamps.filter(({ tilesetId }) => !STARTER_TILESET_IDS.has(tilesetId));
  if (!bundle.tilesets.some(({ id }) => STARTER_TILESET_IDS.has(id))) return;
  const renewed = new Map(createStarterTilesets().map((tileset) => [tileset.id, tileset]));
  // Replaces tilesets at their place in the list and adds none, so the stamps below are limited to
  // the ids in `held`.
  bundle.tilesets = bundle.tilesets.map((tileset) => renewed.get(tileset.id) ?? tileset);
  bundle.mapStamps.push(...createStarterMapStamps().filter(({ tilesetId }) => held.has(tilesetId)));
}

function renewTheme(bundle: ProjectBundle): void {
  if (!bundle.visualTheme) return;
  const { id, name, primaryTextColor, accentColor } = STARTER_VISUAL_THEME;
  // These three values stay the project's own; the rest comes from the starter theme, and fields
  // not named below are dropped.
  const { titleBackgroundAssetId, shadowAssetId, dangerColor } = bundle.visualTheme;
  bundle.visualTheme = {
    id,
    name,
    ...(titleBackgroundAssetId && { titleBackgroundAssetId }),
    ...(shadowAssetId && { shadowAssetId }),
    primaryTextColor,
    accentColor,
    dangerColor,
  };
}

/** Turns widgets with a retired picture into plain panels. */
function retireGuiPictures(layout: GuiLayout): void {
  for (const widget of layout.widgets) {
    if (!isRetiredGui(widget.binding.replace(ASSET_BINDING, ""))) continue;
    widget.binding = "";
    widget.color = "#132823";
    // Widgets of other types lose their binding and get the new color, but keep their type.
    if (widget.type === "image") widget.type = "panel";
  }
}

/**
 * Replaces a new project's art with the current drawings, in place. With `composeMaps`, also repaints its maps, using
 * their recipes or default scenery.
 */
export function applyRenaissanceArt(
  bundle: ProjectBundle,
  composeMaps = false,
  recipes: MapRecipes = {},
): ProjectBundle {
  // Only sprite sheets count here, so clips that use other kinds of assets keep their overlays and
  // tags.
  const currentSheets = new Set(
    RENAISSANCE_ART.assets.filter(({ metadata }) => metadata.role === "sprite-sheet").map(({ id }) => id),
  );
  renewAssets(bundle, currentSheets);
  addArtClips(bundle);
  renewClips(bundle, currentSheets);
  renewTilesets(bundle);
  renewTheme(bundle);
  for (const layout of bundle.gui) {
    // Comes before the restyling, so that an image turned into a panel on the battle HUD also gets
    // the panel's size and position.
    retireGuiPictures(layout);
    restyleBattleHud(layout);
  }
  installWeaponShowcase(bundle);
  if (!composeMaps) return bundle;
  for (const map of bundle.maps) {
    // Maps on other tilesets, such as a blank project's first map, are left alone.
    if (STARTER_TILESET_IDS.has(map.tilesetId)) composeVerdantMap(bundle, map, recipes[map.id]);
  }
  return bundle;
}
