import { NEIGHBOUR_BITS, SOLID_MASK } from "@halvane/shared/maps/terrain/autotile-masks";
import type { Paint } from "../drawing/paints";
import { Surface } from "./surface";
import { TILE } from "./tile-size";

/**
 * The look of a wall: its top where it continues toward the player, and its front above the floor. Walls are as high
 * as one cell, so they hide a character at most to the waist.
 */
export interface WallLook {
  readonly fronts: WallFronts;
  /** The color of the top, and its seamless texture of 64 × 64 pixels. */
  readonly cap: Paint;
  readonly top: Surface;
  /** Whether the inside of the wall is unreachable and therefore dark. */
  readonly isSolid?: boolean;
  /** The look of a single cell, which is a post and not part of a room. */
  readonly post?: Surface;
}

/** Textures of 64 × 64 pixels: two cells wide, with two variants one above the other. */
export interface WallFronts {
  /** The lower part, directly above the floor. */
  readonly foot: Surface;
  /** The upper part, which continues behind the front of the cell below. */
  readonly upper: Surface;
}

/** Height of a thin wall's top. Its front fills the rest of the cell. */
const CAP = 10;
const { NW, N, NE, W, E, SW, S, SE } = NEIGHBOUR_BITS;

/** The row at which the front starts, or undefined if only the top is visible. */
function frontBegins(has: (bits: number) => boolean): number | undefined {
  if (!has(S)) {
    // A solid wall has its top in the cell behind. A thin wall has its top in its own cell, even where another wall
    // meets it.
    const isMass = has(N) && (has(W) || has(E)) && (!has(W) || has(NW)) && (!has(E) || has(NE));
    return isMass ? 0 : CAP;
  }
  // Beside a window or door, both cells of a tall wall show its front.
  const isBesideOpening = !has(N) && has(W | E) && has(SW) !== has(SE);
  return isBesideOpening ? CAP : undefined;
}

/** Space for the shadow at the right end of a wall. */
const SHADOW = 5;

/** Draws the wall tile for a neighbor mask, at one of the four positions of the pattern. */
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
  // Low walls have no gap for the shadow, because a door can follow at their end.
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
      // The right end of a front is darker. It isn't empty, because a door or window can follow.
      const edge = !has(W) && x === 0 ? 1 : x >= end ? -2 : 0;
      const underCap = y > 0 && y < begin + 2 ? -1 : 0;
      tile.putFrom(x, y, front, left + x, top + y, edge + underCap);
    }
  }
  // In a solid wall, the top is in the cell behind. Only its lit edge is here.
  return begin > 0 ? tile : tile.rect(0, 0, end, 1, cap, 5);
}

/** Distance to an inner corner, where the floor only touches the corner of the cell. */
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
