/*
 * Tables of old pictures link each old asset id to its old path, its replacement and, for figures,
 * an animation set. Two kinds of lookup use them. The isKnown checks take a whole asset and also
 * compare its path and tag, while legacyReplacement and animationSetForLegacyId go by the id
 * alone. An id found by the second kind is therefore no proof that the project still holds the old
 * picture.
 */
import type { Asset } from "../../model/assets";
import { ownValue } from "../../model/own-value";

/** A picture that earlier versions shipped, and its replacement. */
interface LegacyAsset {
  /**
   * Must equal the asset's path exactly, with forward slashes, or the asset doesn't count as
   * known.
   */
  readonly path: string;
  readonly replacementId: string;
  /** The animation set of a figure. */
  readonly animationSetId?: string;
}
type LegacyAssets = Readonly<Record<string, LegacyAsset>>;

const picture = (path: string, replacementId: string): LegacyAsset => ({
  path: `assets/${path}.png`,
  replacementId,
});
/**
 * A figure's replacement is the idle sheet of its set: figure("hero", "tobble") gives the path
 * "assets/sprites/hero.png", the replacement "asset-sprite-tobble-idle" and the set "tobble".
 */
const figure = (file: string, animationSetId: string): LegacyAsset => ({
  path: `assets/sprites/${file}.png`,
  replacementId: `asset-sprite-${animationSetId}-idle`,
  animationSetId,
});

/**
 * File names and sets can differ: "asset-crawler" becomes the shambler here, while
 * "asset-sprite-zombie-crawler" below becomes the crawler.
 */
export const LEGACY_PLACEHOLDERS: LegacyAssets = {
  "asset-hero": figure("hero", "tobble"),
  "asset-mira": figure("mira", "orin"),
  "asset-vale": figure("vale", "lyra"),
  "asset-crawler": figure("crawler", "shambler"),
  "asset-spitter": figure("spitter", "spitter"),
  "asset-brute": figure("brute", "armored"),
  "asset-boss": figure("boss", "grave_warden"),
  "asset-npc": picture("sprites/npc", "asset-sprite-elder"),
  "asset-shopkeeper": picture("sprites/shopkeeper", "asset-sprite-merchant"),
  "asset-chest": picture("sprites/chest", "asset-object-chest"),
  "asset-door": picture("sprites/door", "asset-object-door"),
  "asset-save": picture("sprites/save-point", "asset-object-save-point"),
  "asset-field-tiles": picture("tilesets/field", "asset-tileset-outdoor"),
  "asset-interior-tiles": picture("tilesets/interior", "asset-tileset-interior"),
  "asset-dungeon-tiles": picture("tilesets/dungeon", "asset-tileset-dungeon"),
  "asset-battle-bg": picture("backgrounds/battle", "asset-background-battle-arena"),
  "asset-icon-herb": picture("icons/herb", "asset-icon-item-healing-potion"),
  "asset-icon-sword": picture("icons/sword", "asset-icon-weapon-sword"),
  "asset-icon-armor": picture("icons/armor", "asset-icon-armor-light"),
  "asset-icon-strike": picture("icons/strike", "asset-icon-skill-sword-slash"),
  "asset-icon-flare": picture("icons/flare", "asset-icon-skill-fire-arrow"),
  "asset-icon-mend": picture("icons/mend", "asset-icon-skill-healing"),
  "asset-particle": picture("animations/particle", "asset-effect-impact"),
  "asset-portrait-rook": picture("portraits/rook", "asset-portrait-tobble"),
  "asset-portrait-mira": picture("portraits/mira", "asset-portrait-orin"),
  "asset-portrait-vale": picture("portraits/vale", "asset-portrait-lyra"),
  "asset-portrait-elder": picture("portraits/elder", "asset-portrait-elder"),
};

/** The sample's hero under his earlier name. */
export const LEGACY_STARTER_ALIASES: LegacyAssets = {
  "asset-sprite-nerio": figure("nerio", "tobble"),
  "asset-portrait-nerio": picture("portraits/nerio", "asset-portrait-tobble"),
};

/** Sheets with all actions of a figure. Today each action has its own sheet. */
export const LEGACY_PRODUCTION_SPRITES: LegacyAssets = {
  "asset-sprite-tobble": figure("tobble", "tobble"),
  "asset-sprite-lyra": figure("lyra", "lyra"),
  "asset-sprite-orin": figure("orin", "orin"),
  "asset-sprite-zombie-shambler": figure("zombie-shambler", "shambler"),
  "asset-sprite-zombie-runner": figure("zombie-runner", "runner"),
  "asset-sprite-zombie-armored": figure("zombie-armored", "armored"),
  "asset-sprite-zombie-spitter": figure("zombie-spitter", "spitter"),
  "asset-sprite-zombie-crawler": figure("zombie-crawler", "crawler"),
  "asset-sprite-zombie-necromancer": figure("zombie-necromancer", "grave_caller"),
  "asset-sprite-grave-warden": figure("grave-warden", "grave_warden"),
};

/**
 * Builds a check for one table. An id that isn't in the table gives undefined, which never equals
 * a path, so the check fails. Backslashes are turned into slashes first, so that paths written in
 * Windows style match as well.
 */
const matches = (table: LegacyAssets, tag: string) => (asset: Asset) =>
  ownValue(table, asset.id)?.path === asset.path.replaceAll("\\", "/") && asset.tags.includes(tag);

export const isKnownPlaceholderAsset = matches(LEGACY_PLACEHOLDERS, "placeholder");
export const isKnownLegacyStarterAsset = matches(LEGACY_STARTER_ALIASES, "starter-art");
export const isKnownProductionSpriteAsset = matches(LEGACY_PRODUCTION_SPRITES, "starter-art");

export const isKnownLegacyAsset = (asset: Asset): boolean =>
  isKnownPlaceholderAsset(asset) || isKnownLegacyStarterAsset(asset) || isKnownProductionSpriteAsset(asset);

/**
 * No id occurs in two of the tables, so the order of the lookups doesn't matter. Keep it that way
 * when adding entries, because the first table would win.
 */
const entryOf = (assetId: string) =>
  ownValue(LEGACY_PLACEHOLDERS, assetId) ??
  ownValue(LEGACY_STARTER_ALIASES, assetId) ??
  ownValue(LEGACY_PRODUCTION_SPRITES, assetId);

export const legacyReplacement = (assetId: string): string | undefined => entryOf(assetId)?.replacementId;

/**
 * Also undefined for known pictures made with picture(), such as "asset-npc". AnimationSets then
 * falls back to the replacement's id.
 */
export const animationSetForLegacyId = (assetId: string): string | undefined =>
  entryOf(assetId)?.animationSetId;
