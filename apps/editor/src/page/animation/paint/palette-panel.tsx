import { toHex } from "@halvane/shared/pixels/color-matching";
import { fromHex } from "@halvane/shared/pixels/colors";
import { repairFrameSeams } from "@halvane/shared/pixels/frame-seams";
import { lockToPalette, swapColor } from "@halvane/shared/pixels/palette";
import type { PixelRegion, RgbaColor } from "@halvane/shared/pixels/pixel-buffer";
import { type MouseEvent, useMemo } from "react";
import { useStore } from "zustand";
import { Button } from "../../form/button";
import type { PaintSession } from "./paint-session";
import { usePaintSettings } from "./paint-settings";

const SWATCHES = 64;

interface PalettePanelProps {
  session: PaintSession;
  frame: PixelRegion;
  disabled: boolean;
}

/** The sheet's colors, and tools that change all its pixels at once. */
export function PalettePanel({ session, frame, disabled }: PalettePanelProps) {
  const { painting, progress, stepDone } = session;
  const steps = useStore(progress, (state) => state.steps);
  const seamReport = useStore(progress, (state) => state.seamReport);
  const currentColor = usePaintSettings((settings) => settings.color);
  const palette = useMemo(() => {
    void steps;
    return session.palette(SWATCHES);
  }, [session, steps]);

  function applySwatch(color: RgbaColor, { shiftKey }: MouseEvent) {
    if (!shiftKey) return usePaintSettings.setState({ color: toHex(color) });
    stepDone(painting.replace(swapColor(painting.image, color, fromHex(currentColor))));
  }

  function repairSeams() {
    const { image, repaired } = repairFrameSeams(painting.image, frame.width, frame.height);
    if (repaired > 0) stepDone(painting.replace(image));
    const seams = repaired === 1 ? "seam" : "seams";
    progress.setState({
      seamReport:
        repaired > 0
          ? `Closed ${repaired} ${seams}. Save to keep it.`
          : "No hairline seams found in this sheet.",
    });
  }

  return (
    <fieldset className="paint-palette stack" disabled={disabled}>
      <div className="card-heading">Palette</div>
      <span className="muted">{palette.length} colours in this sheet</span>
      <div className="paint-swatches">
        {palette.map(({ color, count }) => {
          const hex = toHex(color);
          return (
            <button
              key={color.join()}
              type="button"
              data-action={hex}
              aria-label={`${hex}, ${count} pixels`}
              aria-pressed={hex === currentColor}
              title={`${hex} · ${count} pixels · click to use, shift-click to replace with the current colour`}
              style={{ background: hex }}
              onClick={(event) => applySwatch(color, event)}
            />
          );
        })}
      </div>
      <Button
        small
        data-action="paint-lock-palette"
        title="Snap every pixel to this palette"
        onClick={() =>
          stepDone(
            painting.replace(
              lockToPalette(
                painting.image,
                palette.map(({ color }) => color),
              ),
            ),
          )
        }
      >
        Snap every pixel to this palette
      </Button>
      <Button
        small
        data-action="paint-repair-seams"
        title="Close one and two pixel transparent seams inside every frame of this sheet"
        onClick={repairSeams}
      >
        Repair hairline seams
      </Button>
      {seamReport && <small role="status">{seamReport}</small>}
    </fieldset>
  );
}
