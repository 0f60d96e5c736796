import type { Paint } from "../../drawing/paints";
import { createRandom } from "../../drawing/random";
import { scatter } from "../scatter";
import { Surface } from "../surface";
import { type Blob, foliage, leafCluster } from "./foliage";

/** A trunk that gets wider toward its roots, lit from the left. */
export function trunk(
  plant: Surface,
  middle: number,
  top: number,
  bottom: number,
  width: number,
  ramp: Paint = "wood",
): void {
  for (let y = top; y < bottom; y++) {
    const flare = Math.max(0, 10 - (bottom - y)) ** 2 * 0.075;
    const left = Math.round(middle - width / 2 - flare);
    const right = Math.round(middle + width / 2 + flare * 0.9);
    for (let x = left; x < right; x++) {
      const across = (x - left) / (right - left);
      plant.put(
        x,
        y,
        ramp,
        across < 0.16 ? 3 : across < 0.42 ? 4 : across < 0.68 ? 3 : across < 0.86 ? 2 : 1,
      );
    }
  }
  for (let crack = 0; crack < 5; crack++) {
    const x = middle - width / 2 + 2 + (crack * (width - 3)) / 4;
    const y = top + 8 + ((crack * 7) % 11);
    plant.line(x, y, x, y + 5 + (crack % 3) * 2, ramp, 1);
  }
  // Notches between the roots.
  for (const x of [-3, -2, 4, 5]) plant.clear(middle + x, bottom - 1);
}

const CROWN: readonly Blob[] = [
  [64, 25, 21],
  [40, 34, 18],
  [88, 34, 18],
  [24, 55, 18],
  [104, 55, 18],
  [62, 47, 27],
  [37, 72, 17],
  [88, 73, 18],
  [63, 76, 17],
];

/** A broadleaf tree of four by four map cells, with the base of the trunk in the lowest row. */
export function tree(seed = 1, ramp: Paint = "leaf"): Surface {
  const result = new Surface(128, 128);
  const stem = new Surface(128, 128);
  const crown = new Surface(128, 128);
  const random = createRandom(seed);
  const shift = (amount: number) => (random() - 0.5) * amount;
  trunk(stem, 64, 76, 118, 20);
  stem.outline();
  const blobs = CROWN.map(([x, y, radius]): Blob => [x + shift(6), y + shift(5), radius + shift(2)]);
  foliage(crown, blobs, ramp, seed);
  crown.outline();
  for (let y = 0; y < 128; y++) {
    for (let x = 0; x < 128; x++) {
      const shaded = crown.solid(x, y - 9) || crown.solid(x + 2, y - 14);
      if (shaded) stem.add(x, y, crown.solid(x, y - 6) ? -2 : -1);
    }
  }
  return result.blit(stem, 0, 0).blit(crown, 0, 0).contact(67, 113, 37, 11);
}

/** A young street tree of two by two cells, in a planting bed. */
export function streetTree(ramp: Paint = "leaf"): Surface {
  const result = new Surface(64, 64);
  result.rect(19, 53, 26, 10, "pave", (i, j) => (i === 0 || j === 0 ? 5 : 2));
  result.rect(21, 55, 22, 6, "dirt", (i, j) => (j === 0 ? 0 : (i * 5 + j * 3) % 7 === 0 ? 2 : 1));
  const stem = new Surface(64, 64);
  trunk(stem, 32, 34, 60, 7);
  stem.outline().shade(0, 34, 64, 12, -1);
  const crown = new Surface(64, 64);
  const blobs: readonly Blob[] = [
    [32, 13, 12],
    [19, 21, 12],
    [45, 21, 12],
    [32, 27, 15],
  ];
  foliage(crown, blobs, ramp, 5).outline();
  return result.blit(stem, 0, 0).blit(crown, 0, 0).contact(35, 58, 15, 4);
}

/** Tufts of needles, with the same letters as `leafCluster`. */
const NEEDLES = [
  ["+.o.+", "+ooo+", "oo-oo", ".o-o.", "..-.."],
  [".+o+.", "+oo-o", "oo-o-", "o.-.."],
  [".+o+.", "ooo+o", "-oo-o", "..-.o"],
];

