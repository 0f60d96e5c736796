import { type AnimationClip, clipOwnerKey } from "@halvane/shared/model/animations";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { isCellList } from "@halvane/shared/model/cell-lists";
import { parseAssetBinding } from "@halvane/shared/model/gui";

/** A clip that nobody gets to see there leads nowhere. */
export type ClipFilter = (clip: AnimationClip) => boolean;

/** Follows the names in a project's records from one to the next. */
class NamedRecords {
  /** A name → the records that it stands for. Maps are none of them: who names one leads there, and it comes later. */
  readonly #records = new Map<string, object[]>();
  readonly #clips: ReadonlySet<object>;
  /** What a record names, looked up once: clips are long, and many. */
  readonly #links = new WeakMap<object, readonly string[]>();

  constructor({ tilesets, animations, database, commonEvents }: ProjectBundle) {
    this.#clips = new Set<object>(animations);
    for (const clip of animations) {
      this.#add(clipOwnerKey(clip), clip);
      // Who is given one sheet of a figure moves as the whole figure does.
      if (clip.ownerId) this.#add(clip.assetId, clip);
    }
    // What a quest asks for lies elsewhere, perhaps at the end of the game.
    const quests = database.quests.map((quest) => ({ ...quest, objectives: [] }));
    const lists = Object.values({ ...database, quests }).filter((list) => Array.isArray(list));
    for (const record of [tilesets, commonEvents, ...lists].flat()) this.#add(record.id, record);
  }

  /** All names that these values lead to, their own texts among them. */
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

/** Made once for each bundle: a large project takes long to look through. */
export function namedRecordsOf(bundle: ProjectBundle): NamedRecords {
  const records = recordsByBundle.get(bundle) ?? new NamedRecords(bundle);
  recordsByBundle.set(bundle, records);
  return records;
}

/** Every text in the value: whatever is no name leads nowhere. */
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
