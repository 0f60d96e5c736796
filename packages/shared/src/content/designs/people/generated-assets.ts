/*
 * Turns a finished picture, or only its planned size, into an asset record. Sheets take their
 * measurements from the layout, while portraits prefer the image's own size. When an image is
 * supplied, its pixels are counted and the results join the metadata; without one, those fields
 * are left out.
 */
import type { Asset, AssetMetadata } from "../../../model/assets";
import type { ImageBuffer } from "../../../pixels/image-buffer";
import { originalPicture } from "../../original-picture";
import { STARTER_PORTRAIT_SIZE } from "../../starter/pictures/starter-sizes";
import type { GeneratedSheetLayout } from "./generated-sheet";

/** Counts a picture's opaque and transparent pixels and its colors. */
export function census({
  data,
}: ImageBuffer): Required<Pick<AssetMetadata, "opaquePixelCount" | "transparentPixelCount" | "colorCount">> {
  const colors = new Set<number>();
  // The pixel array may cover only part of its buffer, so the view needs its offset and length.
  const view = new DataView(data.buffer, data.byteOffset, data.byteLength);
  let opaquePixelCount = 0;
  for (let offset = 0; offset < data.length; offset += 4) {
    // Only zero alpha counts as transparent, so a half-transparent pixel is opaque here.
    if (data[offset + 3] === 0) continue;
    opaquePixelCount++;
    // Reads all four channels as one number, so equal RGB values with alpha 255 and 254 are two
    // colors.
    colors.add(view.getUint32(offset));
  }
  return {
    opaquePixelCount,
    transparentPixelCount: data.length / 4 - opaquePixelCount,
    colorCount: colors.size,
  };
}

interface AssetRequest {
  readonly id: string;
  readonly name: string;
  readonly path: string;
  readonly image?: ImageBuffer;
}

export interface SheetRequest extends AssetRequest {
  readonly layout: GeneratedSheetLayout;
}

export const characterSheetAsset = ({ id, name, path, layout, image }: SheetRequest): Asset =>
  originalPicture(
    { id, name, path, category: "sprites", tags: ["generated-character", "eight-direction"] },
    {
      width: layout.width,
      height: layout.height,
      transparentExpected: true,
      role: "sprite-sheet",
      frameWidth: layout.frameWidth,
      frameHeight: layout.frameHeight,
      columns: layout.columns,
      rows: layout.rows,
      originX: layout.originX,
      originY: layout.originY,
      ...(image && census(image)),
    },
  );

export function characterPortraitAsset({
  id,
  name,
  path,
  size = STARTER_PORTRAIT_SIZE,
  image,
}: AssetRequest & { readonly size?: number }): Asset {
  return originalPicture(
    { id, name, path, category: "portraits", tags: ["generated-character", "portrait"] },
    {
      width: image?.width ?? size,
      height: image?.height ?? size,
      transparentExpected: false,
      role: "portrait",
      ...(image && census(image)),
    },
  );
}
