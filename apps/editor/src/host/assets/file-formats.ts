import path from "node:path";
import type { AssetType } from "@halvane/shared/model/assets";

const SUPPORTED_FORMATS = new Map<string, { type: AssetType; mimeType: string }>([
  [".png", { type: "image", mimeType: "image/png" }],
  [".jpg", { type: "image", mimeType: "image/jpeg" }],
  [".jpeg", { type: "image", mimeType: "image/jpeg" }],
  [".webp", { type: "image", mimeType: "image/webp" }],
  [".gif", { type: "image", mimeType: "image/gif" }],
  [".ogg", { type: "audio", mimeType: "audio/ogg" }],
  [".wav", { type: "audio", mimeType: "audio/wav" }],
  [".mp3", { type: "audio", mimeType: "audio/mpeg" }],
  [".m4a", { type: "audio", mimeType: "audio/mp4" }],
  [".ttf", { type: "font", mimeType: "font/ttf" }],
  [".otf", { type: "font", mimeType: "font/otf" }],
  [".woff", { type: "font", mimeType: "font/woff" }],
  [".woff2", { type: "font", mimeType: "font/woff2" }],
]);

export const SUPPORTED_EXTENSIONS = [...SUPPORTED_FORMATS.keys()].map((extension) => extension.slice(1));

export function extensionOf(filePath: string): string {
  return path.extname(filePath).toLowerCase();
}

export function fileFormat(filePath: string) {
  return SUPPORTED_FORMATS.get(extensionOf(filePath));
}

export function toDataUrl(mimeType: string, bytes: Buffer): string {
  return `data:${mimeType};base64,${bytes.toString("base64")}`;
}
