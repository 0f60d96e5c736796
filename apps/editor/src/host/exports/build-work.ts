import { createReadStream, createWriteStream } from "node:fs";
import { stat } from "node:fs/promises";
import { buffer } from "node:stream/consumers";
import { pipeline } from "node:stream/promises";
import type { BuildProgress } from "../../bridge/operations";
import { OWNER_MAY_WRITE } from "../files/copy-file";

/** The progress of one build, and whether it was cancelled. */
export class BuildWork {
  readonly copied: string[] = [];
  readonly #end = new AbortController();
  #step = "Preparing the build";
  #expectedBytes = 0;
  #doneBytes = 0;

  get progress(): BuildProgress {
    const share = this.#expectedBytes === 0 ? 0 : this.#doneBytes / this.#expectedBytes;
    return { step: this.#step, share: Math.min(1, share) };
  }

  /** Each file counts twice: it is written, and then read for the manifest. */
  expectFiles(files: readonly { bytes: number }[]): void {
    for (const { bytes } of files) this.#expectedBytes += 2 * bytes;
  }

  start(step: string): void {
    this.#end.signal.throwIfAborted();
    this.#step = step;
  }

  /** Cancels the build: its next step fails, and its files are deleted. */
  stop(): void {
    this.#end.abort(new Error("The editor was closed before the build was done."));
  }

  /** Reads a file's content and counts it as progress. */
  async *read(filePath: string): AsyncGenerator<Buffer> {
    for await (const chunk of createReadStream(filePath, { highWaterMark: 1024 * 1024 })) {
      this.#end.signal.throwIfAborted();
      yield chunk;
      this.#doneBytes += chunk.length;
    }
  }

  /**
   * Copies a file with its permissions. Fails if the target exists. The copy is writable, because Windows can't flush
   * read-only files.
   */
  async copyFile(source: string, target: string): Promise<void> {
    await this.#write(this.read(source), source, target);
  }

  /** Copies a file like `copyFile`, but lets `change` edit its content first. */
  async copyChanged(source: string, target: string, change: (content: Buffer) => void): Promise<void> {
    const content = await buffer(this.read(source));
    change(content);
    await this.#write([content], source, target);
  }

  async #write(content: AsyncIterable<Buffer> | Buffer[], source: string, target: string): Promise<void> {
    const { mode } = await stat(source);
    await pipeline(content, createWriteStream(target, { flags: "wx", mode: mode | OWNER_MAY_WRITE }));
    this.copied.push(target);
  }
}
