/*
 * Builds textures for floors, ground and walls as levels of a paint ramp, not as finished colors.
 * Most begin with a flat surface from `plain`, then get shapes or small stamps at points from
 * `scatter`. The number `r` that comes with a point decides its variant, and often its size or
 * tone too. Shapes may start near the right or lower edge and run past it, so the code counts on
 * the surface to continue them on the opposite side.
 */
import type { Paint } from "../drawing/paints";
import { hashUnit, scatter, torusNoise } from "./scatter";
import { Surface } from "./surface";

/**
 * Ground materials are seamless textures: a flat base with a few small stamps at a distance from each other. There is
 * no pixel noise, and stamps are in groups with empty ground between them. Otherwise the repetition would be visible
 * after four tiles.
 */
export const SIDE = 64;

export const plain = (ramp: Paint, level: number, side = SIDE) =>
  new Surface(side, side, true).rect(0, 0, side, side, ramp, level);

/**
 * `r` must be at least 0 and below 1, as 1 would index past the end. With five variants, 0.5 picks
 * index 2.
 */
export const pick = <T>(variants: readonly T[], r: number): T => variants[Math.floor(r * variants.length)]!;

const TUFTS = [
  ["4..4", ".43.", ".22."],
  [".4..", ".4.4", "2.42", ".22."],
  ["4.4", ".2."],
  [".4.", "4.4", ".2."],
  ["44.", ".24", "..2"],
];
const SPRIGS = [["2.2", ".2."], ["4.4"], ["22"]];

export function grass(seed = 1, ramp: Paint = "turf", side = SIDE): Surface {
  const ground = plain(ramp, 3, side);
  // One noise field sorts the stamps: tufts grow above 0.16, sprigs below -0.1, and the range
  // between stays bare. That is what makes the groups and the gaps.
  const drift = torusNoise(side, 16, seed);
  for (const { x, y, r } of scatter(side, side, 7, seed + 1, { ok: (x, y) => drift(x, y) > 0.16 })) {
    ground.stamp(x, y, pick(TUFTS, r), ramp);
  }
  for (const { x, y, r } of scatter(side, side, 15, seed + 2, { ok: (x, y) => drift(x, y) < -0.1 })) {
    ground.stamp(x, y, pick(SPRIGS, r), ramp);
  }
  return ground;
}

/**
 * Made for a base of level 4, so the tips are 5 and the feet 3.
 */
const MEADOW_TUFTS = [["5..5", ".53.", ".33."], ["5.5", ".3."], [".5.", "5.5", ".3."], ["33"]];

/** A lighter kind of grass. */
export function meadow(seed = 21): Surface {
  const ground = plain("turf", 4);
  const drift = torusNoise(SIDE, 16, seed);
  for (const { x, y, r } of scatter(SIDE, SIDE, 8, seed, { ok: (x, y) => drift(x, y) > 0.1 })) {
    ground.stamp(x, y, pick(MEADOW_TUFTS, r), "turf");
  }
  return ground;
}

const PEBBLES = [["54", "22"], ["2"], ["4.", ".2"], ["22", ".2"], [".5", "42"], ["22"]];

export function dirt(seed = 3, ramp: Paint = "dirt", side = SIDE): Surface {
  const ground = plain(ramp, 3, side);
  // Streaks are 3 to 8 pixels wide. With `r` at 0.7 the first row has 7 pixels and the second,
  // shifted by 2, has 6, so it ends one pixel further right.
  for (const { x, y, r } of scatter(side, side, 17, seed + 1, { aspect: 2 })) {
    const width = 3 + Math.floor(r * 6);
    ground.rect(x, y, width, 1, ramp, 4);
    if (r > 0.6) ground.rect(x + 2, y + 1, width - 1, 1, ramp, 4);
  }
  const drift = torusNoise(side, 16, seed);
  for (const { x, y, r } of scatter(side, side, 14, seed + 2, { ok: (x, y) => drift(x, y) > -0.2 })) {
    ground.stamp(x, y, pick(PEBBLES, r), ramp);
  }
  return ground;
}

/** Over four frames, ripples grow, shrink and move by a pixel. */
export function water(frame = 0, seed = 5, ramp: Paint = "water", side = SIDE): Surface {
  const ground = plain(ramp, 3, side);
  // The points don't depend on `frame`, so ripples stay in place between frames, and `r` gives
  // each its own starting phase. With `r` at 0.3, frame 0 is phase 1 and the width is 7 + 3 = 10;
  // frame 1 is phase 2 with 12.
  for (const { x, y, r } of scatter(side, side, 14, seed, { aspect: 2 })) {
    const phase = (frame + Math.floor(r * 4)) % 4;
    const width = [5, 7, 9, 7][phase]! + (Math.floor(r * 13) % 4);
    const left = x - (width >> 1) + (phase > 1 ? 1 : 0);
    const level = r < 0.55 ? 4 : 2;
    ground.rect(left, y, width, 1, ramp, level);
    // The narrowest ripple is 5 wide, which leaves nothing for this second row.
    ground.rect(left + 2, y + 1, width - 5, 1, ramp, level);
    if (level === 4 && r < 0.16) ground.rect(left + 2, y, 3, 1, ramp, 5);
  }
  return ground;
}

