import type { Asset, AssetRole } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { DEFAULT_SOUNDS } from "../core/default-sounds";
import { findFootstep } from "../sound/footsteps";
import { namedRecordsOf } from "./named-records";

/** The game's own rules name some of these. */
const ROLES_NAMED_BY_RULES: ReadonlySet<AssetRole | undefined> = new Set<AssetRole>([
  "effect",
  "projectile",
  "shadow",
]);

export function isNamedByRules({ type, metadata }: Asset): boolean {
  // Any text may need a letter that only the project's own fonts have.
  return type === "font" || ROLES_NAMED_BY_RULES.has(metadata.role);
}

/** The game plays these without being told to. */
export const isPlayedByRules = (id: string, assets: readonly Asset[]): boolean =>
  findFootstep(assets) === id || Object.values<string>(DEFAULT_SOUNDS).includes(id);

/**
 * Long pieces are loaded when they are first played. They can lie in any category but that of the sounds: songs that were
 * imported together with pictures lie among these.
 */
export function isDeferredAudio(asset: Asset): boolean {
  return asset.type === "audio" && asset.category !== "sounds";
}

/** Whoever reads the files ahead asks before the game does, and a large project takes long to look through. */
const knownInPlay = new WeakMap<ProjectBundle, Asset[]>();

/** A built game has no other assets than those in play: nobody has to look for them again. */
export function hasOnlyAssetsInPlay(bundle: ProjectBundle): void {
  knownInPlay.set(bundle, bundle.assets);
}

/**
 * The files that play can lead to. A project's library holds hundreds of pictures and sounds that none of its maps,
 * events and records name, nor the game's own rules.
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

/** Those that come before they are needed. */
export function assetsToBring(bundle: ProjectBundle): Asset[] {
  return assetsInPlay(bundle).filter((asset) => !isDeferredAudio(asset));
}
