import { randomUUID } from "node:crypto";
import { mkdtemp, open } from "node:fs/promises";
import { join } from "node:path";
import { pathToFileURL } from "node:url";
import { type Bytes, isPlainJson, packInPieces } from "@halvane/shared/packing/packed-value";
import { DELIVERY_FOLDER, removeFoldersOfEndedProcesses, removeQuietly } from "./delivery-folders";
import type { HostDelivery, HostMessage } from "./messages";

/**
 * Longer messages are sent as files, which is much faster: 20 MB take seconds through the protocol, and a third of a
 * second as a file.
 */
const LONGEST_DIRECT_BYTES = 32 * 1024;
/** Limited, so that the page can unpack one file while the next one is written. */
const BYTES_IN_A_FILE = 6 * 1024 * 1024;

/** Sends the host's messages to the page. Long ones are sent as files that only this user can read. */
export class PageDelivery {
  readonly #waiting = new Map<string, { message: HostMessage; folder?: string }>();
  readonly #callPage: (delivery: HostDelivery) => void;

  constructor(callPage: (delivery: HostDelivery) => void) {
    this.#callPage = callPage;
    removeFoldersOfEndedProcesses();
  }

  async deliver(message: HostMessage): Promise<void> {
    const packing = packInPieces(message);
    const beginning = takePieces(packing, LONGEST_DIRECT_BYTES);
    if (beginning.isEnd) {
      this.#callPage(directDelivery(message, beginning.pieces));
      return;
    }
    const delivery = randomUUID();
    this.#waiting.set(delivery, { message });
    try {
      const folder = await mkdtemp(DELIVERY_FOLDER);
      this.#waiting.set(delivery, { message, folder });
      await this.#deliverFiles(delivery, folder, beginning.pieces, packing);
    } catch {
      if (!this.#forget(delivery)) return;
      this.#callPage({ abandoned: delivery });
      this.#callPage(directDelivery(message));
    }
  }

  /** Stops early if the page couldn't read a file. */
  async #deliverFiles(
    delivery: string,
    folder: string,
    beginning: readonly Bytes[],
    packing: Generator<Bytes>,
  ): Promise<void> {
    let before = beginning;
    for (let count = 0, last = false; !last && this.#waiting.has(delivery); count += 1) {
      const { pieces, isEnd } = takePieces(packing, BYTES_IN_A_FILE);
      const file = join(folder, `part-${count}`);
      await writeTogether(file, [...before, ...pieces]);
      last = isEnd;
      before = [];
      this.#callPage({ file: pathToFileURL(file).href, delivery, first: count === 0, last });
    }
  }

  /**
   * If the page couldn't read the files, the message is sent directly. This happens with pages from a development
   * server.
   */
  delivered(delivery: string, read: boolean): void {
    const message = this.#forget(delivery);
    if (message && !read) this.#callPage(directDelivery(message));
  }

  close(): void {
    for (const delivery of this.#waiting.keys()) this.#forget(delivery);
  }

  #forget(delivery: string): HostMessage | undefined {
    const waiting = this.#waiting.get(delivery);
    this.#waiting.delete(delivery);
    if (waiting?.folder) removeQuietly(waiting.folder);
    return waiting?.message;
  }
}

/**
 * Writes all pieces in one call: `writeFile` waits for the event loop after each one, which takes a long time in a
 * busy host.
 */
async function writeTogether(path: string, pieces: readonly Bytes[]): Promise<void> {
  const file = await open(path, "wx", 0o600);
  try {
    const { bytesWritten } = await file.writev(pieces);
    const isWhole = bytesWritten === pieces.reduce((sum, piece) => sum + piece.length, 0);
    if (!isWhole) throw new Error("There isn't enough space for the message.");
  } finally {
    await file.close();
  }
}

/** Takes pieces until they have more than `least` bytes, or until there are none left. */
function takePieces(packing: Generator<Bytes>, least: number): { pieces: Bytes[]; isEnd: boolean } {
  const pieces: Bytes[] = [];
  for (let bytes = 0; bytes <= least; ) {
    const { done, value } = packing.next();
    if (done) return { pieces, isEnd: true };
    pieces.push(value);
    bytes += value.length;
  }
  return { pieces, isEnd: false };
}

function directDelivery(message: HostMessage, pieces = [...packInPieces(message)]): HostDelivery {
  return isPlainJson(pieces)
    ? { text: JSON.stringify(message) }
    : { base64: Buffer.concat(pieces).toString("base64") };
}
