/*
 * Connects messages from the page with the application's code. Messages without a reply are
 * emitted as ordinary events, while `answer` runs the one handler of a channel and returns its
 * result.
 */
import { EventEmitter } from "node:events";

type Handler = (event: never, ...args: never[]) => unknown;

class IpcMain extends EventEmitter {
  readonly #handlers = new Map<string, Handler>();

  handle(channel: string, handler: Handler): void {
    if (this.#handlers.has(channel)) {
      throw new Error(`Attempted to register a second handler for '${channel}'`);
    }
    this.#handlers.set(channel, handler);
  }

  async answer(channel: string, event: object, args: unknown[]): Promise<unknown> {
    const handler = this.#handlers.get(channel);
    if (!handler) throw new Error(`No handler registered for '${channel}'`);
    // Because `answer` is async, a handler that throws synchronously also ends as a rejection.
    return handler(event as never, ...(args as never[]));
  }
}

export const ipcMain = new IpcMain();
