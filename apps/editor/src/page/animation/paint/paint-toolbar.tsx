import type { PixelRegion } from "@halvane/shared/pixels/pixel-buffer";
import { flipRegion, rotateRegion } from "@halvane/shared/pixels/turn-region";
import { useStore } from "zustand";
import { Button } from "../../form/button";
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
          onClick={() => stepDone(painting.replace(flipRegion(painting.image, frame, "horizontal")))}
        >
          Flip ↔
        </Button>
        <Button
          small
          data-action="paint-flip-v"
          data-once="until-pause"
          onClick={() => stepDone(painting.replace(flipRegion(painting.image, frame, "vertical")))}
        >
          Flip ↕
        </Button>
        <Button
          small
          data-action="paint-rotate"
          disabled={!isSquare}
          title={isSquare ? undefined : "Only a square frame can rotate in place"}
          onClick={() => stepDone(painting.replace(rotateRegion(painting.image, frame)))}
        >
          Rotate ⟳
        </Button>
      </div>
    </fieldset>
  );
}
