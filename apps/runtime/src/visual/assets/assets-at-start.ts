import { clipOwnerKey } from "@halvane/shared/model/animations";
import type { Asset, AssetRole } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { isCellList } from "@halvane/shared/model/cell-lists";
import { ASSET_BINDING } from "@halvane/shared/model/gui";
import { USUAL_SOUNDS } from "../../core/usual-sounds";
import { findFootstep } from "../../sound/footsteps";

/** The game's own rules name some of these pictures. */
const ROLES_NAMED_BY_RULES: ReadonlySet<AssetRole | undefined> = new Set<AssetRole>([
  "effect",
  "projectile",
  "shadow",
]);

/** Long pieces are loaded when they are first played. */
export function isDeferredAudio(asset: Asset): boolean {
  return asset.type === "audio" && (asset.category === "music" || asset.category === "ambience");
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
  const named = namedInPlay(bundle);
  const inPlay = bundle.assets.filter(
    ({ id, metadata }) => named.has(id) || ROLES_NAMED_BY_RULES.has(metadata.role),
  );
  knownInPlay.set(bundle, inPlay);
  return inPlay;
}

/** What a game loads before it begins. */
export function assetsAtStart(bundle: ProjectBundle): Asset[] {
  return assetsInPlay(bundle).filter((asset) => !isDeferredAudio(asset));
}

/** Every text in what is played. Tilesets and clips count only once something names them or their owner. */
function namedInPlay(bundle: ProjectBundle): ReadonlySet<string> {
  const records = new Map<string, object[]>();
  const reachedBy = (name: string, record: object) => {
    const known = records.get(name);
    if (known) known.push(record);
    else records.set(name, [record]);
  };
  for (const tileset of bundle.tilesets) reachedBy(tileset.id, tileset);
  for (const clip of bundle.animations) {
    reachedBy(clipOwnerKey(clip), clip);
    // Who is given one sheet of a figure moves as the whole figure does.
    if (clip.ownerId) reachedBy(clip.assetId, clip);
  }

  const { manifest, maps, database, commonEvents, gui, plugins, visualTheme } = bundle;
  const waiting: unknown[] = [manifest, maps, database, commonEvents, gui, plugins, visualTheme];
  waiting.push(USUAL_SOUNDS, findFootstep(bundle.assets));
  const named = new Set<string>();
  while (waiting.length > 0) {
    const value = waiting.pop();
    if (typeof value === "string") {
      const name = value.startsWith(ASSET_BINDING) ? value.slice(ASSET_BINDING.length) : value;
      if (named.has(name)) continue;
      named.add(name);
      for (const record of records.get(name) ?? []) waiting.push(record);
    } else if (typeof value === "object" && value !== null && !isCellList(value)) {
      for (const part of Object.values(value)) waiting.push(part);
    }
  }
  return named;
}
