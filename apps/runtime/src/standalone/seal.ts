/**
 * Ends the text of a build's records with its checksum. They were checked when the game was built: as long as nobody
 * changes the file, no player has to wait for that again.
 */
export function sealOf(sha256: string): string {
  return `,"seal":"${sha256}"}\n`;
}

const SEAL_LENGTH = sealOf("0".repeat(64)).length;

/** Whether the file is as it was built. Browsers work out checksums only for pages that came by a safe way. */
export async function isSealed(file: Uint8Array<ArrayBuffer>): Promise<boolean> {
  const end = file.length - SEAL_LENGTH;
  if (!globalThis.crypto?.subtle || end < 0) return false;
  const digest = new Uint8Array(await crypto.subtle.digest("SHA-256", file.subarray(0, end)));
  const sha256 = [...digest].map((byte) => byte.toString(16).padStart(2, "0")).join("");
  return new TextDecoder().decode(file.subarray(end)) === sealOf(sha256);
}
