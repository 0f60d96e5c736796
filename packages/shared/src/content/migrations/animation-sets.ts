import { type AnimationClip, clipOwnerKey } from "../../model/animations";
import { animationSetForLegacyId } from "./legacy-assets";

/** From old to new asset id. */
export type Replacements = ReadonlyMap<string, string>;

/** Which animation sets figures have once their old sheets are gone. */
export class AnimationSets {
  readonly #replacements: Replacements;
  /** Sets with clips from other sheets: who has chosen one of them goes on wearing it. */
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

  /** For a record that wears an old sheet. */
  dress(record: Record<string, unknown>, oldAssetId: string): void {
    const { animationSetId: before, pages } = record;
    if (typeof before === "string" && this.#kept.has(before)) return;
    const set = before === undefined ? animationSetForLegacyId(oldAssetId) : this.#setOf(oldAssetId);
    if (set === undefined) return;
    record.animationSetId = set;
    if (before === undefined && Array.isArray(pages)) keepLooksOfPages(pages);
  }

  #setOf(oldAssetId: string): string {
    return animationSetForLegacyId(oldAssetId) ?? this.#replacements.get(oldAssetId) ?? oldAssetId;
  }
}

/** A page without a set of its own is drawn from the event's, even when it has another sprite. */
function keepLooksOfPages(pages: { spriteAssetId?: string; animationSetId?: string }[]): void {
  for (const page of pages) {
    if (page.spriteAssetId) page.animationSetId ??= page.spriteAssetId;
  }
}
