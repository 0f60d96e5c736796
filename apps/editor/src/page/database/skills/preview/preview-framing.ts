import type { SheetCells } from "@halvane/shared/animation/sheet-grid";
import { chestMuzzle, partyMuzzle } from "@halvane/shared/combat/muzzle";
import type { VisualDirection } from "@halvane/shared/model/directions";
import type { Point } from "@halvane/shared/model/identifiers";
import type { PreviewAction } from "./preview-action";

export const STAGE = { width: 560, height: 230 };

/** Where the projectile appears in the game, relative to the feet. */
export function muzzle(
  { release }: PreviewAction,
  { grid: { frameHeight: height } }: SheetCells,
  facing: VisualDirection,
): Point {
  const feet = { x: 0, y: 0 };
  return partyMuzzle(feet, facing, release?.event, release?.frame) ?? chestMuzzle(feet, height, facing);
}

/** The zoom of the preview, and the position of the feet on the stage. */
export interface Framing {
  scale: number;
  feet: Point;
}

const SCALE = 2;
const CLOSE_FEET_Y = 150;
const FLIGHT_MARGIN = 20;
/** The area for the whole flight, below the caption. */
const REACH_AREA = { width: 490, height: 165, top: 38, band: 175 };

/** Zooms in on the character: 2×, or less if a tall character would cover the caption. */
export function closeFraming({ origin }: SheetCells, facing: VisualDirection): Framing {
  const scale = Math.min(SCALE, (CLOSE_FEET_Y - REACH_AREA.top) / Math.max(1, origin.y));
  if (facing.includes("west")) return { scale, feet: { x: 390, y: CLOSE_FEET_Y } };
  return { scale, feet: { x: facing.includes("east") ? 170 : 280, y: CLOSE_FEET_Y } };
}

/** Zooms out until the character and the end of the flight are visible. */
export function reachFraming({ grid, origin }: SheetCells, far: Point): Framing {
  const left = Math.min(-origin.x, far.x - FLIGHT_MARGIN);
  const right = Math.max(grid.frameWidth - origin.x, far.x + FLIGHT_MARGIN);
  const top = Math.min(-origin.y, far.y - FLIGHT_MARGIN);
  const bottom = Math.max(grid.frameHeight - origin.y, far.y + FLIGHT_MARGIN);
  const scale = Math.min(SCALE, REACH_AREA.width / (right - left), REACH_AREA.height / (bottom - top));
  return {
    scale,
    feet: {
      x: (STAGE.width - (right - left) * scale) / 2 - left * scale,
      y: REACH_AREA.top + (REACH_AREA.band - (bottom - top) * scale) / 2 - top * scale,
    },
  };
}
