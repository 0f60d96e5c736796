import type { Point } from "../model/identifiers";
import type { PixelRegion } from "./pixel-buffer";

/** Half the length of the ellipse's chord at a distance from its center. Undefined outside the ellipse. */
function halfChord(offset: number, along: number, across: number): number | undefined {
  const share = 1 - (along === 0 ? 0 : offset / along) ** 2;
  return share < 0 ? undefined : across * Math.sqrt(share);
}

/** Returns the pixels of the ellipse that fits the region, each once. */
export function ellipsePoints(region: PixelRegion, filled: boolean): Point[] {
  const width = Math.max(1, Math.trunc(region.width));
  const height = Math.max(1, Math.trunc(region.height));
  const radiusX = (width - 1) / 2;
  const radiusY = (height - 1) / 2;
  const centerX = region.x + radiusX;
  const centerY = region.y + radiusY;
  const points = new Map<string, Point>();
  const add = (x: number, y: number) => {
    const key = `${x},${y}`;
    if (!points.has(key)) points.set(key, { x, y });
  };

  for (let y = region.y; y < region.y + height; y += 1) {
    const reach = halfChord(y - centerY, radiusY, radiusX);
    if (reach === undefined) continue;
    const left = Math.round(centerX - reach);
    const right = Math.round(centerX + reach);
    for (let x = left; x <= right; x += filled ? 1 : Math.max(1, right - left)) add(x, y);
  }
  if (filled) return [...points.values()];

  // Fills the gaps where the outline is flat, near the top and the bottom.
  for (let x = region.x; x < region.x + width; x += 1) {
    const reach = halfChord(x - centerX, radiusX, radiusY);
    if (reach === undefined) continue;
    add(x, Math.round(centerY - reach));
    add(x, Math.round(centerY + reach));
  }
  return [...points.values()];
}
