import { randomUUID } from "node:crypto";
import { existsSync, mkdtempSync, rmSync } from "node:fs";
import { rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { pathToFileURL } from "node:url";
import type { HostDelivery, HostMessage } from "./messages";
import { byteLength, packValue } from "./packed-value";

/** Longer messages go through a file: the control protocol takes seconds for 20 MB, the file a third of one. */
const LONGEST_DIRECT_BYTES = 32 * 1024;
/** A folder in memory, where the system has one. */
const MEMORY_FOLDER = "/dev/shm";

/** Brings the host's messages into the page, long ones through a file that only this user can read. */
export class PageDelivery {
  #folder: string | undefined;
  readonly #waiting = new Map<string, HostMessage>();
  readonly #callPage: (delivery: HostDelivery) => void;

  constructor(callPage: (delivery: HostDelivery) => void) {
    this.#callPage = callPage;
  }

  async deliver(message: HostMessage): Promise<void> {
    const packed = packValue(message);
    if (byteLength(packed) <= LONGEST_DIRECT_BYTES) {
      this.#callPage({ text: JSON.stringify(message) });
      return;
    }
    const delivery = randomUUID();
    const path = this.#path(delivery);
    try {
      await writeFile(path, packed, { mode: 0o600 });
    } catch {
      this.#callPage({ text: JSON.stringify(message) });
      return;
    }
    this.#waiting.set(delivery, message);
    this.#callPage({ file: pathToFileURL(path).href, delivery });
  }

  /** A page that could not read the file, as one from a development address, gets the message itself. */
  delivered(delivery: string, read: boolean): void {
    const message = this.#waiting.get(delivery);
    this.#waiting.delete(delivery);
    if (!message) return;
    void rm(this.#path(delivery), { force: true });
    if (!read) this.#callPage({ text: JSON.stringify(message) });
  }

  close(): void {
    if (this.#folder) rmSync(this.#folder, { recursive: true, force: true });
  }

  #path(delivery: string): string {
    const parent = existsSync(MEMORY_FOLDER) ? MEMORY_FOLDER : tmpdir();
    this.#folder ??= mkdtempSync(join(parent, "desktop-runtime-"));
    return join(this.#folder, delivery);
  }
}
