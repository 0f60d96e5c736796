import { runSync } from "@halvane/shared/model/sliced-work";
import { z } from "zod";
import { type OpenedProject, type ProjectUpdate, UNKNOWN_COPY } from "../../bridge/operations";
import { unpackLists } from "../../bridge/packed-cells";
import { applyChange, type ValueChange } from "../../bridge/value-changes";
import { parseArgument, text } from "./arguments";

const index = z.int().min(0);
const ChangeSchema: z.ZodType<ValueChange> = z.lazy(() =>
  z.union([
    z.strictObject({ fields: z.array(z.tuple([z.string(), ChangeSchema])), removed: z.array(z.string()) }),
    z.strictObject({ places: z.array(index), entries: z.array(z.unknown()) }),
    z.strictObject({ list: z.array(ListPartSchema) }),
    z.strictObject({ value: z.unknown() }),
  ]),
);
const ListPartSchema = z.union([
  z.strictObject({ from: index, count: index }),
  z.strictObject({ from: index, change: ChangeSchema }),
  z.strictObject({ added: z.array(z.unknown()) }),
]);
const UpdateSchema = z.union([
  z.strictObject({ copyId: text(80), basedOn: text(80), change: ChangeSchema.optional() }),
  z.strictObject({ copyId: text(80), bundle: z.unknown() }),
]);

/** The host's copy of the project that the page last received or sent, so that the page only has to send changes. */
export class PageCopy {
  #copyId = "";
  #bundle: unknown;

  opened(project: OpenedProject): OpenedProject {
    this.#copyId = crypto.randomUUID();
    this.#bundle = project.bundle;
    return { ...project, copyId: this.#copyId };
  }

  /** Returns the whole project, not yet validated. */
  receive(project: unknown): unknown {
    return runSync(unpackLists(this.receivePacked(project)));
  }

  /**
   * Returns the project like `receive`, but the cells of large maps may be packed, which is enough for writing the
   * project to the disk.
   */
  receivePacked(project: unknown): unknown {
    if (typeof project !== "object" || project === null || !("copyId" in project)) return project;
    const update = parseArgument(UpdateSchema, project) as ProjectUpdate;
    this.#bundle = "bundle" in update ? update.bundle : this.#changed(update);
    this.#copyId = update.copyId;
    return this.#bundle;
  }

  #changed({ basedOn, change }: Exclude<ProjectUpdate, { bundle: unknown }>): unknown {
    if (basedOn !== this.#copyId) throw new Error(UNKNOWN_COPY);
    try {
      return change ? applyChange(this.#bundle, change) : this.#bundle;
    } catch (error) {
      console.warn("A change did not fit the copy of the project.", error);
      throw new Error(UNKNOWN_COPY);
    }
  }
}
