/*
 * Turns the sprite sheet specs into one animation clip per sheet, action and direction.
 * createStarterAnimationClips derives a sheet row from the action and direction positions,
 * starterClip fills in the frames of that row, and currentArtClips then drops clips whose sheet
 * has no current drawing and adjusts the tags. Hand positions come from transformPosePoint, which
 * rotates a forward and sideways offset into screen space through BASES. The geometry helpers are
 * exported as well and keep no state.
 */
import type { AnimationBox, AnimationClip, AttachmentPoint } from "../../../model/animations";
import { currentArtClips } from "../pictures/renaissance-art";
import { type CardinalDirection, SPRITE_SHEET_COLUMNS } from "../pictures/starter-sizes";
import { rectangleBox } from "./cast-geometry";
import { type SheetAction, SPRITE_SHEET_SPECS, type SpriteSheetSpec } from "./sprite-sheet-specs";
import { wholePixels } from "./whole-pixels";

/** Pixel rows of a 48 × 48 humanoid frame. The feet are one row below the ground. */
export const humanoidRig = () => ({ groundY: 43, hipY: 28, shoulderY: 15, headCenterY: 8 });

/**
 * Two unit vectors in screen space, where y grows downward: (fx, fy) points forward and (sx, sy)
 * points to the character's own right.
 */
interface DirectionBasis {
  readonly fx: number;
  readonly fy: number;
  readonly sx: number;
  readonly sy: number;
}

/**
 * The right-hand vector is the forward vector turned a quarter clockwise on the screen. Facing
 * south, forward is (0, 1) and the character's right is (-1, 0), the viewer's left.
 */
const BASES: Readonly<Record<CardinalDirection, DirectionBasis>> = {
  east: { fx: 1, fy: 0, sx: 0, sy: 1 },
  south: { fx: 0, fy: 1, sx: -1, sy: 0 },
  west: { fx: -1, fy: 0, sx: 0, sy: -1 },
  north: { fx: 0, fy: -1, sx: 1, sy: 0 },
};

/** Screen offsets for one step forward and one to the right, for a character with this facing. */
export const directionBasis = (facing: CardinalDirection): DirectionBasis => ({ ...BASES[facing] });

/** Converts a step forward and to the character's right into an offset on the screen. */
export function transformPosePoint(forward: number, side: number, facing: CardinalDirection) {
  const { fx, fy, sx, sy } = BASES[facing];
  return { x: forward * fx + side * sx, y: forward * fy + side * sy };
}

/**
 * The boxes are the same for every facing. Each call makes a new array, so frames do not share one
 * list.
 */
export const humanoidBodyBoxes = (): AnimationBox[] => [
  rectangleBox("body", "body", [0, -6, 15, 13]),
  rectangleBox("hurt", "hurt", [0, -22, 19, 30]),
];
export const bodyBoxes = humanoidBodyBoxes;

/** Attachment points of a standing character, relative to the feet. */
export function attachmentPoints(facing: CardinalDirection): AttachmentPoint[] {
  const { groundY, shoulderY, headCenterY } = humanoidRig();
  // Rows count down from the top of the frame, so subtracting the ground row gives a negative
  // height above the feet: 15 - 43 = -28.
  const shoulder = shoulderY - groundY;
  const point = (id: string, x: number, y: number) => ({ id, x: wholePixels(x), y: wholePixels(y) });
  const mainHand = transformPosePoint(10, 0, facing);
  // A side of -3 puts this hand to the character's left. Facing north, (6, -3) becomes x -3 and y
  // -6, and the shoulder and the extra 2 make the final y -32.
  const offHand = transformPosePoint(6, -3, facing);
  return [
    point("feet", 0, 0),
    point("shadow", 0, -2),
    point("center", 0, shoulder),
    point("head", 0, headCenterY - 6 - groundY),
    point("chest", 0, shoulder + 4),
    point("main-hand", mainHand.x, mainHand.y + shoulder),
    point("off-hand", offHand.x, offHand.y + shoulder + 2),
  ];
}

const ABBREVIATIONS: Readonly<Record<CardinalDirection, string>> = {
  north: "n",
  east: "e",
  south: "s",
  west: "w",
};

/**
 * The row is zero-based, and frame numbers run across the whole sheet: row 5 starts at 5 × 8 = 40.
 * An action with more than 8 frames would run into the next row.
 */
function starterClip(
  sheet: SpriteSheetSpec,
  action: SheetAction,
  direction: CardinalDirection,
  row: number,
): AnimationClip {
  // These defaults also decide endBehavior: without an explicit value, a looping or held action
  // ends in "hold" and any other in "idle".
  const { loop = false, holdFinalFrame = false, footstepFrames = [] } = action;
  return {
    id: `${sheet.id}.${action.id}.${ABBREVIATIONS[direction]}`,
    name: `${sheet.name} — ${action.name} (${direction})`,
    assetId: sheet.assetId,
    action: action.id,
    direction,
    frames: Array.from({ length: action.frames }, (_, index) => ({
      frame: row * SPRITE_SHEET_COLUMNS + index,
      durationMs: action.frameDurationMs,
      attachments: attachmentPoints(direction),
      boxes: humanoidBodyBoxes(),
      events: footstepFrames.includes(index) ? [{ type: "footstep" }] : [],
    })),
    loop,
    holdFinalFrame,
    movementLock: action.movementLock ?? false,
    rotationLock: true,
    interruptible: action.interruptible ?? true,
    cancelWindows: [],
    endBehavior: action.endBehavior ?? (loop || holdFinalFrame ? "hold" : "idle"),
    tags: [sheet.kind, action.id, direction, "starter-art"],
  };
}

/** One clip for each action and direction of all starter sheets. */
export const createStarterAnimationClips = (): AnimationClip[] =>
  currentArtClips(
    SPRITE_SHEET_SPECS.flatMap((sheet) =>
      sheet.actions.flatMap((action, actionIndex) =>
        sheet.directions.map((direction, directionIndex) =>
          starterClip(sheet, action, direction, actionIndex * sheet.directions.length + directionIndex),
        ),
      ),
    ),
  );