/** Maps each 8-pixel square to its stone. Stones drawn by hand look more natural than calculated ones. */
const FLAGSTONES = [
  "AABBBCCC",
  "AABBBCCC",
  "DDDEEFFC",
  "DDDEEFFG",
  "HHIIIFFG",
  "HHIIIJJJ",
  "KKKLLJJJ",
  "KKKLLMMM",
];
const CRACKS = [
  ["1..", ".11", "..2"],
  [".2", "2."],
  ["22.", ".2."],
];

/** `variety` is the share of stones with a different tone. */
export function flagstones(ramp: Paint = "slab", seed = 7, joint = 1, variety = 1): Surface {
  const ground = plain(ramp, 3);
  // Adding 8 before the modulo lets `x` or `y` lie just outside the texture: -1 falls in column 7.
  // Stones at the edge are thus compared with those on the opposite side.
  const stoneAt = (x: number, y: number) => FLAGSTONES[((y >> 3) + 8) % 8]![((x >> 3) + 8) % 8]!;
  for (let y = 0; y < SIDE; y++) {
    for (let x = 0; x < SIDE; x++) {
      const stone = stoneAt(x, y);
      // The hash takes the stone's letter, not the pixel, so a stone has one tone throughout.
      const tone = hashUnit(stone.charCodeAt(0), 1, seed);
      const base = tone < 0.22 * variety ? 2 : tone > 1 - 0.2 * variety ? 4 : 3;
      const ends = (dx: number, dy: number) => stoneAt(x + dx, y + dy) !== stone;
      // Cuts the upper left pixel, and the lower right one just inside the joints, to blunt those
      // corners.
      const corner = (ends(-1, 0) && ends(0, -1)) || (ends(2, 0) && ends(0, 2));
      // Joints are drawn only on a stone's right and lower sides, so neighbors share a single
      // line. They are tested first, or the lighter upper and left edges would break them.
      const level = ends(1, 0) || ends(0, 1) || corner ? joint : ends(0, -1) || ends(-1, 0) ? base + 1 : base;
      ground.put(x, y, ramp, level);
    }
  }
  for (const { x, y, r } of scatter(SIDE, SIDE, 17, seed + 1)) {
    // Since only `r` below 0.6 gets here, picking with it directly would never reach the third
    // crack. `(r * 4) % 1` spreads it over the full range again: 0.3 becomes 0.2.
    if (r < 0.6 && ground.level(x, y) >= 2) ground.stamp(x, y, pick(CRACKS, (r * 4) % 1), ramp);
  }
  return ground;
}

/** Round stones in earth, for roads and courtyards. */
export function cobbles(ramp: Paint = "stone", seed = 13): Surface {
  const ground = plain(ramp, 2);
  for (let row = 0; row < 8; row++) {
    let x = row % 2 ? 4 : 0;
    for (let stone = 0; stone < 6; stone++) {
      // The six widths add up to 64, and a row merely starts at another place in the list, so each
      // row closes exactly at the texture's edge.
      const width = [11, 10, 12, 9, 11, 11][(stone + row * 2) % 6]!;
      const tone = hashUnit(stone, row, seed);
      const base = tone < 0.25 ? 2 : tone > 0.82 ? 4 : 3;
      ground.rect(x, row * 8, width - 1, 7, ramp, (i, j) => {
        const atEnd = i === 0 || i === width - 2;
        // Leaving out the four corner pixels is what rounds the stone.
        if (atEnd && (j === 0 || j === 6)) return null;
        return j === 6 || i === width - 2 ? base - 1 : j === 0 || (i === 0 && j < 5) ? base + 1 : base;
      });
      x += width;
    }
  }
  return ground;
}

const JOINTS = [0, 37, 18, 52, 9, 44, 26, 58, 13, 40, 22, 61];

/**
 * Floorboards: one per row, with offset joints and a single long grain line. `variety` is the share of lighter
 * boards.
 */
