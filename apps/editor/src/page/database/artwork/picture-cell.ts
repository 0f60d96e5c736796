import type { Asset } from "@halvane/shared/model/assets";
import type { CSSProperties } from "react";
import { cssUrl } from "../../images/asset-image";

const ROLES_WITH_FRAMES = new Set(["sprite-sheet", "effect", "projectile"]);

interface PictureCell {
  width: number;
  height: number;
}

/** The size of a sheet's cells; nothing for a picture that is shown whole. */
export function frameOf({ metadata }: Asset): PictureCell | undefined {
  const width = metadata.frameWidth ?? metadata.width;
  const height = metadata.frameHeight ?? metadata.height;
  if (!width || !height || !ROLES_WITH_FRAMES.has(metadata.role ?? "")) return undefined;
  return { width, height };
}

/** A box that shows one cell of a sheet, the first unless told otherwise. */
export function cellStyle(
  { metadata }: Asset,
  { width, height }: PictureCell,
  url: string,
  scale: number,
  cell = 0,
): CSSProperties {
  const sheetWidth = metadata.width ?? width;
  const sheetHeight = metadata.height ?? height;
  const columns = metadata.columns ?? Math.max(1, Math.floor(sheetWidth / width));
  return {
    width: width * scale,
    height: height * scale,
    backgroundImage: cssUrl(url),
    backgroundRepeat: "no-repeat",
    backgroundSize: `${sheetWidth * scale}px ${sheetHeight * scale}px`,
    backgroundPosition: `${-(cell % columns) * width * scale}px ${-Math.floor(cell / columns) * height * scale}px`,
  };
}
