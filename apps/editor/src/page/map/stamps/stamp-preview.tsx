import { geometryOf, tileRect } from "@halvane/shared/maps/sheet-geometry";
import { tilesetLookup } from "@halvane/shared/maps/tileset-lookup";
import type { MapStamp } from "@halvane/shared/model/map-stamps";
import type { Tileset } from "@halvane/shared/model/tilesets";
import { memo, useEffect, useRef } from "react";
import { clearedCanvas, useDensity, useElementSize } from "../../images/canvas-size";

const STAMP_PREVIEW_SIZE = 84;
const SIZE = { width: STAMP_PREVIEW_SIZE, height: STAMP_PREVIEW_SIZE };
const UNKNOWN_TILE = "#2a2f3a";
const EVENT_MARK = "#ffd166";

interface StampPreviewProps {
  stamp: MapStamp;
  tileset: Tileset;
  sheet: HTMLImageElement | undefined;
}

/** A small picture of the whole stamp, with dots for its events. */
export const StampPreview = memo(function StampPreview({ stamp, tileset, sheet }: StampPreviewProps) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const size = useElementSize(canvas);
  const density = useDensity();
  useEffect(() => {
    if (size.width) drawStamp(clearedCanvas(canvas.current!, size, density), stamp, tileset, sheet);
  }, [stamp, tileset, sheet, size, density]);
  return <canvas ref={canvas} style={SIZE} />;
});

function drawStamp(
  context: CanvasRenderingContext2D,
  stamp: MapStamp,
  tileset: Tileset,
  sheet: HTMLImageElement | undefined,
): void {
  const { tileWidth, tileHeight } = tileset;
  const { tiles } = tilesetLookup(tileset);
  const scale = Math.min(
    STAMP_PREVIEW_SIZE / (stamp.width * tileWidth),
    STAMP_PREVIEW_SIZE / (stamp.height * tileHeight),
  );
  const width = tileWidth * scale;
  const height = tileHeight * scale;
  const left = (STAMP_PREVIEW_SIZE - stamp.width * width) / 2;
  const top = (STAMP_PREVIEW_SIZE - stamp.height * height) / 2;
  context.imageSmoothingEnabled = false;
  for (const cell of stamp.cells) {
    const tile = tiles[cell.tileId];
    const place = [left + cell.x * width, top + cell.y * height, width, height] as const;
    if (sheet && tile) {
      const source = tileRect(geometryOf(tileset), tile.atlasIndex ?? tile.id);
      context.drawImage(sheet, source.x, source.y, source.width, source.height, ...place);
    } else {
      context.fillStyle = tile?.color ?? UNKNOWN_TILE;
      context.fillRect(...place);
    }
  }
  context.fillStyle = EVENT_MARK;
  const side = Math.max(2, width * 0.4);
  for (const event of stamp.events) {
    const centerX = left + (event.x + 0.5) * width;
    const centerY = top + (event.y + 0.5) * height;
    context.fillRect(centerX - side / 2, centerY - side / 2, side, side);
  }
}
