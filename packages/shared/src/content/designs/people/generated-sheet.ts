import type { AnimationClip } from "../../../model/animations";
import { ENGINE_DIRECTIONS_8, type VisualDirection } from "../../../model/directions";
import {
  HUMANOID_FRAME_HEIGHT,
  HUMANOID_FRAME_WIDTH,
  HUMANOID_ORIGIN_X,
  HUMANOID_ORIGIN_Y,
} from "../../starter/pictures/starter-sizes";

/** One action of a generated sheet, with a column for each of its frames. */
export interface GeneratedAction {
  readonly id: string;
  readonly name: string;
  readonly frames: number;
  readonly frameDurationMs: number;
  readonly loop: boolean;
  readonly movementLock?: boolean;
  readonly interruptible?: boolean;
  readonly holdFinalFrame?: boolean;
  readonly endBehavior?: AnimationClip["endBehavior"];
  /** Frames in which the attack hits. */
  readonly activeFrames?: readonly number[];
  readonly footstepFrames?: readonly number[];
}

const loop = (
  id: string,
  name: string,
  frames: number,
  frameDurationMs: number,
  more: Partial<GeneratedAction> = {},
): GeneratedAction => ({ id, name, frames, frameDurationMs, loop: true, ...more });

const oneShot = (...[id, name, frames, frameDurationMs, more]: Parameters<typeof loop>): GeneratedAction => ({
  ...loop(id, name, frames, frameDurationMs, more),
  loop: false,
});

const COMMITTED = { movementLock: true, interruptible: false };

/** The actions of generated characters and creatures, in the order of the sheet's columns. */
export const GENERATED_CHARACTER_ACTIONS: readonly GeneratedAction[] = [
  loop("idle", "Idle", 4, 170),
  loop("walk", "Walk", 6, 105, { footstepFrames: [1, 4] }),
  loop("run", "Run", 6, 80, { footstepFrames: [0, 3] }),
  oneShot("attack", "Attack", 4, 70, { ...COMMITTED, activeFrames: [1, 2] }),
  oneShot("cast", "Cast", 4, 110, COMMITTED),
  loop("guard", "Guard", 2, 200, { movementLock: true }),
  oneShot("dodge", "Dodge", 3, 90, COMMITTED),
  oneShot("hurt", "Hurt", 2, 90, { interruptible: false }),
  oneShot("defeat", "Defeat", 4, 130, { interruptible: false, holdFinalFrame: true, endBehavior: "hold" }),
  oneShot("interact", "Interact", 4, 120, { movementLock: true }),
];

export interface GeneratedSheetLayout {
  readonly frameWidth: number;
  readonly frameHeight: number;
  readonly columns: number;
  readonly rows: number;
  readonly width: number;
  readonly height: number;
  readonly originX: number;
  readonly originY: number;
}

const columnsOf = (actions: readonly GeneratedAction[]) =>
  actions.reduce((total, { frames }) => total + frames, 0);

/** The layout of a character's sheet: one row per direction, the actions side by side. */
export function characterSheetLayout(
  actions: readonly GeneratedAction[] = GENERATED_CHARACTER_ACTIONS,
): GeneratedSheetLayout {
  const columns = columnsOf(actions);
  const rows = ENGINE_DIRECTIONS_8.length;
  return {
    frameWidth: HUMANOID_FRAME_WIDTH,
    frameHeight: HUMANOID_FRAME_HEIGHT,
    columns,
    rows,
    width: columns * HUMANOID_FRAME_WIDTH,
    height: rows * HUMANOID_FRAME_HEIGHT,
    originX: HUMANOID_ORIGIN_X,
    originY: HUMANOID_ORIGIN_Y,
  };
}

/** The first column of an action, or -1. */
export function actionColumn(
  id: string,
  actions: readonly GeneratedAction[] = GENERATED_CHARACTER_ACTIONS,
): number {
  const place = actions.findIndex((action) => action.id === id);
  return place < 0 ? -1 : columnsOf(actions.slice(0, place));
}

/** The cell of a frame, or -1 if the sheet lacks the action or direction. */
export function characterCellIndex(
  action: string,
  direction: VisualDirection,
  frame: number,
  actions: readonly GeneratedAction[] = GENERATED_CHARACTER_ACTIONS,
): number {
  const row = ENGINE_DIRECTIONS_8.indexOf(direction);
  const column = actionColumn(action, actions);
  return row < 0 || column < 0 ? -1 : row * columnsOf(actions) + column + frame;
}
