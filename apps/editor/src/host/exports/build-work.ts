import { createReadStream, createWriteStream } from "node:fs";
import { stat } from "node:fs/promises";
import { buffer } from "node:stream/consumers";
import { pipeline } from "node:stream/promises";
import type { BuildProgress } from "../../bridge/operations";
import { OWNER_MAY_WRITE } from "../files/copy-file";

/** One build under way: how far it has come, and whether it shall go on. */
export class BuildWork {
  /** The paths of all copies. */
  readonly copied: string[] = [];
  readonly #end = new AbortController();
  #step = "Preparing the build";
  #expectedBytes = 0;
  #doneBytes = 0;

  get progress(): BuildProgress {
    const share = this.#expectedBytes === 0 ? 0 : this.#doneBytes / this.#expectedBytes;
    return { step: this.#step, share: Math.min(1, share) };
  }

  /** Every file is written once and then read once for the manifest. */
  expectFiles(files: readonly { bytes: number }[]): void {
    for (const { bytes } of files) this.#expectedBytes += 2 * bytes;
  }

  start(step: string): void {
    this.#end.signal.throwIfAborted();
    this.#step = step;
  }

  /** The build fails at its next step and takes away what it has written. */
  stop(): void {
    this.#end.abort(new Error("The editor was closed before the build was done."));
  }

  /** Passes a file's content on and counts it. */
  async *read(filePath: string): AsyncGenerator<Buffer> {
    for await (const chunk of createReadStream(filePath, { highWaterMark: 1024 * 1024 })) {
      this.#end.signal.throwIfAborted();
      yield chunk;
      this.#doneBytes += chunk.length;
    }
  }

  /** Copies content and permissions to a free path; Windows moves nothing that is marked read-only. */
  async copyFile(source: string, target: string): Promise<void> {
    await this.#write(this.read(source), source, target);
  }

  /** The same, though `change` gets the whole content before it is written. */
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
