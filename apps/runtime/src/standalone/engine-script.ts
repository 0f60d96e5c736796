import { readBytes } from "../loading/retry-while-offline";
import { loadsFasterCompressed, readPacked } from "./packed-files";
import { SCRIPT_FOLDER } from "./packed-names";

type Engine = typeof import("../create-game");

let packedScript: Promise<ArrayBuffer> | undefined;
let engine: Promise<Engine> | undefined;
let failures = 0;

/** Downloads the engine while the player reads the title: it is large, and the title doesn't need it. */
export function fetchEngine(): void {
  const link = findEngineLink();
  if (!link || engine || packedScript) return;
  if (loadsFasterCompressed()) {
    packedScript = readPacked(link.href);
    // `runEngine` handles the error.
    packedScript.catch(() => {});
  } else link.rel = "modulepreload";
}

/** Starts the engine. This wakes up the graphics card and blocks the page for a moment. */
export function runEngine(): Promise<Engine> {
  fetchEngine();
  const runPlain = () => import("../create-game");
  engine ??= (packedScript ? packedScript.then(runUnpacked).catch(runPlain) : runPlain()).catch(retryImport);
  engine.catch(() => {
    engine = undefined;
    packedScript = undefined;
  });
  return engine;
}

/**
 * Retries under a different address, because browsers cache a failed import. If the player is offline, waits for the
 * connection.
 */
async function retryImport(cause: unknown): Promise<Engine> {
  const link = findEngineLink();
  if (!link) throw cause;
  failures += 1;
  const address = `${link.href}?${failures}`;
  await readBytes(address);
  return import(/* @vite-ignore */ address);
}

export function findEngineLink(): HTMLLinkElement | null {
  return document.querySelector<HTMLLinkElement>("#engine");
}

async function runUnpacked(script: ArrayBuffer): Promise<Engine> {
  const text = new TextDecoder().decode(script);
  const folder = new URL(".", import.meta.url).href;
  const file = new Blob([text.replaceAll(SCRIPT_FOLDER, folder)], { type: "text/javascript" });
  const address = URL.createObjectURL(file);
  try {
    return await import(/* @vite-ignore */ address);
  } finally {
    URL.revokeObjectURL(address);
  }
}
