import type { AnimationClip } from "../../../model/animations";
import type { Asset } from "../../../model/assets";
import { originalPicture } from "../../original-picture";
import type { GenreObjectSpec } from "../art-specs";
import { objectAssetId } from "../pack-paths";

export const OBJECT_FRAME_SIZE = 48;
/** Pixels between an object's base and the bottom of its frame. */
const OBJECT_GROUND_MARGIN = 4;

type Behavior = NonNullable<GenreObjectSpec["behavior"]>;

/**
 * What to draw in a frame: how far the object is open, how brightly it glows, and the phase of a repeating movement.
 */
interface FrameLook {
  open: number;
  glow: number;
  phase: number;
}

interface StateRule {
  id: string;
  name: string;
  frameCount: number;
  frameDurationMs: number;
  loop: boolean;
  holdFinalFrame: boolean;
  look: (frame: number, count: number) => FrameLook;
}

interface ObjectState extends Omit<StateRule, "look"> {
  endBehavior: AnimationClip["endBehavior"];
  /** The row on the sheet. Frames start at the left. */
  row: number;
}

interface ObjectFrame extends FrameLook {
  index: number;
  row: number;
  column: number;
  stateId: string;
}

/** The layout of an object's sheet: its grid, the content of each cell, and the object's origin in a frame. */
export interface GenreObjectPlan {
  spec: GenreObjectSpec;
  behavior: Behavior;
  states: ObjectState[];
  frames: ObjectFrame[];
  frameWidth: number;
  frameHeight: number;
  columns: number;
  rows: number;
  width: number;
  height: number;
  originX: number;
  originY: number;
}

const still = (id: string, name: string): StateRule => ({
  id,
  name,
  frameCount: 1,
  frameDurationMs: 250,
  loop: true,
  holdFinalFrame: false,
  look: () => ({ open: 0, glow: 0, phase: 0 }),
});

const BEHAVIOR_STATES: Readonly<Record<Behavior, readonly StateRule[]>> = {
  static: [still("idle", "Idle")],
  stateful: [
    still("closed", "Closed"),
    {
      ...still("opening", "Opening"),
      frameCount: 5,
      frameDurationMs: 110,
      loop: false,
      holdFinalFrame: true,
      // Starts slightly open, because the "closed" state already shows the shut object.
      look: (frame, count) => ({ open: (frame + 1) / count, glow: 0, phase: 0 }),
    },
  ],
  switched: [
    still("inactive", "Inactive"),
    {
      ...still("active", "Active"),
      frameCount: 6,
      frameDurationMs: 120,
      look: (frame, count) => ({ open: 0, glow: 1, phase: frame / count }),
    },
  ],
  animated: [
    {
      ...still("idle", "Idle"),
      frameCount: 6,
      frameDurationMs: 140,
      look: (frame, count) => ({ open: 0, glow: 0, phase: frame / count }),
    },
  ],
};

export function planGenreObject(spec: GenreObjectSpec): GenreObjectPlan {
  const behavior = spec.behavior ?? "static";
  const rules = BEHAVIOR_STATES[behavior];
  const columns = Math.max(...rules.map(({ frameCount }) => frameCount));
  const { width: frameWidth = OBJECT_FRAME_SIZE, height: frameHeight = OBJECT_FRAME_SIZE } = spec;
  return {
    spec,
    behavior,
    // No state returns to another by itself: an opened chest stays open.
    states: rules.map(({ look: _look, ...state }, row) => ({ ...state, endBehavior: "hold", row })),
    frames: rules.flatMap(({ id, frameCount, look }, row) =>
      Array.from({ length: frameCount }, (_, column) => ({
        index: row * columns + column,
        row,
        column,
        stateId: id,
        ...look(column, frameCount),
      })),
    ),
    frameWidth,
    frameHeight,
    columns,
    rows: rules.length,
    width: frameWidth * columns,
    height: frameHeight * rules.length,
    originX: Math.round(frameWidth / 2),
    originY: frameHeight - OBJECT_GROUND_MARGIN,
  };
}

export function objectAssetFor(plan: GenreObjectPlan, path: string): Asset {
  const { spec, width, height, frameWidth, frameHeight, columns, rows, originX, originY } = plan;
  return originalPicture(
    {
      id: objectAssetId(spec.id),
      name: `${spec.name} Object Sheet`,
      category: "sprites",
      path,
      tags: ["genre-pack", "object", ...(spec.tags ?? [])],
    },
    {
      width,
      height,
      transparentExpected: true,
      role: "object",
      frameWidth,
      frameHeight,
      columns,
      rows,
      originX,
      originY,
    },
  );
}

/** One clip per state. Clips have no body boxes, because the event page decides whether the object blocks. */
export function objectClips({ spec, states, frames, frameHeight }: GenreObjectPlan): AnimationClip[] {
  const center = -Math.round(frameHeight / 3);
  return states.map(({ id, name, frameDurationMs, loop, holdFinalFrame, endBehavior }) => ({
    id: `${spec.id}.${id}.s`,
    name: `${spec.name} — ${name}`,
    assetId: objectAssetId(spec.id),
    action: id,
    direction: "south",
    frames: frames
      .filter(({ stateId }) => stateId === id)
      .map(({ index }) => ({
        frame: index,
        durationMs: frameDurationMs,
        attachments: [
          { id: "feet", x: 0, y: 0 },
          { id: "center", x: 0, y: center },
        ],
        boxes: [],
        events: [],
      })),
    loop,
    holdFinalFrame,
    endBehavior,
    movementLock: false,
    rotationLock: true,
    interruptible: true,
    cancelWindows: [],
    tags: ["object", spec.shape, id, "genre-pack"],
  }));
}
