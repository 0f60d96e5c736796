import { characterCells } from "@halvane/shared/animation/sheet-grid";
import type { AnimationClip } from "@halvane/shared/model/animations";
import type { Asset } from "@halvane/shared/model/assets";
import { useEffect, useRef } from "react";
import { failureMessage } from "../../bridge/failure-message";
import { usePlayedPosition } from "../animation/clip-player";
import { FailureNotice } from "../form/failure-notice";
import { clearedCanvas, useDensity, useElementSize } from "../images/canvas-size";
import { drawCell } from "../images/draw-figure";
import { useAssetImage } from "../images/use-asset-image";

const STAGE = { width: 420, height: 330 };
/** The position of the feet on the stage. */
const FEET = { x: 210, y: 260 };
const LARGEST = { width: 340, height: 300, scale: 4 };

function drawFigure(
  context: CanvasRenderingContext2D,
  image: HTMLImageElement,
  sheet: Asset,
  cell: number,
  mirrored: boolean,
): void {
  const cells = characterCells(sheet, image);
  const { grid, origin } = cells;
  const fitting = Math.min(
    LARGEST.width / grid.frameWidth,
    LARGEST.height / grid.frameHeight,
    FEET.y / Math.max(1, origin.y),
  );
  const scale = Math.min(LARGEST.scale, fitting);
  drawCell(context, image, cells, cell, { feet: FEET, scale, mirrored });
}

interface ClipPreviewProps {
  label: string;
  clip: AnimationClip | undefined;
  sheet: Asset | undefined;
}

/** Plays a clip in a loop, as it looks in the game. */
export function ClipPreview({ label, clip, sheet }: ClipPreviewProps) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const size = useElementSize(canvas);
  const density = useDensity();
  const { image, failure } = useAssetImage(sheet);
  const cell = clip?.frames[usePlayedPosition(clip)]?.frame;
  const isMirrored = clip?.mirrored === true;

  useEffect(() => {
    const context = clearedCanvas(canvas.current!, size, (density * size.width) / STAGE.width);
    if (image && sheet && cell !== undefined) drawFigure(context, image.image, sheet, cell, isMirrored);
  }, [image, sheet, cell, isMirrored, size, density]);

  return (
    <>
      <canvas
        ref={canvas}
        role="img"
        aria-label={label}
        style={{ width: STAGE.width, aspectRatio: STAGE.width / STAGE.height }}
      />
      <FailureNotice>{failure && failureMessage(failure)}</FailureNotice>
    </>
  );
}
