/*
 * Builds the knight's animation clips, one for each action in each of eight directions. For each
 * frame, the clips combine a cell of the sheet with attachment points, body and blade boxes, and
 * events. The hit boxes and the sword hand come from the same blade calculation, so they stay
 * aligned. The power strike and the shield bash are made last, as copies of the finished attack
 * clips with new timing.
 */
import type { AnimationBox, AnimationClip, AnimationFrame, AttachmentPoint } from "../../../model/animations";
import {
  DIRECTION_ABBREVIATIONS,
  directionVector8,
  ENGINE_DIRECTIONS_8,
  type VisualDirection,
} from "../../../model/directions";
import {
  characterCellIndex,
  characterSheetLayout,
  GENERATED_CHARACTER_ACTIONS,
  type GeneratedAction,
} from "../../designs/people/generated-sheet";
import { humanoidBodyBoxes } from "../../starter/figures/starter-clips";
import { wholePixels } from "../../starter/figures/whole-pixels";
import { packCharacterSheetAssetId, packCharacterSlug } from "../pack-paths";

const ASSET_ID = packCharacterSheetAssetId("fantasy", "knight");
const SLUG = packCharacterSlug("fantasy", "knight");

/**
 * The active frames must match the whirlwind's keys in BLADE_TURNS, because the hit boxes come
 * from that table. Frame 0 is the startup and frame 9 the recovery, and the whole move takes 10 *
 * 50 = 500 ms.
 */
const WHIRLWIND: GeneratedAction = {
  id: "whirlwind",
  name: "Whirlwind",
  frames: 10,
  frameDurationMs: 50,
  loop: false,
  movementLock: true,
  interruptible: false,
  activeFrames: [1, 2, 3, 4, 5, 6, 7, 8],
};
/** The whirlwind's frames are stored in sequence below the rows of the regular grid. */
const WHIRLWIND_ROW = ENGINE_DIRECTIONS_8.length;

/** Angle in degrees between the blade and the knight's facing, for each frame that hits. */
const BLADE_TURNS: Readonly<Record<string, Readonly<Record<number, number>>>> = {
  attack: { 1: -25, 2: 20 },
  whirlwind: { 1: 0, 2: 45, 3: 90, 4: 135, 5: 180, 6: 225, 7: 270, 8: 315 },
};
/** Shape of the blade, in pixels from the center of the body. The sheet is drawn with the same values. */
const BLADE = { hand: 9, to: 34, step: 5, radius: 3, height: 16, flattened: 0.75 } as const;

/**
 * Offsets in pixels from the feet. Y grows downwards, so points above the ground are negative.
 */
const STANDING: readonly AttachmentPoint[] = [
  { id: "head", x: 0, y: -34 },
  { id: "chest", x: 0, y: -22 },
  { id: "center", x: 0, y: -18 },
  { id: "head-top", x: 0, y: -42 },
  { id: "feet", x: 0, y: 0 },
  { id: "shadow", x: 0, y: -2 },
];

/**
 * Pixels moved in each frame of the dodge, 42 in total, with most of the distance in the middle
 * frame.
 */
const DODGE_STRIDES = [6, 30, 6] as const;
const SHOWN_RUN_FRAMES = 4;
const RUN_FOOTSTEPS = [0, 2];

/** Returns the point on the blade at this distance from the body, or undefined if the frame doesn't hit. */
function knightBlade(
  action: string,
  direction: VisualDirection,
  frame: number,
  distance: number,
): { x: number; y: number } | undefined {
  const turn = BLADE_TURNS[action]?.[frame];
  // Compares with undefined, because a turn of 0 is a real hit: the whirlwind's first active frame
  // points straight ahead.
  if (turn === undefined) return undefined;
  // Y points down, so a growing turn goes clockwise on the screen. Facing east with a turn of 45
  // and a distance of 9, the point is x = 6.4 and y = 4.8 - 16 = -11.2, which gives (6, -11).
  const angle = ((directionVector8(direction).angleDegrees + turn) * Math.PI) / 180;
  return {
    x: wholePixels(Math.cos(angle) * distance),
    y: wholePixels(Math.sin(angle) * distance * BLADE.flattened - BLADE.height),
  };
}

/**
 * Covers the blade with a row of circles at distances 9, 14, 19, 24, 29 and 34, named blade-0 to
 * blade-5 from the hand to the tip.
 */
function bladeBoxes(action: string, direction: VisualDirection, frame: number): AnimationBox[] {
  const boxes: AnimationBox[] = [];
  for (let distance: number = BLADE.hand; distance <= BLADE.to; distance += BLADE.step) {
    const place = knightBlade(action, direction, frame, distance);
    // Whether a frame hits doesn't depend on the distance, so the first miss means that the frame
    // has no boxes.
    if (!place) break;
    boxes.push({
      id: `blade-${boxes.length}`,
      kind: "attack",
      shape: { shape: "circle", ...place, radius: BLADE.radius },
      damageMultiplier: 1,
    });
  }
  return boxes;
}

/**
 * On a frame that hits, the hand sits at the inner end of the blade. A cast raises it to about 30
 * pixels above the feet, and the spell starts from the same point. Other frames add no hand.
 */