export function planks(
  ramp: Paint = "floor",
  seed = 9,
  side = SIDE,
  variety = side === SIDE ? 0.3 : 0,
): Surface {
  // Lighter boards are on by default only at the standard size; other sizes get none unless
  // `variety` is passed.
  const ground = plain(ramp, 3, side);
  for (let row = 0; row < side / 8; row++) {
    const y = row * 8;
    const x = JOINTS[row % JOINTS.length]!;
    const level = hashUnit(row, 4, seed) < variety ? 4 : 3;
    // The board fills its whole row first and the details go on top. Its end seam falls right
    // beside its own light starting edge: with a joint at 37, the seam is at 100, which wraps to
    // 36.
    ground.rect(x, y, side, 8, ramp, level);
    ground.rect(x, y + 7, side, 1, ramp, 1);
    ground.rect(x + side - 1, y, 1, 7, ramp, 1);
    ground.rect(x, y, 1, 7, ramp, level + 1);
    ground.put(x + 2, y + 3, ramp, 1);
    ground.put(x + side - 3, y + 3, ramp, 1);
    const grain = x + 10 + Math.floor(hashUnit(row, 2, seed) * 20);
    const length = 8 + Math.floor(hashUnit(row, 3, seed) * 10);
    ground.rect(grain, y + 2, length, 1, ramp, level - 1);
    // Overlaps the first piece by two pixels one row lower, so the grain steps down instead of
    // running straight.
    ground.rect(grain + length - 2, y + 3, 6, 1, ramp, level - 1);
    if (row % 2) ground.rect(grain + 18, y + 5, 9, 1, ramp, level - 1);
  }
  return ground;
}

/** Square stone tiles, 2 × 2 per map cell. */
export function stoneTiles(ramp: Paint = "slab", seed = 15, side = SIDE): Surface {
  const ground = plain(ramp, 3, side);
  for (let row = 0; row < side / 16; row++) {
    for (let column = 0; column < side / 16; column++) {
      const tone = hashUnit(column, row, seed);
      const base = tone > 0.86 ? 4 : 3;
      // The joint is tested before the light edge, so it stays unbroken where the two meet.
      ground.rect(column * 16, row * 16, 16, 16, ramp, (i, j) =>
        i === 15 || j === 15 ? 2 : i === 0 || j === 0 ? 4 : base,
      );
    }
  }
  for (const { x, y, r } of scatter(side, side, 26, seed + 1)) ground.stamp(x, y, pick(CRACKS, r), ramp);
  return ground;
}

/** A small woven pattern of diamonds. */
export function carpet(ramp: Paint = "red"): Surface {
  const ground = plain(ramp, 2);
  for (let y = 0; y < SIDE; y += 16) {
    for (let x = 0; x < SIDE; x += 16) {
      ground.stamp(x, y, ["...3...", "..3.3..", ".3...3.", "..3.3..", "...3..."], ramp);
      // This dot lies 8 pixels right of and below the diamond's center, half a repeat each way, so
      // it sits midway between four diamonds.
      ground.put(x + 11, y + 10, ramp, 3);
    }
  }
  return ground;
}

/** Large stone blocks from the front, for walls. */
export function masonry(ramp: Paint = "slab", seed = 6): Surface {
  const ground = plain(ramp, 3);
  for (let y = 0; y < SIDE; y++) {
    for (let x = 0; x < SIDE; x++) {
      const row = Math.floor(y / 16);
      // Odd rows move by half a block. The modulo gives both halves of a block cut by the
      // texture's edge the same number, and so the same tone.
      const shifted = (x + (row % 2 ? 16 : 0)) % SIDE;
      const tone = hashUnit(Math.floor(shifted / 32), row, seed);
      const j = y % 16;
      const i = shifted % 32;
      const base = tone > 0.7 ? 2 : 3;
      ground.put(x, y, ramp, j === 15 || i === 31 ? 0 : j === 0 || i === 0 ? 4 : j === 14 ? 2 : base);
    }
  }
  for (const { x, y, r } of scatter(SIDE, SIDE, 22, seed + 1)) {
    // Joints have level 0, so no crack starts in one.
    if (ground.level(x, y) > 1) ground.stamp(x, y, pick(CRACKS, r), ramp);
  }
  return ground;
}

/** Vertical boards with a rail at every second cell, for interior walls. */
export function panelling(): Surface {
  const wall = plain("oak", 3);
  wall.rect(0, 0, SIDE, SIDE, "oak", (x, y) => {
    const board = x % 16;
    // The rail takes rows 25 to 31, shaded from light to dark, and parts the upper boards from the
    // lower ones, which get tones of their own.
    if (y >= 25 && y < 32) return [5, 4, 4, 3, 2, 1, 0][y - 25];
    const tone = hashUnit(Math.floor(x / 16), y < 32 ? 0 : 1, 3) < 0.3 ? 2 : 3;
    return board === 15 ? 1 : board === 0 ? 4 : tone;
  });
  for (const { x, y, r } of scatter(SIDE, SIDE, 15, 8)) {
    // Grain starts only on level 3, which passes over darker boards, seams and light edges.
    if (wall.level(x, y) === 3) wall.line(x, y, x, y + 4 + r * 8, "oak", 2);
  }
  return wall;
}
