import { NEIGHBOUR_BITS, SOLID_MASK } from "@halvane/shared/maps/terrain/autotile-masks";
import type { Paint } from "../drawing/paints";
import { Surface } from "./surface";
import { TILE } from "./tile-size";

/**
 * A wall of one material: seen from above where it goes on toward the player, from the front where the floor begins.
 * It is as tall as a cell, so a figure that stands behind it is hidden to the waist at most.
 */
export interface WallLook {
  readonly fronts: WallFronts;
  /** The top: its ramp, and a picture of 64 by 64 pixels that joins up with itself. */
  readonly cap: Paint;
  readonly top: Surface;
  /** Nobody ever stands in the middle of this wall: it lies in the dark. */
  readonly isSolid?: boolean;
  /** What a single cell of this wall looks like, when it holds up the roof rather than closing a room. */
  readonly post?: Surface;
}

/** Pictures of 64 by 64 pixels: two cells wide, and two variants of one cell's height below each other. */
export interface WallFronts {
  /** Stands on the floor. */
  readonly foot: Surface;
  /** Goes on below, behind the front of the next cell. */
  readonly upper: Surface;
}

/** How deep the top of a thin wall is; its front takes the rest of the cell. */
const CAP = 10;
const { NW, N, NE, W, E, SW, S, SE } = NEIGHBOUR_BITS;

/** Where the front begins within the cell; nothing where only the top is seen. */
function frontBegins(has: (bits: number) => boolean): number | undefined {
  if (!has(S)) {
    // A solid mass has its top in the cell behind; a thin wall, also where another one meets it, brings its own.
    const isMass = has(N) && (has(W) || has(E)) && (!has(W) || has(NW)) && (!has(E) || has(NE));
    return isMass ? 0 : CAP;
  }
  // Beside a window or a door set into the wall, both cells of a tall wall show its front.
  const isBesideOpening = !has(N) && has(W | E) && has(SW) !== has(SE);
  return isBesideOpening ? CAP : undefined;
}

/** What the top of a wall leaves of its cell, at its right end, for its shadow. */
const SHADOW = 5;

/** The piece of a wall for the neighbours that belong to it, at one of the four places of the pattern. */
export function wallTile(
  mask: number,
  phase: number,
  { fronts, cap, top: pattern, isSolid, post }: WallLook,
): Surface {
  const has = (bits: number) => (mask & bits) === bits;
  if (mask === 0 && post) return post;
  const tile = new Surface(TILE, TILE);
  if (mask === SOLID_MASK && isSolid) return tile.rect(0, 0, TILE, TILE, cap, 1);
  const begin = frontBegins(has);
  const capEnd = begin ?? TILE;
  const [left, top] = [(phase % 2) * TILE, Math.floor(phase / 2) * TILE];
  // A door may follow where a low wall ends.
  const end = has(E) || (begin === CAP && !has(N)) ? TILE : TILE - SHADOW;

  for (let y = 0; y < capEnd; y++) {
    for (let x = 0; x < end; x++) {
      const depth = Math.min(
        has(N) ? TILE : y,
        has(W) ? TILE : x,
        has(E) ? TILE : end - 1 - x,
        begin === undefined ? TILE : capEnd - 1 - y,
        cornerDepth(has, x, y),
      );
      const isLit = (!has(N) && y === depth) || (!has(W) && x === depth);
      if (depth < 3) tile.put(x, y, cap, depth === 0 ? 1 : isLit ? 5 : 4);
      else tile.putFrom(x, y, pattern, left + x, top + y, depth === 3 ? -1 : 0);
    }
  }
  const isCorner = begin === CAP && has(W);
  const shadow = isCorner ? TILE : capEnd;
  tile.rect(end, has(N) ? 0 : 4, TILE - end, shadow, "shadow", (i) => Math.max(0, i - 2));
  if (begin === undefined) return tile;

  const front = has(S) ? fronts.upper : fronts.foot;
  const frontEnd = isCorner ? end : TILE;
  for (let y = begin; y < TILE; y++) {
    for (let x = 0; x < frontEnd; x++) {
      // The end of any other front lies in the shade; a door or a window may go on beside it.
      const edge = !has(W) && x === 0 ? 1 : x >= end ? -2 : 0;
      const underCap = y > 0 && y < begin + 2 ? -1 : 0;
      tile.putFrom(x, y, front, left + x, top + y, edge + underCap);
    }
  }
  // The top of a mass lies in the cell behind; its edge catches the light here.
  return begin > 0 ? tile : tile.rect(0, 0, end, 1, cap, 5);
}

/** Distance to an inner corner, where the floor touches only the tip of the cell. */
function cornerDepth(has: (bits: number) => boolean, x: number, y: number): number {
  const far = TILE - 1;
  const tips: [missing: boolean, dx: number, dy: number][] = [
    [has(N | W) && !has(NW), x, y],
    [has(N | E) && !has(NE), far - x, y],
    [has(S | W) && !has(SW), x, far - y],
    [has(S | E) && !has(SE), far - x, far - y],
  ];
  return Math.min(TILE, ...tips.filter(([missing]) => missing).map(([, dx, dy]) => Math.max(dx, dy)));
}
