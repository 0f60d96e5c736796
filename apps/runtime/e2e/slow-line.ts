import { once } from "node:events";
import type { ServerResponse } from "node:http";

const PIECE_BYTES = 2048;

interface Transfer {
  response: ServerResponse;
  content: Uint8Array;
  sent: number;
  /** Resolves if the browser cancels the request. */
  closed: Promise<unknown>;
  done: () => void;
}

/** Simulates a slow connection, whose bandwidth all responses of a server share. */
export class SlowLine {
  readonly #bytesPerMs: number;
  readonly #delayMs: number;
  readonly #transfers: Transfer[] = [];
  /** The time at which the connection is free for the next piece. */
  #freeAt = 0;
  #isSending = false;
  bytes = 0;

  constructor({ megabits, delayMs }: { megabits: number; delayMs: number }) {
    this.#bytesPerMs = (megabits * 1e6) / 8 / 1000;
    this.#delayMs = delayMs;
  }

  /** Sends the content, then ends the response. */
  async send(response: ServerResponse, content: Uint8Array): Promise<void> {
    await wait(this.#delayMs);
    const closed = new Promise((resolve) => response.once("close", resolve));
    await new Promise<void>((done) => {
      this.#transfers.push({ response, content, sent: 0, closed, done });
      void this.#sendAll();
    });
    response.end();
  }

  /** Sends one piece of each file in turn. */
  async #sendAll(): Promise<void> {
    if (this.#isSending) return;
    this.#isSending = true;
    this.#freeAt = Math.max(this.#freeAt, performance.now());
    for (let next = this.#transfers.shift(); next; next = this.#transfers.shift()) {
      const { response, content, sent, closed, done } = next;
      const piece = content.subarray(sent, sent + PIECE_BYTES);
      // Timers are too coarse for single pieces, so the speed is only accurate over several pieces.
      this.#freeAt += piece.length / this.#bytesPerMs;
      if (this.#freeAt > performance.now()) await wait(this.#freeAt - performance.now());
      this.bytes += piece.length;
      next.sent += piece.length;
      if (!response.destroyed && !response.write(piece))
        await Promise.race([once(response, "drain"), closed]);
      if (response.destroyed || next.sent >= content.length) done();
      else this.#transfers.push(next);
    }
    this.#isSending = false;
  }
}

function wait(ms: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, ms));
}
