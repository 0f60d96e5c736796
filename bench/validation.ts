/*
 * Benchmarks the validation of a large project, both from scratch and after small edits. For the
 * edits, `afterEdit` validates once with a `ValidationMemory`, and each round then changes the
 * project and validates it with the same memory. The edits copy what they change and reuse the
 * other objects.
 */
import { createLargeProject } from "@halvane/shared/fixtures/large-project";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { ValidationMemory } from "@halvane/shared/validation/memory";
import { validateProject } from "@halvane/shared/validation/validate-project";
import type { Bench } from "./bench";

const FRAME_MS = 16;

/** Validates the large project again after each edit, as the editor does in the background. */
function afterEdit(name: string, limitMs: number, edit: (project: ProjectBundle) => ProjectBundle): Bench {
  return {
    name: `validate again after an edit: ${name}`,
    limitMs,
    rounds: 30,
    prepare() {
      const memory = new ValidationMemory();
      let project = createLargeProject();
      // Fills the memory, so that the first round is already a validation after an edit.
      validateProject(project, memory);
      return {
        run() {
          // Keeps the result, so that each round edits the project of the round before.
          project = edit(project);
          return validateProject(project, memory);
        },
      };
    },
  };
}

/**
 * Replaces the first record with an equal copy: `[a, b]` becomes a new list with a new `a` and the
 * same `b`.
 */
const changeFirst = <T>(records: T[]): T[] => [{ ...records[0]! }, ...records.slice(1)];

export const benches: Bench[] = [
  {
    name: "validate a large project",
    limitMs: 700,
    prepare() {
      const project = createLargeProject();
      return { run: () => validateProject(project) };
    },
  },
  afterEdit("one actor", 2 * FRAME_MS, (project) => ({
    ...project,
    database: { ...project.database, actors: changeFirst(project.database.actors) },
  })),
  afterEdit("one animation clip", 2 * FRAME_MS, (project) => ({
    ...project,
    animations: changeFirst(project.animations),
  })),
  afterEdit("an empty name", 2 * FRAME_MS, (project) => {
    // From the second round on, the name is already empty, but the actor is still a new object.
    const [actor, ...others] = project.database.actors;
    return { ...project, database: { ...project.database, actors: [{ ...actor!, name: "" }, ...others] } };
  }),
  afterEdit("one asset", 2 * FRAME_MS, (project) => ({ ...project, assets: changeFirst(project.assets) })),
];
