/*
 * Draws the banner object in four variants, one per genre. Each takes a stage with a middle and a
 * ground line, builds upwards from there and uses the look's phase for movement. The two cloth
 * banners share one helper that asks a callback for the paint and shade of each pixel, while the
 * awning and the screen compute their own motion.
 */
import type { Paint } from "../../drawing/paints";
import { corners } from "../../terrain/corners";
import type { Surface } from "../../terrain/surface";
import { post, writing } from "./joinery";
import { type DrawObject, type ObjectShape, stageOf, sway } from "./object-look";

/** A cloth that hangs from its upper edge. It moves in the wind, more at the bottom than at the top. */
function cloth(
  thing: Surface,
  {
    left,
    top,
    width,
    height,
    phase,
  }: { left: number; top: number; width: number; height: number; phase: number },
  paint: (x: number, y: number) => readonly [Paint, number] | null,
): void {
  for (let y = 0; y < height; y++) {
    const share = y / height;
    // The top row has a share of 0 and never moves. In a cloth 36 high, row 27 has a share of
    // 0.75, so a sway of 1 shifts it by 2 pixels.
    const shift = Math.round(sway(phase, -share * 0.5) * share * 3);
    for (let x = 0; x < width; x++) {
      const pixel = paint(x, y);
      // Lightens or darkens a pixel by one step, so folds travel across the cloth along with the
      // sway.
      const fold =
        sway(phase, -share * 0.5 + x / width) > 0.5
          ? 1
          : sway(phase, -share * 0.5 + x / width) < -0.6
            ? -1
            : 0;
      // The pattern is looked up at the unshifted position, so it moves with the cloth. A `null`
      // pixel leaves a gap, and the shade never falls below 1.
      if (pixel) thing.put(left + x + shift, top + y, pixel[0], Math.max(1, pixel[1] + fold));
    }
  }
}

const CREST = [
  ".5...5...5.",
  ".55.555.55.",
  ".555555555.",
  "..5555555..",
  "..5555555..",
  "...........",
  "..5555555..",
];
/**
 * Positions outside the grid count as empty, so callers can subtract an offset without checking
 * the range.
 */
const has = (rows: readonly string[], x: number, y: number) => /\d/.test(rows[y]?.[x] ?? "");

/** A forked banner on a pole with a cross-bar. */
const guildBanner: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  post(thing, middle - 2, ground - 54, ground, "oak");
  thing
    .rect(middle - 16, ground - 51, 32, 3, "oak", (_, j) => [5, 3, 1][j])
    .ball(middle, ground - 55, 3, 3, look.accent, 5)
    .rect(middle - 6, ground - 3, 12, 3, "iron", (_, j) => [5, 3, 1][j]);
  cloth(thing, { left: middle - 13, top: ground - 48, width: 26, height: 36, phase: look.phase }, (x, y) => {
    // Cuts the fork from the lower edge. In row 29 the limit is 5, which removes columns 8 to 17.
    if (y > 25 && Math.abs(x - 12.5) < (y - 25) * 1.25) return null;
    // The same slope starts two rows earlier and is one wider, which leaves a trim along the cut.
    // In row 29 it colors columns 5 to 7 and 18 to 20. The cut has to be tested first, or the trim
    // would fill it.
    if (x < 2 || x > 23 || y === 0 || (y > 23 && Math.abs(x - 12.5) < (y - 23) * 1.25 + 1))
      return [look.accent, 4];
    return has(CREST, x - 7, y - 9) ? [look.accent, 5] : [look.body, x < 9 ? 4 : x < 18 ? 3 : 2];
  });
  return thing.outline().contact(middle + 2, ground, 9, 3);
};

