import type { CharacterDesign } from "@halvane/shared/content/designs/people/character-design";
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { cropPicture, pastePicture } from "../../drawing/picture";
import { HEADINGS, type Heading } from "../../figures/heading";
import { drawPerson } from "../../figures/person";
import { ACTIONS } from "../../figures/poses/actions";
import { run } from "../../figures/poses/gaits";
import { type Action, pose } from "../../figures/poses/pose";
import type { DrawFrame } from "../../figures/sheets";
import { drawSheet } from "../../figures/sheets";
import { sword } from "../../figures/wardrobe/weapons";
import { colorDrawing } from "../colors";
import { drawGeneratedSheet, type SheetGrid } from "../sheet";
import { characterColors } from "./colors";
import { lookOf } from "./design-look";
import type { Role } from "./roles";

/**
 * Outer radius of the blade's arc. The tip of the blade is 34 pixels from the center of the body, as in the game's
 * hit boxes.
 */
const REACH = 36;
const BLADE = sword({ length: 27, width: 1.6 });

const LUNGE = pose({
  bob: -1,
  forward: 1,
  leftHand: [8, 6, -3],
  leftFoot: [3.4, 0, 5],
  rightFoot: [-3.8, 0, -5],
  lift: 0.8,
});

/** A cut with the blade at this angle to the right of straight ahead, in degrees. `from` is the start of its arc. */
function cutAt(degrees: number, from: number) {
  const angle = (degrees * Math.PI) / 180;
  const [x, z] = [-Math.sin(angle), Math.cos(angle)];
  return pose({ rightHand: [x * 10, 6, z * 10], blade: [x, 0, z], arc: { from, to: 4 - degrees } }, LUNGE);
}

const attack: Action = (frame) =>
  [
    pose(
      {
        bob: -3,
        forward: -3,
        twist: 34,
        lean: -10,
        rightHand: [6, 12, 6],
        blade: [0.66, 0.6, -0.5],
        leftHand: [9, 5, -4],
      },
      LUNGE,
    ),
    cutAt(-25, 110),
    cutAt(20, 62),
    pose({ twist: -24, rightHand: [-10, 5, 3], blade: [-0.9, -0.1, 0.3], leftHand: [6, 6, 6] }, LUNGE),
  ][frame]!;

const SPIN_FRAMES = 10;
/** The poses of a spin hardly change, because the whole figure is rotated instead. */
const spin: Action = (frame) => {
  if (frame === 0) return pose({ bob: -4, twist: 40, rightHand: [5, 8, 6], blade: [0.9, 0.2, 0.2] }, LUNGE);
  if (frame === SPIN_FRAMES - 1) return attack(3, 4);
  return pose({ bob: frame % 2 ? 0 : 1, sway: 1, arc: { from: 130, to: 2 } }, cutAt(0, 130));
};
const turnOf = (frame: number) => (frame > 0 && frame < SPIN_FRAMES - 1 ? frame - 1 : 0);

const WHIRLWIND = "whirlwind";
const SHOWN_RUN_FRAMES = 4;

/** The sheet of a fighter with a long blade: the default actions, and a whirlwind below them. */
export function bladeMasterSheet(design: CharacterDesign, role: Role, grid: SheetGrid): ImageBuffer {
  const look = {
    ...lookOf(design, role),
    reach: REACH,
    stride: 1,
    setBack: 0,
    ready: undefined,
    weapon: (action: string) => (/^(cast|defeat|interact|dodge)$/.test(action) ? undefined : BLADE),
  };
  const actions: Readonly<Record<string, Action>> = {
    ...ACTIONS,
    run: (frame) => run(frame % SHOWN_RUN_FRAMES, SHOWN_RUN_FRAMES),
    attack,
    [WHIRLWIND]: spin,
  };
  const draw: DrawFrame = (action, frame, count, heading, view) => {
    const turned =
      action === WHIRLWIND ? (((heading + turnOf(frame)) % HEADINGS.length) as Heading) : heading;
    return drawPerson(look, action, frame, count, turned, view, actions);
  };
  const sheet = drawGeneratedSheet(draw, grid);
  const { frameWidth, frameHeight, columns } = grid;
  const spins = drawSheet(draw, { [WHIRLWIND]: SPIN_FRAMES }, grid);
  // Unlike the default actions, the whirlwind is one sequence that continues in the next row.
  for (let cell = 0; cell < HEADINGS.length * SPIN_FRAMES; cell++) {
    const frame = cropPicture(
      spins,
      (cell % SPIN_FRAMES) * frameWidth,
      Math.floor(cell / SPIN_FRAMES) * frameHeight,
      frameWidth,
      frameHeight,
    );
    const row = HEADINGS.length + Math.floor(cell / columns);
    pastePicture(sheet, frame, (cell % columns) * frameWidth, row * frameHeight);
  }
  return colorDrawing(sheet, characterColors(design));
}
