import { spriteSheetGrid } from "@halvane/shared/animation/sheet-grid";
import type { Asset } from "@halvane/shared/model/assets";
import { useVirtualizer } from "@tanstack/react-virtual";
import { useEffect, useRef } from "react";
import { cellStyle } from "../images/cell-style";
import { useAssetImage } from "../images/use-asset-image";

/** The width available in the dialog. Wider rows shrink to fit, as long as their frames stay recognizable. */
const ROW_WIDTH = 550;
const FRAME_HEIGHT = { most: 64, least: 28 };
/** The height of the number below a frame, with its margins. */
const NUMBER_HEIGHT = 24;

interface NumberedFramesProps {
  asset: Asset;
  firstFrame: number;
  lastFrame: number;
}

/** Shows a sheet's frames with their numbers and marks the chosen ones, so that authors don't have to count. */
export function NumberedFrames({ asset, firstFrame, lastFrame }: NumberedFramesProps) {
  const { image } = useAssetImage(asset);
  const { columns, rows, ...frame } = spriteSheetGrid(asset, image?.image);
  const widest = (ROW_WIDTH / columns / frame.frameWidth) * frame.frameHeight;
  const height = Math.max(FRAME_HEIGHT.least, Math.min(FRAME_HEIGHT.most, widest));
  const scroller = useRef<HTMLDivElement>(null);
  const list = useVirtualizer({
    count: image ? rows : 0,
    getScrollElement: () => scroller.current,
    estimateSize: () => height + NUMBER_HEIGHT,
  });
  const chosenRow = Math.floor(firstFrame / columns);
  useEffect(() => {
    if (image && chosenRow >= 0 && chosenRow < rows) list.scrollToIndex(chosenRow);
  }, [image, list, chosenRow, rows]);

  return (
    <div ref={scroller} className="numbered-frames" role="img" aria-label={`Frames of ${asset.name}`}>
      <div style={{ height: list.getTotalSize() }}>
        {list.getVirtualItems().map(({ key, index: row, start }) => (
          <div key={key} style={{ transform: `translateY(${start}px)` }}>
            {Array.from({ length: columns }, (_, column) => row * columns + column).map((cell) => (
              <figure key={cell} data-chosen={(cell >= firstFrame && cell <= lastFrame) || undefined}>
                <span
                  style={cellStyle(image!, { columns, rows, ...frame }, height / frame.frameHeight, cell)}
                />
                <figcaption>{cell}</figcaption>
              </figure>
            ))}
          </div>
        ))}
      </div>
    </div>
  );
}
