const PNG_SIGNATURE = Buffer.from([137, 80, 78, 71, 13, 10, 26, 10]);

/** The largest PNG that the editor writes, or reads from outside the project. */
export const MAX_SHEET_BYTES = 64 * 1024 * 1024;

export function isPng(bytes: Buffer): boolean {
  return bytes.subarray(0, PNG_SIGNATURE.length).equals(PNG_SIGNATURE);
}

/** Decodes a PNG that is given as bytes or as Base64 text. Throws for other formats. */
export function decodePng(png: string | Uint8Array): Buffer {
  const bytes = typeof png === "string" ? Buffer.from(png, "base64") : Buffer.from(png);
  if (!isPng(bytes)) throw new Error("That payload is not a PNG.");
  return bytes;
}