function hands(action: string, direction: VisualDirection, frame: number): AttachmentPoint[] {
  const onBlade = knightBlade(action, direction, frame, BLADE.hand);
  if (onBlade) return [{ id: "main-hand", ...onBlade }];
  if (action !== "cast") return [];
  const { x, y } = directionVector8(direction);
  const raised = { x: wholePixels(x * 8), y: wholePixels(y * 4 - 30) };
  return [
    { id: "main-hand", ...raised },
    { id: "spell-origin", ...raised },
  ];
}

function dodgeEvents(direction: VisualDirection, frame: number): AnimationFrame["events"] {
  const { x, y } = directionVector8(direction);
  const stride = DODGE_STRIDES[frame] ?? 0;
  // Rounds to three decimals. Adding 0 turns a negative zero into a plain zero.
  const component = (part: number) => Math.round(part * stride * 1000) / 1000 + 0;
  // The foot lands on the last stride, so the footstep comes with frame 2.
  return [
    { type: "movement", x: component(x), y: component(y) },
    ...(frame === DODGE_STRIDES.length - 1 ? [{ type: "footstep" } as const] : []),
  ];
}

function cellOf(action: GeneratedAction, direction: VisualDirection, frame: number): number {
  // Compares the object itself, so the WHIRLWIND constant must be passed on without being copied.
  if (action !== WHIRLWIND) return characterCellIndex(action.id, direction, frame);
  const before = ENGINE_DIRECTIONS_8.indexOf(direction) * WHIRLWIND.frames;
  // The index runs on through the strip: 8 directions of 10 frames need 80 cells, more than one
  // row holds, so a direction can continue on the next row.
  return WHIRLWIND_ROW * characterSheetLayout().columns + before + frame;
}

function framesOf(action: GeneratedAction, direction: VisualDirection): AnimationFrame[] {
  const { id, frames, frameDurationMs, footstepFrames } = action;
  // The standing points are cloned, so that no two frames share the same objects.
  return Array.from({ length: frames }, (_, frame) => ({
    frame: cellOf(action, direction, frame),
    durationMs: frameDurationMs,
    attachments: [...structuredClone(STANDING), ...hands(id, direction, frame)],
    boxes: [...humanoidBodyBoxes(), ...bladeBoxes(id, direction, frame)],
    events:
      id === "dodge"
        ? dodgeEvents(direction, frame)
        : footstepFrames?.includes(frame)
          ? [{ type: "footstep" }]
          : [],
  }));
}

/**
 * Phases are added only for actions with active frames: frame 0 is the startup and the last frame
 * the recovery. Only the attack gets a cancel window, on its last frame. Without an end behavior
 * of its own, a looping action holds and any other returns to idle.
 */
function clipOf(action: GeneratedAction, direction: VisualDirection): AnimationClip {
  const { id, name, loop, activeFrames = [] } = action;
  const isWhirlwind = action === WHIRLWIND;
  const last = action.frames - 1;
  return {
    id: `${SLUG}.${id}.${DIRECTION_ABBREVIATIONS[direction]}`,
    name: `Knight — ${name} (${direction})`,
    assetId: ASSET_ID,
    action: id,
    direction,
    frames: framesOf(action, direction),
    loop,
    holdFinalFrame: action.holdFinalFrame ?? false,
    movementLock: action.movementLock ?? false,
    rotationLock: true,
    interruptible: action.interruptible ?? true,
    ...(activeFrames.length > 0 && {
      phases: { startupFrames: [0], activeFrames: [...activeFrames], recoveryFrames: [last] },
    }),
    cancelWindows: id === "attack" ? [{ startFrame: last, endFrame: last }] : [],
    endBehavior: action.endBehavior ?? (loop ? "hold" : "idle"),
    tags: [isWhirlwind ? "attack" : id, direction, "renaissance", "original-posed-animation"],
  };
}

/** Skills that reuse the attack's frames with their own timing. */
const LIKE_ATTACK = [
  { action: "power-strike", name: "Power Strike", durationsMs: [220, 70, 90, 180] },
  { action: "shield-bash", name: "Shield Bash", durationsMs: [110, 70, 80, 120] },
] as const;

/** The clips of the knight's sheet, whose frames are larger than those of other generated characters. */
export function knightClips(): AnimationClip[] {
  // The run is cut to its first four frames, with footsteps on frames 0 and 2. The spread makes a
  // copy, so the shared action list stays unchanged.
  const shown = GENERATED_CHARACTER_ACTIONS.map((action) =>
    action.id === "run" ? { ...action, frames: SHOWN_RUN_FRAMES, footstepFrames: RUN_FOOTSTEPS } : action,
  );
  const clips = [...shown, WHIRLWIND].flatMap((action) =>
    ENGINE_DIRECTIONS_8.map((direction) => clipOf(action, direction)),
  );
  const attacks = clips.filter(({ action }) => action === "attack");
  // The copies keep the attack's cells, boxes, phases, cancel window and tags. Only the id, name,
  // action and durations change, so "fantasy-knight.attack.e" becomes
  // "fantasy-knight.power-strike.e". Each list of durations needs one entry for each frame of the
  // attack.
  const attackSkills = LIKE_ATTACK.flatMap(({ action, name, durationsMs }) =>
    structuredClone(attacks).map((clip) => ({
      ...clip,
      id: clip.id.replace(".attack.", `.${action}.`),
      name: clip.name.replace("Attack", name),
      action,
      frames: clip.frames.map((frame, index) => ({ ...frame, durationMs: durationsMs[index]! })),
    })),
  );
  return [...clips, ...attackSkills];
}
