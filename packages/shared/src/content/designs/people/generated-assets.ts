import type { Asset, AssetMetadata } from "../../../model/assets";
import type { ImageBuffer } from "../../../pixels/image-buffer";
import { ORIGINAL_LICENSE_ID } from "../../original-license";
import { STARTER_PORTRAIT_SIZE } from "../../starter/pictures/starter-sizes";
import type { GeneratedSheetLayout } from "./generated-sheet";

/** What a picture's pixels tell about it. */
export function census({
  data,
}: ImageBuffer): Required<Pick<AssetMetadata, "opaquePixelCount" | "transparentPixelCount" | "colorCount">> {
  const colors = new Set<number>();
  const view = new DataView(data.buffer, data.byteOffset, data.byteLength);
  let opaquePixelCount = 0;
  for (let offset = 0; offset < data.length; offset += 4) {
    if (data[offset + 3] === 0) continue;
    opaquePixelCount++;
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

export const characterSheetAsset = ({ id, name, path, layout, image }: SheetRequest): Asset => ({
  id,
  name,
  path,
  type: "image",
  category: "sprites",
  tags: ["generated-character", "eight-direction"],
  favorite: false,
  source: "original",
  metadata: {
    width: layout.width,
    height: layout.height,
    mimeType: "image/png",
    pixelArt: true,
    transparentExpected: true,
    licenseId: ORIGINAL_LICENSE_ID,
    role: "sprite-sheet",
    frameWidth: layout.frameWidth,
    frameHeight: layout.frameHeight,
    columns: layout.columns,
    rows: layout.rows,
    originX: layout.originX,
    originY: layout.originY,
    ...(image && census(image)),
  },
});

export function characterPortraitAsset({
  id,
  name,
  path,
  size = STARTER_PORTRAIT_SIZE,
  image,
}: AssetRequest & { readonly size?: number }): Asset {
  return {
    id,
    name,
    path,
    type: "image",
    category: "portraits",
    tags: ["generated-character", "portrait"],
    favorite: false,
    source: "original",
    metadata: {
      width: image?.width ?? size,
      height: image?.height ?? size,
      mimeType: "image/png",
      pixelArt: true,
      transparentExpected: false,
      licenseId: ORIGINAL_LICENSE_ID,
      role: "portrait",
      ...(image && census(image)),
    },
  };
}
