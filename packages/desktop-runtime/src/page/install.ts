import { installFileFetch } from "./file-fetch";
import { packArguments } from "./messages";
import { connectToHost } from "./page-link";
import { installWindowRules } from "./window-rules";

interface PendingReply {
  resolve: (value: unknown) => void;
  reject: (error: Error) => void;
}

/** Creates the "electron" module, the only one that a bridge script can `require`. */
export function createBridgeModules(bindingName: string, receiverName: string) {
  const pending = new Map<string, PendingReply>();
  const documentId = Math.random().toString(36).slice(2);
  let requests = 0;

  const link = connectToHost(bindingName, receiverName, (message) => {
    const reply = pending.get(message.id);
    pending.delete(message.id);
    if (message.kind === "reply") reply?.resolve(message.value);
    else reply?.reject(new Error(message.message));
  });
  installWindowRules(link);

  const ipcRenderer = {
    invoke(channel: string, ...args: unknown[]): Promise<unknown> {
      const id = `${documentId}-${++requests}`;
      return new Promise((resolve, reject) => {
        pending.set(id, { resolve, reject });
        link.send({ kind: "invoke", id, channel, args: packArguments(args) });
      });
    },
    send(channel: string, ...args: unknown[]): void {
      link.send({ kind: "send", channel, args: packArguments(args) });
    },
  };
  const contextBridge = {
    exposeInMainWorld(name: string, api: unknown): void {
      const value = typeof api === "object" && api !== null ? Object.freeze(api) : api;
      Object.defineProperty(globalThis, name, { value, enumerable: true });
    },
  };
  return { ipcRenderer, contextBridge };
}

/** Returns the `require` function for the bridge script. Undefined in an embedded frame. */
export function install(bindingName: string, receiverName: string): ((name: string) => unknown) | undefined {
  if (window !== window.top) {
    delete (globalThis as unknown as Record<string, unknown>)[bindingName];
    return undefined;
  }
  installFileFetch();
  const modules = createBridgeModules(bindingName, receiverName);
  return (name) => {
    if (name === "electron") return modules;
    throw new Error(`A bridge script can only require "electron", not "${name}".`);
  };
}
