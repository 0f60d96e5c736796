import { frameAt } from "@halvane/shared/library/character-collections/clip-preview";
import type { AnimationClip } from "@halvane/shared/model/animations";
import type { Asset } from "@halvane/shared/model/assets";
import { useEffect, useRef, useState } from "react";
import { useAssetImage } from "../images/use-asset-image";

const STAGE = { width: 420, height: 330 };
/** Where the feet stand on the stage. */
const FEET = { x: 210, y: 260 };
const LARGEST = { width: 340, height: 300, scale: 4 };
const TICK_MS = 50;
const DEFAULT_FRAME_SIZE = 64;

/** The sheet cell that a looping clip shows now. */
function usePlayedCell(clip: AnimationClip | undefined): number | undefined {
  const [played, setPlayed] = useState<{ clip: AnimationClip; cell: number }>();
  useEffect(() => {
    if (!clip) return;
    let elapsed = 0;
    const timer = setInterval(() => {
      elapsed += TICK_MS;
      const cell = frameAt(clip, elapsed).frame;
      setPlayed((shown) => (shown?.clip === clip && shown.cell === cell ? shown : { clip, cell }));
    }, TICK_MS);
    return () => clearInterval(timer);
  }, [clip]);
  return played && played.clip === clip ? played.cell : clip?.frames[0]?.frame;
}

function drawCell(
  context: CanvasRenderingContext2D,
  image: HTMLImageElement,
  { metadata }: Asset,
  cell: number,
  isMirrored: boolean,
): void {
  const { frameWidth: width = DEFAULT_FRAME_SIZE, frameHeight: height = DEFAULT_FRAME_SIZE } = metadata;
  const { columns = 1, originX = width / 2, originY = height } = metadata;
  const scale = Math.min(LARGEST.scale, LARGEST.width / width, LARGEST.height / height);
  const left = (cell % columns) * width;
  const top = Math.floor(cell / columns) * height;
  context.save();
  context.imageSmoothingEnabled = false;
  context.translate(FEET.x, FEET.y);
  context.scale(isMirrored ? -scale : scale, scale);
  context.drawImage(image, left, top, width, height, -originX, -originY, width, height);
  context.restore();
}

interface ClipPreviewProps {
  label: string;
  clip: AnimationClip | undefined;
  sheet: Asset | undefined;
}

/** A clip as it looks in the game, playing over and over. */
export function ClipPreview({ label, clip, sheet }: ClipPreviewProps) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const { image, failure } = useAssetImage(sheet);
  const cell = usePlayedCell(clip);
  const isMirrored = clip?.mirrored === true;

  useEffect(() => {
    const context = canvas.current!.getContext("2d")!;
    context.clearRect(0, 0, STAGE.width, STAGE.height);
    if (image && sheet && cell !== undefined) drawCell(context, image.image, sheet, cell, isMirrored);
  }, [image, sheet, cell, isMirrored]);

  return (
    <>
      <canvas ref={canvas} role="img" aria-label={label} {...STAGE} />
      {failure && (
        <p className="notice" role="alert">
          {String(failure)}
        </p>
      )}
    </>
  );
}