/** One ring of a conifer's branches, hanging down at both sides, with a dark lower rim. */
function skirt(foot: number, halfWidth: number, height: number, ramp: Paint, seed: number): Surface {
  const result = new Surface(64, 112);
  const isInside = (x: number, y: number) => {
    const down = (y - foot + height) / height;
    const sag = 5 * (1 - ((x - 32) / halfWidth) ** 2) + 1.6 * Math.sin(x * 0.9 + foot);
    return down >= 0 && y < foot - 4 + sag && Math.abs(x - 32) < halfWidth * down ** 0.9;
  };
  const toneAt = (x: number, y: number) => {
    const above = foot - y;
    const shade = above < 8 ? 0.3 : above > height * 0.6 ? -1.6 : 0;
    return Math.max(1, Math.min(5, Math.round(3.2 - ((x - 32) / halfWidth) * 1.6 + shade)));
  };
  for (let y = foot - height; y < foot + 4; y++) {
    for (let x = 0; x < 64; x++) {
      if (isInside(x, y)) result.put(x, y, ramp, Math.max(1, toneAt(x, y) - 1));
    }
  }
  const tufts = scatter(64, 112, 4, seed + foot, { wrap: false, tries: 6000, ok: isInside });
  for (const { x, y, r } of tufts.sort((a, b) => a.y - b.y)) {
    leafCluster(result, x - 2, y - 1, NEEDLES[Math.floor(r * 97) % 3]!, ramp, toneAt(x, y));
  }
  for (let x = 0; x < 64; x++) {
    let lowest = 111;
    while (lowest > 0 && !result.solid(x, lowest)) lowest--;
    if (lowest > 0) result.put(x, lowest, ramp, 0);
  }
  return result;
}

/** Base, half width and height of the branch rings. Each covers part of the one below. */
const SKIRTS = [
  [88, 27, 32],
  [71, 23, 30],
  [54, 19, 27],
  [38, 14, 23],
  [24, 9, 20],
] as const;

/** A conifer of two map cells by three and a half. */
export function pine(seed = 1, ramp: Paint = "pine"): Surface {
  const result = new Surface(64, 112);
  trunk(result, 32, 80, 104, 10);
  result.outline();
  const crown = new Surface(64, 112);
  for (const [foot, halfWidth, height] of SKIRTS) {
    crown.blit(skirt(foot, halfWidth, height, ramp, seed), 0, 0);
  }
  sharpenTip(crown, ramp);
  return result.blit(crown, 0, 0).contact(34, 101, 20, 7);
}

/** Cuts the top to a point, so that the outline doesn't turn it into a dark blob. */
function sharpenTip(crown: Surface, ramp: Paint): void {
  for (let y = 0; y < 13; y++) {
    for (let x = 0; x < 64; x++) if (Math.abs(x - 31.5) > y * 0.42 + 0.6) crown.clear(x, y);
  }
  crown.outline();
  for (let y = 6; y < 20; y++) {
    for (let x = 1; x < 63; x++) {
      const isInner = crown.solid(x - 1, y) && crown.solid(x + 1, y);
      if (isInner && crown.level(x, y) < 2) crown.put(x, y, ramp, x < 32 ? 4 : 2);
    }
  }
}

/** A bare tree. Each branch is thinner and shorter than the one that it grows from. */
export function deadtree(seed = 1, ramp: Paint = "oak"): Surface {
  const result = new Surface(96, 112);
  const random = createRandom(seed);
  const grow = (fromX: number, fromY: number, toward: number, length: number, width: number): void => {
    let x = fromX;
    let y = fromY;
    let angle = toward;
    for (let step = 0; step < length; step++) {
      const thickness = width * (1 - (step / length) * 0.35);
      for (let across = -thickness / 2; across < thickness / 2; across++) {
        result.put(x + across, y, ramp, across < -thickness * 0.2 ? 5 : across < thickness * 0.15 ? 4 : 2);
      }
      x += Math.cos(angle) * 0.8;
      y += Math.sin(angle) * 0.8;
      angle += (random() - 0.5) * 0.16;
    }
    if (width <= 2) return;
    const forks = width > 6 ? 3 : 2;
    for (let fork = 0; fork < forks; fork++) {
      const turn = (fork - (forks - 1) / 2) * 0.85 + (random() - 0.5) * 0.3;
      grow(x, y, angle + turn, length * (0.62 + random() * 0.2), width * 0.58);
    }
  };
  trunk(result, 48, 72, 104, 13, ramp);
  grow(48, 74, -1.6, 26, 12);
  return result.outline().contact(51, 101, 20, 7);
}
