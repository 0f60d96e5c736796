/*
 * Fails when the stored template picture differs from what the drawing code now produces.
 */
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { expect, test } from "vitest";
import { readPng } from "../drawing/read-png";
import { TERRAIN_TEMPLATE, terrainTemplate } from "./draw-terrain-template";

test("the guide's picture shows the terrain tiles in the order of the Tileset Editor", () => {
  // Hex of the decoded pixels, so a different PNG compression alone changes nothing.
  const pixels = ({ data }: ImageBuffer) => Buffer.from(data).toString("hex");
  expect(pixels(readPng(TERRAIN_TEMPLATE))).toBe(pixels(terrainTemplate()));
});
