import type { BuildProgress, BuildResult } from "../../bridge/operations";
import { TaskQueue } from "../files/task-queue";
import { BuildWork } from "./build-work";

/** Runs builds one after another, since two could be meant for the same folder. */
export class Builds {
  readonly #turns = new TaskQueue();
  readonly #wanted = new Set<BuildWork>();

  /** Of the build under way; null when there is none. */
  get progress(): BuildProgress | null {
    const [first] = this.#wanted;
    return first?.progress ?? null;
  }

  run(build: (work: BuildWork) => Promise<BuildResult>): Promise<BuildResult> {
    const work = new BuildWork();
    this.#wanted.add(work);
    return this.#turns.run(() => build(work)).finally(() => this.#wanted.delete(work));
  }

  /** For an editor that closes. Resolves when nothing unfinished is left on the disk. */
  async stop(): Promise<void> {
    for (const work of this.#wanted) work.stop();
    await this.#turns.run(async () => {});
  }
}
