/*
 * Turns a figure's hand-drawn face into a stamp of pixels for the renderer. `faceStamps` first
 * chooses a view: from the projected head while rolling, otherwise from the heading. It then picks
 * the drawing for the mood, pads it, mirrors it for faces that look left, and rotates it for a
 * rolling or fallen body. Without a visible face, it returns no stamps.
 */
import type { Rgba } from "@halvane/shared/pixels/colors";
import { INK, RAMPS } from "../drawing/palette";
import { type FaceDrawings, FRONT, QUARTER, SIDE, SLITS } from "./face-drawings";
import type { Figure } from "./figure";
import { fallenHeading, type Heading } from "./heading";
import type { Stamp, View } from "./render/part";
import { project } from "./solid/camera";

/** The index in `FACES` for each heading. From behind, no face is visible. */
const VIEWS: Readonly<Partial<Record<Heading, 0 | 1 | 2>>> = { 0: 0, 1: 1, 2: 2, 6: 2, 7: 1 };
export const FACES: readonly FaceDrawings[] = [FRONT, QUARTER, SIDE];
const WIDTH = 16;

const mirrored = (rows: readonly string[]) => rows.map((row) => [...row].reverse().join(""));

/**
 * Each turn is clockwise: a column, read from bottom to top, becomes a row, so `AB`, `CD` becomes
 * `CA`, `DB`. All rows need the same length, because the first one sets the number of columns.
 */
function quarterTurns(rows: readonly string[], turns: number): readonly string[] {
  if (turns === 0) return rows;
  const turned = [...rows[0]!].map((_, column) =>
    rows
      .map((row) => row[column])
      .reverse()
      .join(""),
  );
  return quarterTurns(turned, turns - 1);
}

function faceColors({ look }: Figure): Readonly<Record<string, Rgba | undefined>> {
  const skin = RAMPS[look.skin];
  const eye = RAMPS[look.eyes];
  return {
    K: INK,
    I: eye[1],
    i: eye[3],
    W: RAMPS.cream[5],
    m: look.hasLashes ? RAMPS.scarlet[2] : skin[1],
    M: skin[0],
    r: skin[2],
    l: look.hasLashes ? INK : undefined,
    L: eye[4],
    f: RAMPS["own-face"][3],
    g: RAMPS[look.glasses ?? "own-accessory"][4],
  };
}

interface FaceView {
  readonly angle: 0 | 1 | 2;
  readonly isMirrored: boolean;
}

function rollingView({ head }: Figure): FaceView | undefined {
  const [lookRight, lookUp, lookToward] = project(head.z);
  const [crownRight, crownUp] = project(head.y);
  // The cross product of the look and crown directions on the screen. It is near 1 if an upright
  // head looks right, near -1 if it looks left and near 0 if it looks at the player, and it stays
  // valid when the head is upside down.
  const along = lookRight * crownUp - lookUp * crownRight;
  if (lookToward < 0.25 && Math.abs(along) < 0.8) return undefined;
  return { angle: Math.abs(along) > 0.8 ? 2 : Math.abs(along) > 0.35 ? 1 : 0, isMirrored: along < 0 };
}

function steadyView({ pose }: Figure, heading: Heading): FaceView | undefined {
  // A fallen body can show a face that is hidden while standing: heading 3 falls to 2 and gets the
  // mirrored side view.
  const facing = pose.fall ? fallenHeading(heading) : heading;
  const angle = VIEWS[facing];
  return angle === undefined ? undefined : { angle, isMirrored: facing === 1 || facing === 2 };
}

/** Rotates a face in steps of 90°, so that its top points toward the top of the head. */
function turnWithHead(rows: readonly string[], { head }: Figure): readonly string[] {
  const empty = ".".repeat(WIDTH);
  const square = [...Array<string>(7).fill(empty), ...rows, ...Array<string>(WIDTH).fill(empty)].slice(
    0,
    WIDTH,
  );
  const [right, up] = project(head.y);
  if (Math.abs(right) > Math.abs(up)) return quarterTurns(square, right > 0 ? 1 : 3);
  return quarterTurns(square, up > 0 ? 0 : 2);
}

/** Returns the pixels of a face. Faces are drawn by hand, one for each view. */
export function faceStamps(figure: Figure, heading: Heading, view: Omit<View, "zoom">): readonly Stamp[] {
  const { look, pose, head } = figure;
  const faceView = pose.roll ? rollingView(figure) : steadyView(figure, heading);
  if (!faceView) return [];
  const drawings = (look.hasSlitEyes ? SLITS : (look.faces ?? FACES))[faceView.angle]!;
  // Padding has to come before mirroring. Unpadded, the slit `....LL....LL` would start at column
  // 0 after the reversal, not at column 4.
  const drawn = (drawings[pose.eyes] ?? drawings.open).map((row) => row.padEnd(WIDTH, "."));
  const rows = faceView.isMirrored ? mirrored(drawn) : drawn;
  const isTurned = pose.fall > 30 || pose.roll > 0;
  const [right, up] = project(head.origin);
  const x = view.originX + Math.round(right * look.zoom) - WIDTH / 2;
  // Both cases put the first face row one pixel above the head's origin: the square starts eight
  // pixels above it and has seven empty rows on top.
  const y = view.originY - Math.round(up * look.zoom) - (isTurned ? WIDTH / 2 : 1);
  return [
    {
      x,
      y,
      rows: isTurned ? turnWithHead(rows, figure) : rows,
      colors: faceColors(figure),
      onParts: ["face", "helm"],
    },
  ];
}
