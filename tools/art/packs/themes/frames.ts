/*
 * Builds the borders of interface pieces in two layers. A frame style, chosen by word and genre,
 * holds concentric rings one pixel wide and a function for the corner ornament, both in a thick
 * and a thin variant. `drawFrame` paints the rings and the middle over the whole surface, then
 * lays the ornament over them, mirrored into the four corners. Styles name their paints by role,
 * so the palette of the piece decides the actual colors.
 */
import type { GenreThemePiece } from "@halvane/shared/content/packs/planning/theme";
import type { HexPaint, Paint } from "../../drawing/paints";
import { Surface } from "../../terrain/surface";
import type { Genre } from "../genre";

/**
 * Frames of panels, buttons and gauges. The game stretches everything between the corners, so edges and middles are
 * uniform along their length, and all details are in the corners.
 */

interface FramePaints {
  readonly ink: Paint;
  readonly panel: Paint;
  readonly frame: Paint;
  readonly accent: Paint;
}

/**
 * The level is a brightness step, and higher is brighter. It must be a single digit, because
 * `rings` takes just the last character of a word as the number.
 */
type Ring = readonly [paint: keyof FramePaints, level: number];
/**
 * Draws a pixel of a corner; `x` and `y` are relative to its outermost point. Null keeps the frame's pixel, "cut"
 * removes it.
 */
type Corner = (paints: FramePaints, x: number, y: number) => readonly [Paint, number] | "cut" | null;

interface FrameStyle {
  /** Rings of panels, from outside to inside. */
  readonly rings: readonly Ring[];
  /** Rings of buttons, which are thinner. */
  readonly thinRings: readonly Ring[];
  /**
   * Called for `x` and `y` below 24, and for fewer rows in low pieces, so an ornament that reaches
   * further is cut short.
   */
  readonly corner: Corner;
  readonly thinCorner: Corner;
}

export const framePaints = ({ palette }: GenreThemePiece): FramePaints => ({
  ink: palette.ink as HexPaint,
  panel: palette.panel as HexPaint,
  frame: palette.frame as HexPaint,
  accent: palette.accent as HexPaint,
});

/** Parses rings from outside to inside, written like "ink1 frame5". */
const rings = (text: string): Ring[] =>
  text.split(" ").map((ring) => [ring.slice(0, -1) as keyof FramePaints, Number(ring.slice(-1))]);

const TIMBER: FrameStyle = {
  rings: rings("ink1 frame5 frame4 frame3 frame3 frame4 frame3 frame2 frame1 ink1 accent3 accent2 ink2"),
  thinRings: rings("ink1 frame5 frame4 frame3 frame2 ink1 accent2"),
  // Forged brackets with a nail, pointed at both ends.
  corner: ({ accent }, x, y) => {
    // Folding the corner along its diagonal lets one rule describe both arms of the bracket:
    // `near` runs across an arm and `far` along it.
    const [near, far] = [Math.min(x, y), Math.max(x, y)];
    // This makes the pointed ends: at near = 5 an arm reaches far = 21, but at near = 1 or 9 only
    // 17, because 21 - 4 * 0.9 is 17.4.
    if (near > 9 || near < 1 || far > 21 - Math.abs(near - 5) * 0.9) return null;
    // The nails are tested before the shades of the bracket, which would otherwise claim their
    // pixels.
    if (Math.hypot(x - 5, y - 5) < 2.4) return [accent, x + y < 10 ? 6 : 1];
    if (far > 15 && Math.hypot(near - 5, far - 17) < 1.2) return [accent, 1];
    return [accent, near < 3 ? 5 : near < 6 ? 4 : near < 8 ? 3 : 2];
  },
  thinCorner: ({ accent }, x, y) => {
    const [near, far] = [Math.min(x, y), Math.max(x, y)];
    // The reach shrinks as `near` grows, from 14 at near = 1 to 10 at near = 5, which slants the
    // end. The limit on `y` makes the arm along the side shorter than the one along the top, since
    // buttons are low.
    if (y > 9 || x > 15 || near > 5 || near < 1 || far > 15 - near) return null;
    return [accent, x === 3 && y === 3 ? 1 : near < 2 ? 5 : near < 4 ? 4 : 2];
  },
};

