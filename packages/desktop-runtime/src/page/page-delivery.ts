import { randomUUID } from "node:crypto";
import { mkdtemp, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { pathToFileURL } from "node:url";
import { DELIVERY_FOLDER, removeFoldersOfEndedProcesses, removeQuietly } from "./delivery-folders";
import type { HostDelivery, HostMessage } from "./messages";
import { type PackedValue, packValue } from "./packed-value";

/** Longer messages go through a file: the control protocol takes seconds for 20 MB, the file a third of one. */
const LONGEST_DIRECT_BYTES = 32 * 1024;

/** Brings the host's messages into the page, long ones through a file that only this user can read. */
export class PageDelivery {
  readonly #waiting = new Map<string, { message: HostMessage; folder: string }>();
  readonly #callPage: (delivery: HostDelivery) => void;

  constructor(callPage: (delivery: HostDelivery) => void) {
    this.#callPage = callPage;
    removeFoldersOfEndedProcesses();
  }

  async deliver(message: HostMessage): Promise<void> {
    const packed = packValue(message);
    if (packed.bytes <= LONGEST_DIRECT_BYTES) {
      this.#callPage(directDelivery(message, packed));
      return;
    }
    const delivery = randomUUID();
    try {
      const folder = await mkdtemp(DELIVERY_FOLDER);
      this.#waiting.set(delivery, { message, folder });
      const file = join(folder, "message");
      await writeFile(file, packed.pieces, { mode: 0o600 });
      this.#callPage({ file: pathToFileURL(file).href, delivery });
    } catch {
      this.#forget(delivery);
      this.#callPage(directDelivery(message, packed));
    }
  }

  /** A page that could not read the file, as one from a development address, gets the message itself. */
  delivered(delivery: string, read: boolean): void {
    const message = this.#forget(delivery);
    if (message && !read) this.#callPage(directDelivery(message, packValue(message)));
  }

  close(): void {
    for (const delivery of this.#waiting.keys()) this.#forget(delivery);
  }

  #forget(delivery: string): HostMessage | undefined {
    const waiting = this.#waiting.get(delivery);
    this.#waiting.delete(delivery);
    if (waiting) removeQuietly(waiting.folder);
    return waiting?.message;
  }
}

function directDelivery(message: HostMessage, { isPlain, pieces }: PackedValue): HostDelivery {
  return isPlain ? { text: JSON.stringify(message) } : { base64: Buffer.concat(pieces).toString("base64") };
}
