/*
 * Describes three sprite sheets as assets and cuts them into animation clips. The sheet ids tie
 * everything together: they pick the recorded facts about each picture, name the asset and tell
 * each clip where its frames come from. A furnishing's position in the list of names is also its
 * frame number, so reordering that list without redrawing the sheet would show the wrong pieces.
 */
import type { AnimationBox, AnimationClip } from "../../../model/animations";
import type { Asset } from "../../../model/assets";
import { humanize } from "../../../text/humanize";
import { CURRENT_ART_LICENSE_ID } from "../../original-license";
import { CURRENT_ART_TAGS, originalPicture } from "../../original-picture";
import { castFrame, type FrameSize } from "../../starter/figures/cast";
import { rectangleBox } from "../../starter/figures/cast-geometry";
import figurePictures from "../../starter/pictures/figures.json";
import { SPRITE_SHEET_COLUMNS } from "../../starter/pictures/starter-sizes";
import terrainPictures from "../../starter/pictures/terrain.json";
import { FURNISHING_FRAME, RELIEVED_TIMES, SEAL_FRAME, SEAL_OPENING_FRAMES } from "./frames";
import { FURNISHING_NAMES } from "./pieces";

/** Pictures used only in the sample game: its furniture, the Warden's seal, and the relieved Warden. */
export const FURNISHING_SHEET = "asset-object-furnishings";
export const SEAL_SHEET = "asset-object-grave-seal";
export const RELIEVED_SHEET = "asset-sprite-grave_warden-relieved";

/**
 * The keys of this table are also the only ids that `sheet` accepts, so a new sheet needs an entry
 * here first.
 */
const FACTS = {
  [FURNISHING_SHEET]: terrainPictures[FURNISHING_SHEET],
  [SEAL_SHEET]: terrainPictures[SEAL_SHEET],
  [RELIEVED_SHEET]: figurePictures[RELIEVED_SHEET],
};

/**
 * The grid follows from the picture's size, so width and height must be whole multiples of the
 * frame's. The file path drops the id's prefix: "asset-object-grave-seal" becomes
 * "object-grave-seal.png".
 */
function sheet(id: keyof typeof FACTS, name: string, frame: FrameSize): Asset {
  const facts = FACTS[id];
  return originalPicture(
    {
      id,
      name,
      category: "sprites",
      path: `assets/renaissance/${id.replace("asset-", "")}.png`,
      tags: [id === RELIEVED_SHEET ? "character" : "object", "starter-art", ...CURRENT_ART_TAGS],
    },
    {
      ...facts,
      ...frame,
      columns: facts.width / frame.frameWidth,
      rows: facts.height / frame.frameHeight,
      transparentExpected: true,
      licenseId: CURRENT_ART_LICENSE_ID,
      role: "sprite-sheet",
    },
  );
}

export const createSampleAssets = (): Asset[] => [
  sheet(FURNISHING_SHEET, "Furnishings", FURNISHING_FRAME),
  sheet(SEAL_SHEET, "Grave Warden’s Seal", SEAL_FRAME),
  sheet(RELIEVED_SHEET, "Grave Warden Relieved", castFrame("grave_warden")),
];

/**
 * The runtime uses the body box of the idle clip for collisions, so it covers only the cells at the object's base.
 */
const bodyOf = (left: number, width: number): AnimationBox[] => [
  rectangleBox("body", "body", [left, -8, width, 14]),
];

/**
 * Takes `frames` consecutive frames from `firstFrame` on, 150 ms each. Only "idle" loops; other
 * actions stop on their last frame, which keeps the seal open after "opening". The id drops only
 * an "asset-object-" prefix: the seal gives "grave-seal.opening.s", while the relieved Warden's
 * clips keep the full sheet id.
 */
const clip = (
  assetId: string,
  action: string,
  firstFrame: number,
  frames = 1,
  boxes: AnimationBox[] = [],
): AnimationClip => ({
  id: `${assetId.replace("asset-object-", "")}.${action}.s`,
  name: `${humanize(action)} (south)`,
  assetId,
  action,
  direction: "south",
  frames: Array.from({ length: frames }, (_, index) => ({
    frame: firstFrame + index,
    durationMs: 150,
    attachments: [],
    boxes,
    events: [],
  })),
  loop: action === "idle",
  holdFinalFrame: true,
  movementLock: false,
  rotationLock: true,
  interruptible: true,
  cancelWindows: [],
  endBehavior: "hold",
  tags: ["object", action, "south", "starter-art", "renaissance"],
});

/**
 * Replaces the even 150 ms with one duration per frame. `times` needs an entry for every frame,
 * because a missing one would pass the type check as undefined. The Warden's five frames take 1900
 * + 700 + 180 + 700 + 400 = 3880 ms.
 */
const timed = (made: AnimationClip, times: readonly number[]): AnimationClip => ({
  ...made,
  frames: made.frames.map((frame, index) => ({ ...frame, durationMs: times[index]! })),
});

/** One clip per piece, with the piece's name as its action. Events choose the piece by their `animationAction`. */
export const createSampleClips = (): AnimationClip[] => [
  ...FURNISHING_NAMES.map((name, frame) => clip(FURNISHING_SHEET, name, frame)),
  clip(FURNISHING_SHEET, "idle", 0, 1, bodyOf(0, 28)),
  clip(SEAL_SHEET, "idle", 0, 1, bodyOf(16, 60)),
  clip(SEAL_SHEET, "closed", 0),
  clip(SEAL_SHEET, "opening", SPRITE_SHEET_COLUMNS, SEAL_OPENING_FRAMES),
  clip(RELIEVED_SHEET, "idle", RELIEVED_TIMES.length - 1, 1, bodyOf(0, 40)),
  timed(clip(RELIEVED_SHEET, "sit-down", 0, RELIEVED_TIMES.length), RELIEVED_TIMES),
];
