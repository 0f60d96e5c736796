/** Decodes a data URL. `fetch` can't do that here, because the content security policy forbids it. */
export function bytesOfDataUrl(url: string): Uint8Array<ArrayBuffer> {
  const comma = url.indexOf(",");
  const content = url.slice(comma + 1);
  const text = url.slice(0, comma).endsWith(";base64") ? atob(content) : decodeURIComponent(content);
  const bytes = new Uint8Array(text.length);
  for (let index = 0; index < text.length; index += 1) bytes[index] = text.charCodeAt(index);
  return bytes;
}
