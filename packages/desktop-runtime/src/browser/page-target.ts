import type { ProtocolConnection } from "./protocol-connection";

type EventListener = (params: Record<string, unknown>) => void;

/** Sends protocol commands to one page of the browser and receives its events. */
export class PageTarget {
  readonly connection: ProtocolConnection;
  readonly targetId: string;
  readonly #sessionId: string;

  private constructor(connection: ProtocolConnection, targetId: string, sessionId: string) {
    this.connection = connection;
    this.targetId = targetId;
    this.#sessionId = sessionId;
  }

  static async attach(connection: ProtocolConnection, targetId: string): Promise<PageTarget> {
    const { sessionId } = await connection.send("Target.attachToTarget", { targetId, flatten: true });
    return new PageTarget(connection, targetId, sessionId as string);
  }

  send(method: string, params: Record<string, unknown> = {}): Promise<Record<string, unknown>> {
    return this.connection.send(method, params, this.#sessionId);
  }

  /** Sends a request that can be ignored if the page no longer exists. */
  tell(method: string, params: Record<string, unknown> = {}): void {
    this.send(method, params).catch(() => undefined);
  }

  on(method: string, listener: EventListener): void {
    this.connection.on(method, (params, sessionId) => {
      if (sessionId === this.#sessionId) listener(params);
    });
  }
}
