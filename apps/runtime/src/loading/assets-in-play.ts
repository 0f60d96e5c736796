import type { Asset, AssetRole } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { DEFAULT_EFFECTS } from "../core/default-effects";
import { DEFAULT_SOUNDS } from "../core/default-sounds";
import { findFootstep } from "../sound/footsteps";
import { namedRecordsOf } from "./named-records";

/** Assets with these roles can be used by the game's own rules, without a record that names them. */
const ROLES_NAMED_BY_RULES: ReadonlySet<AssetRole | undefined> = new Set<AssetRole>([
  "effect",
  "projectile",
  "shadow",
]);

export function isNamedByRules({ type, metadata }: Asset): boolean {
  // Any text may need a letter that only the project's own fonts have.
  return type === "font" || ROLES_NAMED_BY_RULES.has(metadata.role);
}

/** Whether the game plays the sound by itself, as a footstep or a default sound. */
export const isPlayedByRules = (id: string, assets: readonly Asset[]): boolean =>
  findFootstep(assets) === id || Object.values<string>(DEFAULT_SOUNDS).includes(id);

/** Whether the game shows the picture by itself, for example to mark the area of an enemy's spell. */
export const isShownByRules = (id: string): boolean => Object.values<string>(DEFAULT_EFFECTS).includes(id);

/**
 * Long audio files load when they are first played. They can be in any category except "sounds": songs that were
 * imported together with pictures are in the pictures' category.
 */
export function isDeferredAudio(asset: Asset): boolean {
  return asset.type === "audio" && asset.category !== "sounds";
}

/** Caches the result: the preloader needs it before the game does, and searching a large project is slow. */
const knownInPlay = new WeakMap<ProjectBundle, Asset[]>();

/** Skips the search for a built game, which only contains assets in play. */
export function hasOnlyAssetsInPlay(bundle: ProjectBundle): void {
  knownInPlay.set(bundle, bundle.assets);
}

/**
 * The assets that a playthrough can use. The others, often hundreds of pictures and sounds in the project's library,
 * are named neither by maps, events and records nor by the game's own rules.
 */
export function assetsInPlay(bundle: ProjectBundle): Asset[] {
  const known = knownInPlay.get(bundle);
  if (known) return known;
  const { manifest, maps, database, commonEvents, gui, plugins, visualTheme } = bundle;
  const named = namedRecordsOf(bundle).namesFrom([
    manifest,
    maps,
    database,
    commonEvents,
    gui,
    plugins,
    visualTheme,
    DEFAULT_SOUNDS,
    findFootstep(bundle.assets),
  ]);
  const inPlay = bundle.assets.filter((asset) => named.has(asset.id) || isNamedByRules(asset));
  knownInPlay.set(bundle, inPlay);
  return inPlay;
}

/** The assets to load before they are needed. */
export function assetsToPreload(bundle: ProjectBundle): Asset[] {
  return assetsInPlay(bundle).filter((asset) => !isDeferredAudio(asset));
}
