import type { Actor } from "../../model/actors";
import { type AnimationClip, clipOwnerKey } from "../../model/animations";
import type { Asset } from "../../model/assets";
import { groupBy } from "../../model/group-by";
import type { CharacterArt } from "./available-art";

/** A character's whole look: all clips with the same owner, on any number of sheets. */
export interface CharacterCollection {
  /** The actor's `animationSetId`. */
  readonly key: string;
  readonly name: string;
  readonly clips: readonly AnimationClip[];
  /** The first actor that uses the collection. */
  readonly actor?: Actor;
  /** The sheet shown for the collection. */
  readonly asset?: Asset;
  readonly portraitId?: string;
}

const HERO_NAMES: ReadonlyMap<string, string> = new Map([
  ["tobble", "Rowan · Wayfarer"],
  ["lyra", "Lyra · Ranger"],
  ["mateo", "Mateo · Sentinel"],
  ["nadia", "Nadia · Arcanist"],
  ["orin", "Orin · Healer"],
  ["rosa", "Rosa · Smith"],
]);

const NAMES: ReadonlyMap<string, string> = new Map([
  ...HERO_NAMES,
  ["shambler", "Thornling"],
  ["armored", "Moss knight"],
  ["runner", "Ember fox"],
  ["spitter", "Spore caster"],
  ["grave_warden", "Forest warden"],
]);

const isCharacterSheet = ({ id, type, path, source, tags, metadata }: Asset): boolean =>
  type === "image" &&
  metadata.role === "sprite-sheet" &&
  !/^asset-(object|prop)-/.test(id) &&
  !tags.includes("object") &&
  (path.startsWith("assets/renaissance/") || source === "imported");

/** Sorts the heroes first in their given order, then characters that an actor uses, then the rest by name. */
function inCatalogueOrder(collections: readonly CharacterCollection[]): CharacterCollection[] {
  const heroes = [...HERO_NAMES.keys()];
  const rank = ({ key, actor }: CharacterCollection) => {
    const place = heroes.indexOf(key);
    if (place >= 0) return place;
    return heroes.length + (actor ? 0 : 1);
  };
  return [...collections].sort((a, b) => rank(a) - rank(b) || a.name.localeCompare(b.name));
}

/** Every character with an idle or walk clip, from the project's own sheets and the stock art. */
export function characterCollections(
  { assets, animations }: CharacterArt,
  actors: readonly Actor[],
): CharacterCollection[] {
  const assetsById = new Map(assets.map((asset) => [asset.id, asset]));
  const sheetIds = new Set(assets.filter(isCharacterSheet).map(({ id }) => id));
  const clipsByKey = groupBy(animations, clipOwnerKey);
  const keys = new Set(animations.filter(({ assetId }) => sheetIds.has(assetId)).map(clipOwnerKey));

  const collections = [...keys].map((key): CharacterCollection => {
    const clips = clipsByKey.get(key)!;
    const actor = actors.find(
      ({ animationSetId, spriteAssetId }) => (animationSetId ?? spriteAssetId) === key,
    );
    const sheet = clips.find(({ action }) => action === "idle") ?? clips[0]!;
    const asset = assetsById.get(sheet.assetId);
    const ownPortrait = `asset-portrait-${key.replaceAll("_", "-")}`;
    return {
      key,
      clips,
      actor,
      asset,
      portraitId: actor?.portraitAssetId ?? (assetsById.has(ownPortrait) ? ownPortrait : undefined),
      name: NAMES.get(key) ?? actor?.name ?? asset?.name ?? key,
    };
  });
  return inCatalogueOrder(
    collections.filter(({ clips }) => clips.some(({ action }) => action === "idle" || action === "walk")),
  );
}

/** The different actions of a collection, in the order in which they first appear. */
export const actionsOf = ({ clips }: Pick<CharacterCollection, "clips">): string[] => [
  ...new Set(clips.map(({ action }) => action)),
];

/**
 * The number of directions in which a character can walk. For a character without walk clips, counts the directions
 * of all its clips.
 */
export function facingCount({ clips }: Pick<CharacterCollection, "clips">): number {
  const walks = clips.filter(({ action }) => action === "walk");
  return new Set((walks.length > 0 ? walks : clips).map(({ direction }) => direction)).size;
}

export const hasProjectile = ({ frames }: AnimationClip): boolean =>
  frames.some(({ events }) => events.some(({ type }) => type === "projectile"));

export const hasAttackBox = ({ frames }: AnimationClip): boolean =>
  frames.some(({ boxes }) => boxes.some(({ kind }) => kind === "attack"));

/** Whether the character has a melee or ranged attack. */
export const hasCombat = ({ clips }: Pick<CharacterCollection, "clips">): boolean =>
  clips.some((clip) => hasAttackBox(clip) || hasProjectile(clip));
