import { bytesOfDataUrl } from "@halvane/shared/assets/data-url";

/** Address → the file on its way, until a game takes it. */
const earlyFiles = new Map<string, Promise<ArrayBuffer>>();

/** Fetches a sound that a game will soon read, so that it is there by then. */
export function fetchEarly(address: string): void {
  const file = fetchBytes(address, { priority: "low" });
  earlyFiles.set(address, file);
  // The title may stand there for hours: whoever reads the sound then tries again.
  file.catch(() => earlyFiles.delete(address));
}

/** Reads a sound. Data addresses are decoded here, because the editor's page may not fetch them. */
export async function readSound(context: BaseAudioContext, address: string): Promise<AudioBuffer> {
  if (address.startsWith("data:")) return context.decodeAudioData(bytesOfDataUrl(address).buffer);
  const file = earlyFiles.get(address) ?? fetchBytes(address);
  earlyFiles.delete(address);
  return context.decodeAudioData(await file);
}

async function fetchBytes(address: string, options?: RequestInit): Promise<ArrayBuffer> {
  // A missing file stays missing: one more try bridges a hiccup of the network.
  const response = await fetch(address, options).catch(() => fetch(address));
  if (!response.ok) throw new Error(`${address} answers ${response.status}.`);
  return response.arrayBuffer();
}
