import { inflateRawSync } from "node:zlib";
import { unpackValue } from "@halvane/shared/packing/packed-value";
import type { PageMessage, PagePiece } from "./messages";

/** Reassembles the page's messages from their pieces. */
export class PageIntake {
  #pieces: string[] = [];

  /** Adds a piece. Returns the message if it's complete, or else undefined. */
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
  const work = unpackValue();
  let start = 0;
  let step = work.next();
  while (!step.done) {
    // Copied for alignment: a typed array must start at a multiple of its element size.
    const bytes = new Uint8Array(packed.subarray(start, start + step.value));
    start += step.value;
    step = work.next(bytes.buffer);
  }
  return step.value as PageMessage;
}
