import { useEffect, useRef } from "react";
import { drawSprite, type EventSpritePreview } from "../map/events/event-sprites";
import type { EventVisual } from "../map/events/event-visuals";

const SIZE_PIXELS = 32;

interface EventMarkProps {
  visual: EventVisual | undefined;
  preview: EventSpritePreview | undefined;
}

/** What an event looks like, or a plain mark. */
export function EventMark({ visual, preview }: EventMarkProps) {
  const canvas = useRef<HTMLCanvasElement>(null);
  useEffect(() => {
    const context = canvas.current?.getContext("2d");
    if (!context || !visual || !preview) return;
    context.clearRect(0, 0, SIZE_PIXELS, SIZE_PIXELS);
    context.imageSmoothingEnabled = false;
    // Frames leave room around the figure.
    const scale = (1.5 * SIZE_PIXELS) / Math.max(preview.grid.frameWidth, preview.grid.frameHeight);
    drawSprite(context, preview, visual, scale, SIZE_PIXELS / 2, SIZE_PIXELS - 2);
  }, [visual, preview]);

  if (!visual || !preview) {
    return (
      <span className="event-mark" aria-hidden="true">
        ◆
      </span>
    );
  }
  return <canvas ref={canvas} className="event-mark" width={SIZE_PIXELS} height={SIZE_PIXELS} />;
}
