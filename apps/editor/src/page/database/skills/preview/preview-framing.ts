import type { SheetCells } from "@halvane/shared/animation/sheet-grid";
import { attachmentWorld } from "@halvane/shared/combat/geometry";
import { directionVector8, type VisualDirection } from "@halvane/shared/model/directions";
import type { Point } from "@halvane/shared/model/identifiers";
import type { PreviewAction } from "./preview-action";

export const STAGE = { width: 560, height: 230 };

/** Where the projectile leaves, from the feet. */
export function muzzle(
  { release }: PreviewAction,
  { grid: { frameHeight: height } }: SheetCells,
  facing: VisualDirection,
): Point {
  const named = (id: string) => release && attachmentWorld(release.frame, id, 0, 0);
  const { x, y } = directionVector8(facing);
  const ahead = Math.round(0.35 * height);
  const up = Math.round(0.48 * height);
  const down = Math.round(0.19 * height);
  return (
    named(release?.event.attachmentId ?? "arrow-origin") ??
    named("spell-origin") ?? { x: x * ahead, y: y * down - up }
  );
}

/** How large the action is drawn, and where its feet stand on the stage. */
export interface Framing {
  scale: number;
  feet: Point;
}

const SCALE = 2;
const FLIGHT_MARGIN = 20;
/** The room for the whole flight; the strip above it is the caption's. */
const REACH_AREA = { width: 490, height: 165, top: 38, band: 175 };

export function closeFraming(facing: VisualDirection): Framing {
  if (facing.includes("west")) return { scale: SCALE, feet: { x: 390, y: 150 } };
  return { scale: SCALE, feet: { x: facing.includes("east") ? 170 : 280, y: 150 } };
}

/** Takes in the figure and the far end of the flight. */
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
