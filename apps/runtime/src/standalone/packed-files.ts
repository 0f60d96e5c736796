import { readBytes } from "../loading/retry-while-offline";
import { PACKED } from "./packed-names";

/** If the page's own script took longer than this, the connection is slow. */
const SLOW_MS = 100;

/**
 * Whether compressed copies load faster. Browsers parse plain files while they download, so this is true only if the
 * connection is slow and the server doesn't compress.
 */
export function loadsFasterCompressed(): boolean {
  if (!("DecompressionStream" in globalThis)) return false;
  const [script] = performance.getEntriesByName(import.meta.url) as PerformanceResourceTiming[];
  // The script came from the browser's cache: then the other files are cached too.
  if (!script?.transferSize) return false;
  const isSlow = script.responseEnd - script.responseStart > SLOW_MS;
  return isSlow && script.encodedBodySize === script.decodedBodySize;
}

/** Reads a file's compressed copy. Throws if the server doesn't serve such files. */
export async function readPacked(url: string, read = readBytes): Promise<ArrayBuffer> {
  const bytes = await read(url + PACKED);
  // Some servers make the browser decompress the file.
  if (!isPacked(new Uint8Array(bytes))) return bytes;
  const packed = new Blob([bytes]).stream();
  return new Response(packed.pipeThrough(new DecompressionStream("gzip"))).arrayBuffer();
}

function isPacked([first, second]: Uint8Array): boolean {
  return first === 0x1f && second === 0x8b;
}
