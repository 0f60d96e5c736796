/*
 * Computes where the hands of each cast member are in every cell of every sheet, and saves the
 * result as a JSON table. `writeHandTable` lists the sheets, `handsOf` walks through their
 * headings and frames, and `handsIn` poses the figure with the same `posePerson` that drawing
 * uses, so the table matches the pictures. It has to run again after a change to poses or looks.
 */
import { writeFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { HERO_WEAPON_ACTIONS, ILLUSTRATED_CAST } from "@halvane/shared/content/starter/figures/cast";
import { wholePixels } from "@halvane/shared/content/starter/figures/whole-pixels";
import { BEASTS } from "./beasts";
import { HEROES } from "./cast";
import { ENEMIES, ENEMY_ACTIONS, wardenLook } from "./enemies";
import type { Look } from "./figure";
import { HEADINGS, type Heading } from "./heading";
import { posePerson } from "./person";
import { ACTIONS } from "./poses/actions";
import { type Beast, mouthOf } from "./quadruped";
import { project } from "./solid/camera";
import type { Vector } from "./solid/vectors";

const TABLE = fileURLToPath(
  new URL("../../../packages/shared/src/content/starter/pictures/hands.json", import.meta.url),
);

const LOOKS: Readonly<Record<string, Look>> = { ...HEROES, ...ENEMIES };

function placeInPixels(hand: Vector, zoom: number): string {
  // `up` is negated because y grows downward in the picture.
  const [right, up] = project(hand);
  return `${wholePixels(right * zoom)},${wholePixels(-up * zoom)}`;
}

/** Positions of the right and the left hand, in pixels from the feet. */
function handsIn(key: string, action: string, frame: number, count: number, heading: Heading): string {
  const beast = (BEASTS as Readonly<Record<string, Beast>>)[key];
  if (beast) {
    const mouth = placeInPixels(mouthOf(beast, action, frame, count, heading), 1);
    // A beast has no hands, so its mouth fills both places and the format stays the same.
    return `${mouth},${mouth}`;
  }
  const look = key === "grave_warden" ? wardenLook(action, frame, count) : LOOKS[key]!;
  // An enemy's own actions replace `ACTIONS` completely. An action that is missing there isn't
  // looked up in `ACTIONS`, and the call throws.
  const { hands } = posePerson(
    look,
    (ENEMY_ACTIONS[key] ?? ACTIONS)[action]!(frame, count),
    heading,
    action,
  ).figure;
  return `${placeInPixels(hands.right, look.zoom)},${placeInPixels(hands.left, look.zoom)}`;
}

/** All cells of a sheet in reading order, each as "x,y,x,y". */
const handsOf = (key: string, action: string, count: number): string =>
  HEADINGS.flatMap((heading) =>
    Array.from({ length: count }, (_, frame) => handsIn(key, action, frame, count, heading)),
  ).join(" ");

/** Writes the hand positions of the whole cast. Clips use this table for their attachment points. */
export function writeHandTable(): void {
  const sheets = ILLUSTRATED_CAST.flatMap(({ key, actions }) =>
    Object.entries(actions).map(([action, count]) => ({ key, action, count })),
  );
  for (const { action } of HERO_WEAPON_ACTIONS) sheets.push({ key: "tobble", action, count: 4 });
  // Each sheet has eight headings, so four frames give 32 entries. If a key occurs twice, the
  // later sheet wins.
  const table = Object.fromEntries(
    sheets.map(({ key, action, count }) => [`${key}-${action}`, handsOf(key, action, count)]),
  );
  writeFileSync(TABLE, `${JSON.stringify(table, null, 2)}\n`);
}
