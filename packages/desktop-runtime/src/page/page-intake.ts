import { inflateRawSync } from "node:zlib";
import type { PageMessage, PagePiece } from "./messages";

/** Puts the pieces of the page's messages together again. */
export class PageIntake {
  #pieces: string[] = [];

  /** Answers the message that this piece completes, if it does. */
  accept(payload: string): PageMessage | undefined {
    const piece = JSON.parse(payload) as PagePiece;
    this.#pieces.push(piece.data);
    if (!piece.last) return undefined;
    const data = this.#pieces.join("");
    this.#pieces = [];
    const text = piece.compressed ? inflateRawSync(Buffer.from(data, "base64")).toString("utf8") : data;
    return JSON.parse(text);
  }
}
