import { useEffect, useRef } from "react";
import { clearedCanvas, useDensity, useElementSize } from "../images/canvas-size";
import { visibleBounds } from "../images/visible-bounds";
import { drawSprite, type EventSpritePreview } from "../map/events/event-sprites";
import type { EventVisual } from "../map/events/event-visuals";

const SIZE_PIXELS = 32;
/** Larger frames are scaled down first, because scanning all pixels of a large picture takes too long. */
const LARGEST_FRAME_PIXELS = 128;

interface EventMarkProps {
  visual?: EventVisual;
  preview?: EventSpritePreview;
}

/** An event's graphic as an icon, or a plain symbol. */
export function EventMark({ visual, preview }: EventMarkProps) {
  if (visual && preview) return <Figure visual={visual} preview={preview} />;
  return (
    <span className="event-mark" aria-hidden="true">
      ◆
    </span>
  );
}

function Figure({ visual, preview }: Required<EventMarkProps>) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const size = useElementSize(canvas);
  const density = useDensity();
  useEffect(() => {
    if (size.width) drawWhole(clearedCanvas(canvas.current!, size, density), visual, preview, density);
  }, [visual, preview, size, density]);
  return <canvas ref={canvas} className="event-mark" />;
}

/** Scales the visible pixels of the graphic to the full icon size: some frames have wide margins, others none. */
function drawWhole(
  context: CanvasRenderingContext2D,
  visual: EventVisual,
  preview: EventSpritePreview,
  density: number,
) {
  const { frameWidth, frameHeight } = preview.grid;
  const shrunk = Math.min(1, LARGEST_FRAME_PIXELS / Math.max(frameWidth, frameHeight));
  const frame = document.createElement("canvas");
  // Twice as wide as the frame, because a mirrored graphic may extend to the other side of its origin.
  frame.width = Math.ceil(2 * frameWidth * shrunk);
  frame.height = Math.ceil(frameHeight * shrunk);
  const frameContext = frame.getContext("2d", { willReadFrequently: true })!;
  drawSprite(frameContext, preview, visual, shrunk, frame.width / 2, preview.origin.y * shrunk);
  const { width, height, data } = frameContext.getImageData(0, 0, frame.width, frame.height);
  const part = visibleBounds({ width, height, pixels: new Uint32Array(data.buffer) });
  if (!part) return;
  const scale = SIZE_PIXELS / Math.max(part.width, part.height);
  // Enlarged pixels stay sharp, but reduced graphics need smoothing.
  context.imageSmoothingEnabled = scale * density < 1;
  context.imageSmoothingQuality = "high";
  const shownWidth = part.width * scale;
  const shownHeight = part.height * scale;
  const left = (SIZE_PIXELS - shownWidth) / 2;
  const top = (SIZE_PIXELS - shownHeight) / 2;
  context.drawImage(
    frame,
    ...([part.x, part.y, part.width, part.height] as const),
    ...([left, top, shownWidth, shownHeight] as const),
  );
}