/** A striped awning above a shop window, with a fluttering edge. */
const awning: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  const [left, top, width] = [middle - 15, ground - 59, 30];
  const striped = (x: number): Paint => (Math.floor(x / 6) % 2 ? look.accent : look.body);
  thing.rect(left, top, width, 3, "iron", (_, j) => [5, 4, 1][j]);
  for (let x = 0; x < width; x++) {
    thing.rect(left + x, top + 3, 1, 6, striped(x), (_, j) =>
      j < 1 ? 3 : x > width - 5 ? 3 : j < 4 ? 4 : 5,
    );
    // Gives each stripe of 6 columns a rounded end: without sway, its outer columns hang 2 pixels
    // and its inner ones 3.
    const drop = 2 + Math.round(Math.sin(((x % 6) / 5) * Math.PI) + sway(look.phase, x / 30) * 0.8);
    thing.rect(left + x, top + 9, 1, drop, striped(x), (_, j) => (j === 0 ? 2 : 3));
  }
  return thing.outline();
};

/** A sheet with a painted fist, tied between two stakes. */
const commonsBanner: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  post(thing, middle - 21, ground - 50, ground, "bark", 3);
  post(thing, middle + 18, ground - 47, ground, "bark", 3);
  const hand = [
    "..55.55.55..",
    "..55.55.55..",
    ".55555555555",
    ".55555555555",
    ".5555555555.",
    "..55555555..",
    "...555555...",
    "...555555...",
    "...555555...",
  ];
  cloth(thing, { left: middle - 17, top: ground - 46, width: 34, height: 25, phase: look.phase }, (x, y) => {
    // Frays the last rows. In row 22, column 0 gives 66 % 11 = 0 and is dropped, while column 1
    // gives 7 and stays.
    if (y > 21 && (x * 7 + y * 3) % 11 < 5) return null;
    // Tested before the rust patches, so the hand stays whole where they would overlap.
    if (has(hand, x - 11, y - 6)) return [look.accent, 5];
    return (x > 23 && x < 31 && y > 14 && y < 21) || (x < 7 && y < 6)
      ? ["rust", 3]
      : [look.body, (x * 3 + y) % 17 === 0 ? 2 : x < 12 ? 4 : 3];
  });
  thing.outline();
  // The ties come after the outline, so they get none themselves. Heights are measured up from the
  // ground.
  for (const [x, y] of corners("-19,46 15,45 -19,24 15,24"))
    thing.line(middle + x, ground - y, middle + x + 3, ground - y, "sand", 5);
  return thing.contact(middle, ground, 21, 2);
};

/** A thin screen with running lines of light. */
const crewBanner: DrawObject = (look) => {
  const { thing, middle, ground } = stageOf(look);
  thing
    .rect(middle - 14, ground - 4, 28, 4, "panel", (i, j) => (j === 0 ? 6 : j === 3 ? 0 : i > 20 ? 2 : 4))
    .rect(middle - 14, ground - 54, 28, 4, "panel", (i, j) => (j === 0 ? 6 : j === 3 ? 1 : i > 20 ? 2 : 4));
  for (const x of [middle - 14, middle + 12]) thing.rect(x, ground - 50, 2, 46, "panel", (i) => (i ? 1 : 5));
  const ship = [
    "....5....",
    "...555...",
    "...555...",
    "..55555..",
    ".5555555.",
    "555.5.555",
    "55..5..55",
    "5...5...5",
  ];
  // The stripes repeat every 12 rows, so a phase of 1 looks like a phase of 0 and the loop has no
  // jump. A phase of 0.25 moves them up by 3.
  const run = Math.round(look.phase * 12);
  thing
    .rect(middle - 12, ground - 50, 24, 46, look.body, (i, j) =>
      (j + run) % 12 < 2 ? 5 : i < 3 ? 4 : i > 19 ? 2 : 3,
    )
    .outline();
  // Stamped after the outline and over the moving stripes, so the emblem stands still.
  thing
    .stamp(middle - 4, ground - 41, ship, look.accent)
    .stamp(middle - 6, ground - 29, ["5555555555555"], look.accent);
  writing(thing, middle - 7, ground - 25, [14, 10, 12, 7], look.accent, 4);
  return thing.rect(middle - 8, ground - 3, 16, 1, look.accent, 6).contact(middle + 2, ground, 16, 3);
};

export const BANNER: ObjectShape = {
  fantasy: guildBanner,
  modern: awning,
  "post-apocalyptic": commonsBanner,
  "sci-fi": crewBanner,
};
