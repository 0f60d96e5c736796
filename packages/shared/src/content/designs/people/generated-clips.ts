/*
 * Expands a table of actions into animation clips, one for each action in each of the eight
 * directions. The shared code handles cell lookup, timing and defaults, while a `FigureKind`
 * supplies the attachments and boxes of its figure through callbacks. Each frame is built on its
 * own, from the action, the direction and the frame's index.
 */
import type { AnimationBox, AnimationClip, AttachmentPoint } from "../../../model/animations";
import {
  DIRECTION_ABBREVIATIONS,
  ENGINE_DIRECTIONS_8,
  type VisualDirection,
} from "../../../model/directions";
import { wholePixels } from "../../starter/figures/whole-pixels";
import type { Anchors } from "./character-anchors";
import { characterCellIndex, GENERATED_CHARACTER_ACTIONS, type GeneratedAction } from "./generated-sheet";

export interface ClipRequest<Design> {
  readonly design: Design;
  readonly assetId: string;
  /** Prefix of the clips' ids. */
  readonly slug: string;
  readonly name: string;
  /**
   * Must be the list that the sheet was laid out with, since both the action's first column and
   * the row length come from it.
   */
  readonly actions?: readonly GeneratedAction[];
}

/** The differences between the clips of people and creatures. */
export interface FigureKind {
  readonly attachments: (
    direction: VisualDirection,
    action: string,
    frame: number,
    count: number,
  ) => AttachmentPoint[];
  readonly bodyBoxes: () => AnimationBox[];
  readonly attackBox: (direction: VisualDirection) => AnimationBox;
  /**
   * A footstep needs this flag and a matching entry in the action's `footstepFrames`.
   */
  readonly hasFootsteps: boolean;
  readonly tags: readonly string[];
}

/** The attachment points of a frame, from anchors measured from the feet. */
export function attachmentsAt(anchors: Anchors): AttachmentPoint[] {
  // Anchors can lie between pixels, such as a hand at x 0.5, so they are rounded only here, at the
  // end.
  const at = (id: string, { x, y }: Anchors["feet"]) => ({ id, x: wholePixels(x), y: wholePixels(y) });
  return [
    at("main-hand", anchors["main-hand"]),
    at("off-hand", anchors["off-hand"]),
    at("spell-origin", anchors["main-hand"]),
    at("head", anchors.head),
    at("chest", anchors.chest),
    at("center", anchors.center),
    at("feet", anchors.feet),
    { id: "shadow", x: 0, y: -2 },
  ];
}

/** Divides an attack's frames into wind-up, hit and recovery, and sets when other actions may cancel it. */
function attackTiming({
  frames,
  activeFrames,
}: GeneratedAction): Pick<AnimationClip, "phases" | "cancelWindows"> {
  // Actions that never hit get no `phases` key at all, and an empty list of windows.
  if (!activeFrames?.length) return { cancelWindows: [] };
  // For four frames with hits in 1 and 2, frame 0 is the wind-up and frame 3 the recovery, which
  // is also the cancel window. A hit in the last frame would leave no window.
  const first = Math.min(...activeFrames);
  const last = Math.max(...activeFrames);
  const all = Array.from({ length: frames }, (_, index) => index);
  return {
    phases: {
      startupFrames: all.filter((index) => index < first),
      activeFrames: [...activeFrames],
      recoveryFrames: all.filter((index) => index > last),
    },
    cancelWindows: last < frames - 1 ? [{ startFrame: last + 1, endFrame: frames - 1 }] : [],
  };
}

/** One clip for every action and direction of a generated sheet. */
export function generatedClips(
  { assetId, slug, name, actions = GENERATED_CHARACTER_ACTIONS }: Omit<ClipRequest<unknown>, "design">,
  kind: FigureKind,
): AnimationClip[] {
  const clipOf = (action: GeneratedAction, direction: VisualDirection): AnimationClip => ({
    id: `${slug}.${action.id}.${DIRECTION_ABBREVIATIONS[direction]}`,
    name: `${name} — ${action.name} (${direction})`,
    assetId,
    action: action.id,
    direction,
    frames: Array.from({ length: action.frames }, (_, index) => ({
      frame: characterCellIndex(action.id, direction, index, actions),
      durationMs: action.frameDurationMs,
      attachments: kind.attachments(direction, action.id, index, action.frames),
      boxes: [
        ...kind.bodyBoxes(),
        ...(action.activeFrames?.includes(index) ? [kind.attackBox(direction)] : []),
      ],
      events: kind.hasFootsteps && action.footstepFrames?.includes(index) ? [{ type: "footstep" }] : [],
    })),
    loop: action.loop,
    holdFinalFrame: action.holdFinalFrame ?? false,
    movementLock: action.movementLock ?? false,
    rotationLock: true,
    interruptible: action.interruptible ?? true,
    ...attackTiming(action),
    endBehavior: action.endBehavior ?? (action.loop ? "hold" : "idle"),
    tags: [...kind.tags, action.id, direction],
  });
  // All directions of one action come before the next action, so ten actions give 80 clips.
  return actions.flatMap((action) => ENGINE_DIRECTIONS_8.map((direction) => clipOf(action, direction)));
}
