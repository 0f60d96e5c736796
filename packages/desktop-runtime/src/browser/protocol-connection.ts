import type { Readable, Writable } from "node:stream";

export interface ProtocolMessage {
  id?: number;
  sessionId?: string;
  method?: string;
  params?: Record<string, unknown>;
  result?: Record<string, unknown>;
  error?: { message: string };
}

type EventListener = (params: Record<string, unknown>, sessionId: string | undefined) => void;
interface PendingRequest {
  resolve: (result: Record<string, unknown>) => void;
  reject: (error: Error) => void;
}

/** Reads messages that end with a zero byte from a stream whose chunks can end anywhere. */
export function readZeroEndedMessages(stream: Readable, onMessage: (message: ProtocolMessage) => void): void {
  let parts: Buffer[] = [];
  stream.on("data", (chunk: Buffer) => {
    let rest = chunk;
    for (let end = rest.indexOf(0); end >= 0; end = rest.indexOf(0)) {
      parts.push(rest.subarray(0, end));
      const text = Buffer.concat(parts).toString("utf8");
      parts = [];
      rest = rest.subarray(end + 1);
      onMessage(JSON.parse(text));
    }
    if (rest.length > 0) parts.push(rest);
  });
}

export function writeZeroEndedMessage(stream: Writable, message: ProtocolMessage): void {
  if (!stream.writable) return;
  stream.write(`${JSON.stringify(message)}\0`);
}

/** A connection to the browser's DevTools protocol, through the two pipes that the browser was started with. */
export class ProtocolConnection {
  #nextId = 1;
  #closed = false;
  readonly #output: Writable;
  readonly #pending = new Map<number, PendingRequest>();
  readonly #listeners = new Map<string, Set<EventListener>>();
  readonly #observers = new Set<(message: ProtocolMessage) => boolean>();

  constructor(input: Readable, output: Writable) {
    this.#output = output;
    output.on("error", () => this.#close());
    input.on("error", () => this.#close());
    input.on("close", () => this.#close());
    readZeroEndedMessages(input, (message) => this.#receive(message));
  }

  send(
    method: string,
    params: Record<string, unknown> = {},
    sessionId?: string,
  ): Promise<Record<string, unknown>> {
    if (this.#closed) return Promise.reject(new Error("The browser has ended."));
    const id = this.takeId();
    return new Promise((resolve, reject) => {
      this.#pending.set(id, { resolve, reject });
      this.forward({ id, method, params, sessionId });
    });
  }

  /** Returns an unused request id. */
  takeId(): number {
    return this.#nextId++;
  }

  /** Sends a message that already has an id. An observer receives the reply. */
  forward(message: ProtocolMessage): void {
    writeZeroEndedMessage(this.#output, message);
  }

  /**
   * Adds an observer that receives every message first. The observer returns true for messages that it has handled.
   */
  observe(observer: (message: ProtocolMessage) => boolean): () => void {
    this.#observers.add(observer);
    return () => this.#observers.delete(observer);
  }

  on(method: string, listener: EventListener): void {
    const listeners = this.#listeners.get(method) ?? new Set();
    listeners.add(listener);
    this.#listeners.set(method, listeners);
  }

  #receive(message: ProtocolMessage): void {
    for (const observer of this.#observers) {
      if (observer(message)) return;
    }
    if (message.id !== undefined) {
      const pending = this.#pending.get(message.id);
      this.#pending.delete(message.id);
      if (message.error) pending?.reject(new Error(message.error.message));
      else pending?.resolve(message.result ?? {});
      return;
    }
    for (const listener of this.#listeners.get(message.method ?? "") ?? []) {
      listener(message.params ?? {}, message.sessionId);
    }
  }

  #close(): void {
    if (this.#closed) return;
    this.#closed = true;
    for (const pending of this.#pending.values()) pending.reject(new Error("The browser has ended."));
    this.#pending.clear();
  }
}
