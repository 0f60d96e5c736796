/*
 * Keeps a list of projects in a JSON file, without duplicate paths when entries are added. Reads
 * and changes share one queue, so a list requested after an add includes it.
 */
import type { RecentProject } from "../../bridge/operations";
import { atomicWriteJson } from "../files/atomic-write";
import { readJson } from "../files/read-json";
import { TaskQueue } from "../files/task-queue";

const MAX_RECENT_PROJECTS = 12;

/** The recent projects on the welcome screen, newest first. */
export class RecentProjectsRepository {
  readonly #filePath: string;
  readonly #changes = new TaskQueue();

  constructor(filePath: string) {
    this.#filePath = filePath;
  }

  list(): Promise<RecentProject[]> {
    return this.#changes.run(() => this.#read());
  }

  /** Returns an empty list if the file is missing or damaged. */
  async #read(): Promise<RecentProject[]> {
    const stored = await readJson(this.#filePath).catch(() => undefined);
    // Filters before cutting, so damaged entries don't take up any of the twelve places.
    return Array.isArray(stored) ? stored.filter(isRecentProject).slice(0, MAX_RECENT_PROJECTS) : [];
  }

  add(entry: RecentProject): Promise<void> {
    // Dropping the old entry with this path moves a reopened project to the front, with its new
    // name and time.
    return this.#change((entries) => [entry, ...entries.filter((other) => other.path !== entry.path)]);
  }

  remove(projectPath: string): Promise<void> {
    return this.#change((entries) => entries.filter((entry) => entry.path !== projectPath));
  }

  #change(edit: (entries: RecentProject[]) => RecentProject[]): Promise<void> {
    // Reading and writing form one task; otherwise two simultaneous adds could start from the same
    // list and one would be lost.
    return this.#changes.run(async () =>
      atomicWriteJson(this.#filePath, edit(await this.#read()).slice(0, MAX_RECENT_PROJECTS)),
    );
  }
}

function isRecentProject(value: unknown): value is RecentProject {
  // The optional chaining below lets null and plain values fail the check instead of throwing.
  const entry = value as RecentProject | null;
  return [entry?.path, entry?.name, entry?.lastOpenedAt].every((field) => typeof field === "string");
}
