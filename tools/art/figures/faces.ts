import type { Rgba } from "@halvane/shared/library/pictures/colors";
import { INK, RAMPS } from "../drawing/palette";
import { type FaceDrawings, FRONT, QUARTER, SIDE, SLITS } from "./face-drawings";
import type { Figure } from "./figure";
import { fallenHeading, type Heading } from "./heading";
import type { Stamp, View } from "./render/part";
import { project } from "./solid/camera";

/** The far side of a head has no face. */
const VIEWS: Readonly<Partial<Record<Heading, 0 | 1 | 2>>> = { 0: 0, 1: 1, 2: 2, 6: 2, 7: 1 };
export const FACES: readonly FaceDrawings[] = [FRONT, QUARTER, SIDE];
const WIDTH = 16;

const mirrored = (rows: readonly string[]) => rows.map((row) => [...row].reverse().join(""));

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

/** Faces are placed by hand, pixel for pixel, one drawing a view. A lying face turns with the head. */
export function faceStamps(figure: Figure, heading: Heading, view: Omit<View, "zoom">): readonly Stamp[] {
  const { look, pose, head } = figure;
  const facing = pose.fall ? fallenHeading(heading) : heading;
  const angle = VIEWS[facing];
  if (angle === undefined) return [];
  const drawings = look.hasSlitEyes ? SLITS[angle]! : (look.faces ?? FACES)[angle]!;
  let rows = (drawings[pose.eyes] ?? drawings.open).map((row) => row.padEnd(WIDTH, "."));
  if (facing === 1 || facing === 2) rows = mirrored(rows);
  const [right, up] = project(head.origin);
  const x = view.originX + Math.round(right * look.zoom) - WIDTH / 2;
  let y = view.originY - Math.round(up * look.zoom) - 1;
  if (pose.fall > 30) {
    const empty = ".".repeat(WIDTH);
    const square = [...Array<string>(7).fill(empty), ...rows, ...Array<string>(WIDTH).fill(empty)].slice(
      0,
      WIDTH,
    );
    const [acrossScreen, upScreen] = project(head.y);
    const isSideways = Math.abs(acrossScreen) > Math.abs(upScreen);
    rows = [...quarterTurns(square, isSideways ? (acrossScreen > 0 ? 1 : 3) : 0)];
    y -= 7;
  }
  return [{ x, y, rows, colors: faceColors(figure), onParts: ["face", "helm"] }];
}
