import { inflateRawSync } from "node:zlib";
import type { PageMessage, PagePiece } from "./messages";
import { unpackValue } from "./packed-value";

/** Puts the pieces of the page's messages together again. */
export class PageIntake {
  #pieces: string[] = [];

  /** Answers the message that this piece completes, if it does. */
  accept(payload: string): PageMessage | undefined {
    const piece = JSON.parse(payload) as PagePiece;
    if (piece.first) this.#pieces = [];
    this.#pieces.push(piece.data);
    if (!piece.last) return undefined;
    const data = this.#pieces.join("");
    this.#pieces = [];
    if (piece.form === "json") return JSON.parse(data);
    const bytes = Buffer.from(data, "base64");
    return unpack(piece.form === "packed" ? bytes : inflateRawSync(bytes));
  }
}

function unpack(packed: Buffer): PageMessage {
  // Copied, because a small buffer may lie anywhere in a larger one.
  const work = unpackValue(new Uint8Array(packed).buffer);
  let step = work.next();
  while (!step.done) step = work.next();
  return step.value as PageMessage;
}
