import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import type { PixelRegion } from "@halvane/shared/pixels/pixel-buffer";
import { flipRegion, rotateRegion } from "@halvane/shared/pixels/turn-region";
import { useStore } from "zustand";
import { Button } from "../../form/button";
import { pausePlayback } from "../studio-state";
import type { PaintSession } from "./paint-session";
import { PAINT_TOOLS, usePaintSettings } from "./paint-settings";

interface PaintToolbarProps {
  session: PaintSession;
  frame: PixelRegion;
  disabled: boolean;
}

export function PaintToolbar({ session, frame, disabled }: PaintToolbarProps) {
  const tool = usePaintSettings((settings) => settings.tool);
  const { painting, stepDone, takeStep, progress } = session;
  useStore(progress, ({ steps }) => steps);
  const isSquare = frame.width === frame.height;

  /** Pauses playback, so that the author sees which frame was turned. */
  function turn(turned: ImageBuffer) {
    pausePlayback();
    stepDone(painting.replace(turned));
  }
  return (
    <fieldset className="paint-bar row" disabled={disabled}>
      <div className="button-row" role="toolbar" aria-label="Paint tools">
        {PAINT_TOOLS.map(([id, label]) => (
          <Button
            key={id}
            small
            data-action={id}
            aria-pressed={id === tool}
            onClick={() => usePaintSettings.setState({ tool: id })}
          >
            {label}
          </Button>
        ))}
      </div>
      <div className="button-row">
        <Button small data-action="paint-undo" disabled={!painting.canUndo} onClick={() => takeStep("undo")}>
          Undo
        </Button>
        <Button small data-action="paint-redo" disabled={!painting.canRedo} onClick={() => takeStep("redo")}>
          Redo
        </Button>
        <Button
          small
          data-action="paint-flip-h"
          data-once="until-pause"
          onClick={() => turn(flipRegion(painting.image, frame, "horizontal"))}
        >
          Flip ↔
        </Button>
        <Button
          small
          data-action="paint-flip-v"
          data-once="until-pause"
          onClick={() => turn(flipRegion(painting.image, frame, "vertical"))}
        >
          Flip ↕
        </Button>
        <Button
          small
          data-action="paint-rotate"
          disabled={!isSquare}
          title={isSquare ? undefined : "Only a square frame can rotate in place"}
          onClick={() => turn(rotateRegion(painting.image, frame))}
        >
          Rotate ⟳
        </Button>
      </div>
    </fieldset>
  );
}
