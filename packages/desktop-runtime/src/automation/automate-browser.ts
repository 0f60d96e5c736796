import { Socket } from "node:net";
import {
  type ProtocolConnection,
  type ProtocolMessage,
  readZeroEndedMessages,
  writeZeroEndedMessage,
} from "../browser/protocol-connection";

/** The pipe that the parent process uses to control the browser. */
const AUTOMATION_PIPE = 3;

/**
 * Lets the parent process control the same browser in a separate protocol session. The session needs no port or
 * socket file, and doesn't receive the runtime's own messages.
 */
export async function automateBrowser(connection: ProtocolConnection): Promise<void> {
  const pipe = new Socket({ fd: AUTOMATION_PIPE, readable: true, writable: true });
  pipe.on("error", () => pipe.destroy());
  // Closes the window if the parent process ends, even if it was killed.
  pipe.on("close", () => connection.send("Browser.close").catch(() => undefined));
  const { sessionId } = await connection.send("Target.attachToBrowserTarget");
  const root = sessionId as string;
  const sessions = new Set([root]);
  const requests = new Map<number, ProtocolMessage>();

  connection.observe((message) => {
    const request = message.id === undefined ? undefined : requests.get(message.id);
    const fromSession = message.sessionId !== undefined && sessions.has(message.sessionId);
    if (!request && !fromSession) return false;
    if (message.method === "Target.attachedToTarget") sessions.add(message.params?.sessionId as string);
    if (request) requests.delete(message.id as number);
    const ownSession = message.sessionId === root ? undefined : message.sessionId;
    writeZeroEndedMessage(pipe, { ...message, id: request?.id, sessionId: ownSession });
    return true;
  });
  readZeroEndedMessages(pipe, (message) => {
    const id = connection.takeId();
    requests.set(id, message);
    connection.forward({ ...message, id, sessionId: message.sessionId ?? root });
  });
}
