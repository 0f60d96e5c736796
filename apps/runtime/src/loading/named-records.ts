import { type AnimationClip, clipOwnerKey } from "@halvane/shared/model/animations";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { isCellList } from "@halvane/shared/model/cell-lists";
import { parseAssetBinding } from "@halvane/shared/model/gui";

/** Whether to follow the references in this animation. */
export type ClipFilter = (clip: AnimationClip) => boolean;

/** Follows the references between a project's records. */
class NamedRecords {
  /** A name → its records. Maps are left out: a map that is only named loads later, when the player goes there. */
  readonly #records = new Map<string, object[]>();
  readonly #clips: ReadonlySet<object>;
  /** Caches the names in each record: there are many animations, and they are long. */
  readonly #links = new WeakMap<object, readonly string[]>();

  constructor({ tilesets, animations, database, commonEvents }: ProjectBundle) {
    this.#clips = new Set<object>(animations);
    for (const clip of animations) {
      this.#add(clipOwnerKey(clip), clip);
      // A character that uses one sheet of an animation set has all of the set's animations.
      if (clip.ownerId) this.#add(clip.assetId, clip);
    }
    // Skip the objectives: their targets may only appear much later in the game.
    const quests = database.quests.map((quest) => ({ ...quest, objectives: [] }));
    const lists = Object.values({ ...database, quests }).filter((list) => Array.isArray(list));
    for (const record of [tilesets, commonEvents, ...lists].flat()) this.#add(record.id, record);
  }

  /** Returns all names that these values lead to, including the names in the values themselves. */
  namesFrom(values: unknown, isSeen: ClipFilter = () => true): ReadonlySet<string> {
    const names = new Set<string>();
    const waiting = namesIn(values);
    for (let name = waiting.pop(); name !== undefined; name = waiting.pop()) {
      if (names.has(name)) continue;
      names.add(name);
      for (const record of this.#records.get(name) ?? []) {
        if (!this.#clips.has(record) || isSeen(record as AnimationClip))
          waiting.push(...this.#linksOf(record));
      }
    }
    return names;
  }

  #add(name: string, record: object): void {
    const known = this.#records.get(name);
    if (known) known.push(record);
    else this.#records.set(name, [record]);
  }

  #linksOf(record: object): readonly string[] {
    let links = this.#links.get(record);
    if (!links) {
      links = [...new Set(namesIn(record))];
      this.#links.set(record, links);
    }
    return links;
  }
}

const recordsByBundle = new WeakMap<ProjectBundle, NamedRecords>();

/** Cached for each bundle, because searching a large project is slow. */
export function namedRecordsOf(bundle: ProjectBundle): NamedRecords {
  const records = recordsByBundle.get(bundle) ?? new NamedRecords(bundle);
  recordsByBundle.set(bundle, records);
  return records;
}

/** Every string in the value. Strings that aren't names do no harm: no record matches them. */
function namesIn(value: unknown): string[] {
  const names: string[] = [];
  const waiting = [value];
  while (waiting.length > 0) {
    const part = waiting.pop();
    if (typeof part === "string") {
      names.push(parseAssetBinding(part) ?? part);
    } else if (typeof part === "object" && part !== null && !isCellList(part)) {
      for (const inner of Object.values(part)) waiting.push(inner);
    }
  }
  return names;
}
