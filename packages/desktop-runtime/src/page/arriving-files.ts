import type { DeliveredFile } from "./messages";

/** Opens a file as a blob, so that its content isn't loaded until it's needed. */
function openFile(address: string): Promise<Blob> {
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest();
    request.open("GET", address);
    request.responseType = "blob";
    request.onload = () => resolve(request.response);
    request.onerror = () => reject(new Error("unreadable"));
    request.send();
  });
}

/** The files of one message, in order. Reading can start while the host still writes the later ones. */
export class ArrivingFiles {
  readonly #files: Promise<Blob>[] = [];
  #isWhole = false;
  #onArrival = () => {};

  add({ file, last }: DeliveredFile): void {
    const blob = openFile(file);
    // Prevents an unhandled rejection. `next` still reports the failure.
    blob.catch(() => undefined);
    this.#files.push(blob);
    this.#isWhole = last;
    this.#onArrival();
  }

  /** Returns undefined after the last file. */
  async next(): Promise<Blob | undefined> {
    while (this.#files.length === 0 && !this.#isWhole) {
      await new Promise<void>((resolve) => {
        this.#onArrival = resolve;
      });
    }
    return this.#files.shift();
  }
}
