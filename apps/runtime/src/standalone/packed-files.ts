import { readBytes } from "../loading/retry-while-offline";
import { PACKED } from "./packed-names";

/** The page's own script takes longer where it matters how much travels. */
const SLOW_MS = 100;

/** Browsers read a script or a text faster as it comes; so only where the line is slow and the server packs nothing. */
export function travelsBetterPacked(): boolean {
  if (!("DecompressionStream" in globalThis)) return false;
  const [script] = performance.getEntriesByName(import.meta.url) as PerformanceResourceTiming[];
  // Nothing travelled for a script that the browser had kept: then it has the other files, too.
  if (!script?.transferSize) return false;
  const isSlow = script.responseEnd - script.responseStart > SLOW_MS;
  return isSlow && script.encodedBodySize === script.decodedBodySize;
}

/** Fails where the server doesn't give such files away. */
export async function readPacked(url: string, read = readBytes): Promise<ArrayBuffer> {
  const bytes = await read(url + PACKED);
  // Some servers tell browsers to unpack it.
  if (!isPacked(new Uint8Array(bytes))) return bytes;
  const packed = new Blob([bytes]).stream();
  return new Response(packed.pipeThrough(new DecompressionStream("gzip"))).arrayBuffer();
}

function isPacked([first, second]: Uint8Array): boolean {
  return first === 0x1f && second === 0x8b;
}