/** A frame of screwed sheet metal. */
const RIVET: FrameStyle = {
  rings: rings("ink1 frame5 frame4 frame4 frame3 frame3 frame3 frame2 ink1 ink2 accent2 ink2"),
  thinRings: rings("ink1 frame5 frame4 frame3 frame2 ink1"),
  corner: ({ frame, accent, ink }, x, y) => {
    // Pixels with the same sum of `x` and `y` lie on one diagonal, so tests of the sum slice the
    // corner at a slant. Here sums 0 to 3 are removed and sum 4 becomes the new outline.
    if (x + y < 5) return x + y === 4 ? [ink, 1] : "cut";
    if (x > 19 || y > 19 || Math.min(x, y) < 1) return null;
    if (x + y > 23) return null;
    if (x + y > 21) return [ink, 1];
    // The center lies between pixels, which gives the head an even width. Ink fills the ring from
    // 2.8 to 3.6 and the slot, where `x` equals `y`.
    const screw = Math.hypot(x - 7.5, y - 7.5);
    if (screw < 3.6)
      return screw > 2.8 ? [ink, 1] : Math.abs(x - y) < 1 ? [ink, 1] : [frame, x + y < 15 ? 6 : 4];
    if (x + y > 17) return [accent, 4];
    return [frame, Math.min(x, y) === 1 ? 6 : 4];
  },
  thinCorner: ({ frame, ink }, x, y) => {
    if (x + y < 4) return x + y === 3 ? [ink, 1] : "cut";
    const screw = Math.hypot(x - 11, y - 7);
    if (screw < 2.6) return screw > 1.9 ? [ink, 1] : [frame, x + y < 20 ? 6 : 4];
    return null;
  },
};

/** Hull plates with a line of light around them. */
const HULL: FrameStyle = {
  rings: rings("ink1 frame5 frame4 frame3 ink1 accent3 ink1 frame3 frame2 frame1 ink1"),
  thinRings: rings("ink1 frame5 frame3 ink1 accent2 ink1"),
  corner: ({ frame, accent, ink }, x, y) => {
    // From the outside inward, sums up to 7 are cut, 8 is outline, 9 a bright edge, 17 and 18 the
    // strip of light, and 26 and 27 the closing line. Later tests rely on earlier ones having
    // returned, so their order matters.
    if (x + y < 9) return x + y > 7 ? [ink, 1] : "cut";
    if (x + y === 9) return [frame, 6];
    if (x + y > 27 || x > 21 || y > 21 || Math.min(x, y) < 1) return null;
    if (x + y > 25) return [ink, 1];
    if (x + y === 17 || x + y === 18) return [accent, 5];
    return [frame, x + y < 14 ? 5 : x + y < 21 ? 4 : 2];
  },
  thinCorner: ({ frame, accent, ink }, x, y) => {
    if (x + y < 6) return x + y > 4 ? [ink, 1] : "cut";
    if (x + y === 6) return [frame, 6];
    if (y > 9) return null;
    if (x + y < 12) return [frame, 4];
    return x + y === 12 || x + y === 13 ? [accent, 5] : null;
  },
};

