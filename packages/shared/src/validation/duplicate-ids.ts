import type { CheckedProject } from "./checked-project";
import { error, type Issues } from "./issue";

/** Every later holder of an id that an earlier record of the list has already. */
export function* duplicateIds(records: readonly { id: string }[], location: string): Issues {
  const seen = new Set<string>();
  for (const { id } of records) {
    if (seen.has(id)) {
      yield error(
        `duplicate:${location}:${id}`,
        location,
        `Identifier "${id}" is used more than once.`,
        "Rename or delete one of the duplicate entries.",
      );
    }
    seen.add(id);
  }
}

export function* checkDuplicateIds({ database, ...project }: CheckedProject): Issues {
  yield* duplicateIds(project.maps, "Maps");
  yield* duplicateIds(project.tilesets, "Tilesets");
  yield* duplicateIds(project.assets, "Assets");
  yield* duplicateIds(project.animations, "Animations");
  yield* duplicateIds(project.mapStamps, "Map stamps");
  yield* duplicateIds(database.actors, "Actors");
  yield* duplicateIds(database.enemies, "Enemies");
  yield* duplicateIds(database.skills, "Skills");
  yield* duplicateIds(database.items, "Items");
  yield* duplicateIds(database.statusEffects, "Status effects");
  yield* duplicateIds(database.elements, "Elements");
  yield* duplicateIds(database.formations, "Formations");
  yield* duplicateIds(database.quests, "Quests");
  yield* duplicateIds(project.audio, "Audio");
  yield* duplicateIds(project.commonEvents, "Common events");
}
