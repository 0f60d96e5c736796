import { type AnimationClip, clipOwnerKey } from "../../model/animations";
import { animationSetForLegacyId } from "./legacy-assets";

/** Maps old asset ids to new ones. */
export type Replacements = ReadonlyMap<string, string>;

/** Finds the animation sets that replace those of removed sheets. */
export class AnimationSets {
  readonly #replacements: Replacements;
  /** Sets that also have clips on other sheets. These sets aren't replaced. */
  readonly #kept = new Set<string>();
  readonly #successors = new Map<string, string>();

  constructor(clips: readonly AnimationClip[], replacements: Replacements) {
    this.#replacements = replacements;
    for (const clip of clips) {
      if (replacements.has(clip.assetId)) this.#successors.set(clipOwnerKey(clip), this.#setOf(clip.assetId));
      else this.#kept.add(clipOwnerKey(clip));
    }
    for (const assetId of replacements.keys()) this.#successors.set(assetId, this.#setOf(assetId));
    for (const set of this.#kept) this.#successors.delete(set);
  }

  successorOf(set: string): string {
    return this.#successors.get(set) ?? set;
  }

  /** Updates the animation set of a record whose sprite was an old sheet. */
  replaceSetOf(record: Record<string, unknown>, oldAssetId: string): void {
    const { animationSetId: before, pages } = record;
    if (typeof before === "string" && this.#kept.has(before)) return;
    const set = before === undefined ? animationSetForLegacyId(oldAssetId) : this.#setOf(oldAssetId);
    if (set === undefined) return;
    record.animationSetId = set;
    if (before === undefined && Array.isArray(pages)) addSetsToPages(pages);
  }

  #setOf(oldAssetId: string): string {
    return animationSetForLegacyId(oldAssetId) ?? this.#replacements.get(oldAssetId) ?? oldAssetId;
  }
}

/**
 * Pages without their own animation set use the event's, even if they have a different sprite. So each page with a
 * sprite gets the set of that sprite.
 */
function addSetsToPages(pages: { spriteAssetId?: string; animationSetId?: string }[]): void {
  for (const page of pages) {
    if (page.spriteAssetId) page.animationSetId ??= page.spriteAssetId;
  }
}