/** Broken slabs held together by iron. */
const STONE: FrameStyle = {
  rings: rings("ink1 frame5 frame4 frame3 frame3 frame3 frame2 frame2 frame1 ink1 panel1"),
  thinRings: rings("ink1 frame4 frame3 frame2 frame1 ink1"),
  corner: ({ frame, accent, ink }, x, y) => {
    // The depth of the chip depends on the distance from the diagonal, so the break looks
    // irregular but is the same on both sides of it. On the diagonal itself the depth is 3: sums
    // below 5 are cut and a sum of 6 is inked.
    const chipped = [3, 1, 2, 4, 2, 0, 1, 0][Math.abs(x - y) % 8]!;
    if (x + y < chipped + 2) return "cut";
    if (x + y < chipped + 4) return [ink, 1];
    if (x > 21 || y > 21 || Math.min(x, y) > 12) return null;
    // The joint between two stones.
    if (Math.max(x, y) > 19) return Math.min(x, y) > 9 ? null : [ink, 1];
    if (Math.min(x, y) > 10) return [ink, 1];
    if (Math.min(x, y) < 1) return null;
    const strap = Math.abs(x - y) < 3 && x + y > 8;
    if (strap)
      return (x === 9 && y === 9) || (x === 5 && y === 5) ? [accent, 6] : [accent, x > y ? 2 : x < y ? 4 : 3];
    // The remainder scatters dark pits in a fixed pattern. At x = 1 and y = 9 the sum is 7 + 45 =
    // 52, a multiple of 13, so that pixel gets level 2.
    return [frame, (x * 7 + y * 5) % 13 === 0 ? 2 : Math.min(x, y) < 3 ? 5 : Math.min(x, y) > 8 ? 2 : 4];
  },
  thinCorner: ({ frame, accent, ink }, x, y) => {
    const chipped = [2, 0, 1, 3, 0, 1][Math.abs(x - y) % 6]!;
    if (x + y < chipped + 1) return "cut";
    if (x + y < chipped + 3) return [ink, 1];
    if (x > 14 || y > 9) return null;
    if (x === 14) return [ink, 1];
    if (x > 3 && x < 8 && y > 0 && y < 9) return x === 5 && y === 4 ? [accent, 6] : [accent, x < 6 ? 4 : 2];
    return Math.min(x, y) < 6 ? [frame, Math.min(x, y) < 2 ? 5 : (x * 5 + y * 3) % 11 === 0 ? 2 : 3] : null;
  },
};

export function frameStyle(word: string, genre: Genre): FrameStyle {
  if (word === "timber") return TIMBER;
  if (word === "stone") return STONE;
  // Science fiction replaces the screwed sheet metal with hull plates under the same word.
  if (word === "rivet") return genre === "sci-fi" ? HULL : RIVET;
  throw new Error(`Unknown frame "${word}".`);
}

/** Sides toward the light are brighter. */
const turned = (level: number, lit: boolean) => (lit ? level : Math.max(1, level - 1));

/** Draws a frame with its corners. `middle` returns the color of a pixel inside the frame. */
export function drawFrame(
  { width, height }: GenreThemePiece,
  paints: FramePaints,
  around: readonly Ring[],
  corner: Corner,
  middle: (x: number, y: number) => readonly [Paint, number],
  inlay?: "accent",
): Surface {
  const piece = new Surface(width, height);
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      const [right, below] = [width - 1 - x, height - 1 - y];
      // The distance to the nearest side is the index of the ring, so 0 is the outermost pixel.
      const ring = Math.min(x, y, right, below);
      // Undefined once the rings are used up. An inlay leaves one pixel of the middle free before
      // its line: with 13 rings, ring 13 shows the middle and ring 14 the accent color.
      const part = around[ring];
      // Top and left sides count as lit. Pixels on the bottom left diagonal belong to both the
      // left and the bottom side, and the test of `below` gives them to the dark bottom.
      if (part)
        piece.put(x, y, paints[part[0]], turned(part[1], y === ring || (x === ring && below !== ring)));
      else if (inlay && ring === around.length + 1) piece.put(x, y, paints[inlay], 2);
      else piece.put(x, y, ...middle(x, y));
    }
  }
  // Stopping at half the height keeps upper and lower corners apart in low pieces. The columns
  // have no such limit, so a piece must be wide enough for two corners side by side.
  for (let y = 0; y < Math.min(24, height / 2); y++) {
    for (let x = 0; x < 24; x++) {
      const pixel = corner(paints, x, y);
      if (!pixel) continue;
      for (const [atX, atY] of [
        [x, y],
        [width - 1 - x, y],
        [x, height - 1 - y],
        [width - 1 - x, height - 1 - y],
      ] as const) {
        // Clears what the rings have already painted, which is why the corners come second.
        if (pixel === "cut") piece.clear(atX, atY);
        else piece.put(atX, atY, pixel[0], turned(pixel[1], atY < height / 2));
      }
    }
  }
  return piece;
}
