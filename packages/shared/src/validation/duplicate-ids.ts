import type { CheckedProject } from "./checked-project";
import { error, type Issues } from "./issue";

export function* duplicateIds(
  { memory }: CheckedProject,
  records: readonly { id: string }[],
  location: string,
): Issues {
  for (const { id } of memory.getOrCompute(laterDuplicates, records)) {
    yield error(
      `duplicate:${location}:${id}`,
      location,
      `Identifier "${id}" is used more than once.`,
      "Rename or delete one of the duplicate entries.",
    );
  }
}

/** Returns the records whose id is already used earlier in the list. */
export function laterDuplicates<Holder extends { id: string }>(records: readonly Holder[]): Holder[] {
  const seen = new Set<string>();
  return records.filter(({ id }) => {
    const isTaken = seen.has(id);
    seen.add(id);
    return isTaken;
  });
}

export function* checkDuplicateIds(project: CheckedProject): Issues {
  const { database } = project;
  yield* duplicateIds(project, project.maps, "Maps");
  yield* duplicateIds(project, project.tilesets, "Tilesets");
  yield* duplicateIds(project, project.assets, "Assets");
  yield* duplicateIds(project, project.animations, "Animations");
  yield* duplicateIds(project, project.mapStamps, "Map stamps");
  yield* duplicateIds(project, database.actors, "Actors");
  yield* duplicateIds(project, database.enemies, "Enemies");
  yield* duplicateIds(project, database.skills, "Skills");
  yield* duplicateIds(project, database.items, "Items");
  yield* duplicateIds(project, database.statusEffects, "Status effects");
  yield* duplicateIds(project, database.elements, "Elements");
  yield* duplicateIds(project, database.formations, "Formations");
  yield* duplicateIds(project, database.quests, "Quests");
  yield* duplicateIds(project, project.audio, "Audio");
  yield* duplicateIds(project, project.commonEvents, "Common events");
}
