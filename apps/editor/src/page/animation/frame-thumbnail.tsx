import { cellPosition, type SpriteSheetGrid, spriteSheetGrid } from "@halvane/shared/animation/sheet-grid";
import type { Asset } from "@halvane/shared/model/assets";
import { type CSSProperties, useEffect, useRef } from "react";
import { useStore } from "zustand";
import type { AssetImage } from "../images/asset-image";
import { useElementSize } from "../images/canvas-size";
import { cellStyle } from "../images/cell-style";
import type { PaintSession } from "./paint/paint-session";

const LARGEST = { width: 48, height: 58 };

interface FrameThumbnailProps {
  sheet: Asset;
  picture: AssetImage | undefined;
  /** The sheet's painting, shown instead of the saved file. */
  painted?: PaintSession | undefined;
  cell: number;
  mirrored: boolean;
  /** The scale relative to the timeline's thumbnails. */
  enlarged?: number;
}

export function FrameThumbnail({
  sheet,
  picture,
  painted,
  cell,
  mirrored,
  enlarged = 1,
}: FrameThumbnailProps) {
  const image = painted?.canvas ?? picture?.image;
  if (!image) return <span className="frame-thumbnail frame-thumbnail-empty" />;
  const grid = spriteSheetGrid(sheet, image);
  const scale = enlarged * Math.min(1, LARGEST.width / grid.frameWidth, LARGEST.height / grid.frameHeight);
  const transform = mirrored ? "scaleX(-1)" : undefined;
  if (painted) {
    const size = { width: grid.frameWidth * scale, height: grid.frameHeight * scale };
    return <PaintedCell session={painted} grid={grid} cell={cell} style={{ ...size, transform }} />;
  }
  return (
    <span className="frame-thumbnail" style={{ ...cellStyle(picture!, grid, scale, cell), transform }} />
  );
}

interface PaintedCellProps {
  session: PaintSession;
  grid: SpriteSheetGrid;
  cell: number;
  style: CSSProperties;
}

/** A cell of the painting, redrawn after each stroke. */
function PaintedCell({ session, grid, cell, style }: PaintedCellProps) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const steps = useStore(session.progress, (progress) => progress.steps);
  const size = useElementSize(canvas);
  const { frameWidth, frameHeight } = grid;
  const { x, y } = cellPosition(grid, cell);
  useEffect(() => {
    void [steps, size];
    const context = canvas.current!.getContext("2d")!;
    context.clearRect(0, 0, frameWidth, frameHeight);
    context.drawImage(session.canvas, -x, -y);
  }, [session, steps, size, x, y, frameWidth, frameHeight]);
  return (
    <canvas ref={canvas} className="frame-thumbnail" width={frameWidth} height={frameHeight} style={style} />
  );
}
