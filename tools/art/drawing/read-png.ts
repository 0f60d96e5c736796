/*
 * Decodes a PNG file synchronously with pngjs and copies its RGBA bytes into a new shared image
 * buffer.
 */
import { readFileSync } from "node:fs";
import { createImage, type ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { PNG } from "pngjs";

export function readPng(file: string): ImageBuffer {
  const { width, height, data } = PNG.sync.read(readFileSync(file));
  const image = createImage(width, height);
  image.data.set(data);
  return image;
}
