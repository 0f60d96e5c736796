/**
 * The end of a build's records: their checksum. The build has validated them, so an unchanged file isn't validated
 * again when a player starts the game.
 */
export function sealOf(sha256: string): string {
  return `,"seal":"${sha256}"}\n`;
}

const SEAL_LENGTH = sealOf("0".repeat(64)).length;

/** Whether the file is unchanged since the build. Browsers compute checksums only for pages from a secure origin. */
export async function isSealed(file: Uint8Array<ArrayBuffer>): Promise<boolean> {
  const end = file.length - SEAL_LENGTH;
  if (!globalThis.crypto?.subtle || end < 0) return false;
  const digest = new Uint8Array(await crypto.subtle.digest("SHA-256", file.subarray(0, end)));
  const sha256 = [...digest].map((byte) => byte.toString(16).padStart(2, "0")).join("");
  return new TextDecoder().decode(file.subarray(end)) === sealOf(sha256);
}
