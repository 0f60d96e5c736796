import { bytesOfDataUrl } from "@halvane/shared/assets/data-url";

/** Reads a sound. Data addresses are decoded here, because the editor's page may not fetch them. */
export async function readSound(context: BaseAudioContext, address: string): Promise<AudioBuffer> {
  return context.decodeAudioData(
    address.startsWith("data:") ? bytesOfDataUrl(address).buffer : await fetchBytes(address),
  );
}

async function fetchBytes(address: string): Promise<ArrayBuffer> {
  const response = await fetch(address);
  if (!response.ok) throw new Error(`${address} answers ${response.status}.`);
  return response.arrayBuffer();
}
