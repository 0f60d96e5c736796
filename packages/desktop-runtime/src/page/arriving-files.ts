import type { DeliveredFile } from "./messages";

/** The content stays outside the page until it is asked for. */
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

/** The files of one message in their order, also while the host still writes the later ones. */
export class ArrivingFiles {
  readonly #files: Promise<Blob>[] = [];
  #isWhole = false;
  #onArrival = () => {};

  add({ file, last }: DeliveredFile): void {
    const blob = openFile(file);
    // Whoever reads it hears of a failure.
    blob.catch(() => undefined);
    this.#files.push(blob);
    this.#isWhole = last;
    this.#onArrival();
  }

  /** Answers nothing behind the last one. */
  async next(): Promise<Blob | undefined> {
    while (this.#files.length === 0 && !this.#isWhole) {
      await new Promise<void>((resolve) => {
        this.#onArrival = resolve;
      });
    }
    return this.#files.shift();
  }
}
