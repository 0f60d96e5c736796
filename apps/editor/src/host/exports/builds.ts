import type { BuildProgress, BuildResult } from "../../bridge/operations";
import { TaskQueue } from "../files/task-queue";
import { BuildWork } from "./build-work";

/** Runs builds one after another, because two builds may have the same output folder. */
export class Builds {
  readonly #turns = new TaskQueue();
  readonly #wanted = new Set<BuildWork>();

  get progress(): BuildProgress | null {
    const [first] = this.#wanted;
    return first?.progress ?? null;
  }

  run(build: (work: BuildWork) => Promise<BuildResult>): Promise<BuildResult> {
    const work = new BuildWork();
    this.#wanted.add(work);
    return this.#turns.run(() => build(work)).finally(() => this.#wanted.delete(work));
  }

  /** Cancels all builds when the editor closes. Resolves once no unfinished build is left on the disk. */
  async stop(): Promise<void> {
    for (const work of this.#wanted) work.stop();
    await this.#turns.run(async () => {});
  }
}
