/*
 * Turns a table of colour strings into ramps of Rgba values that drawings look up by material and
 * level. The keys of the table are the source for the type, the list of names and the finished
 * record, so a new material needs just one new line in the table. Splitting a string gives the
 * levels from left to right, which makes the order of its colours binding.
 */
import { fromHex, type Rgba } from "@halvane/shared/library/colors";

/**
 * Seven levels of one ground or object material: 0 outline, 1 deep shade, 2 shade, 3 base, 4 light,
 * 5 bright edge, 6 glint. Shades turn towards violet, lights towards yellow. Ground materials keep levels
 * 2 to 4 close together, so that figures and objects stand out from them.
 */
const COLORS = {
  turf: "#1f4546 #2b5f4e #42804c #5b9949 #70ab4e #97c557 #cbdf74",
  leaf: "#13293a #1a4046 #24594a #37794b #579a4c #8abb55 #c6db74",
  pine: "#11243c #17384a #1e5052 #2c6c58 #45895b #74a965 #b1cb80",
  dirt: "#553a45 #7b5650 #a57a5c #bd9468 #cba676 #dcbd8a #efd9ab",
  wood: "#2c1b2c #4a2c37 #6d4440 #93614a #b68458 #d5ab6f #efd298",
  floor: "#3b2433 #5d3a3d #7c5044 #8f6049 #a07052 #b98c62 #dbb884",
  oak: "#24172b #3a2433 #53343a #6e4840 #8a6049 #aa7f58 #cfa872",
  stone: "#25263e #3d425c #5c647b #7f8997 #a3adb0 #c8cec4 #eceddb",
  slab: "#2c2d45 #41465e #596077 #687086 #767f92 #8f99a4 #b7bfbd",
  plaster: "#56465e #85707a #b39c93 #d5bfa6 #eadabb #f6ecd2 #fffaea",
  red: "#34152f #5b1f3a #8a3040 #b54944 #d66d4e #ee9c65 #fbd096",
  ruby: "#3a1030 #6b1838 #a32440 #d03a48 #ec635c #f99c86 #ffdccb",
  blue: "#1a1c42 #27315f #35508a #4a77ad #6ca2c8 #9fcddb #dcf3ea",
  water: "#1a2f5b #20497a #2b6a98 #3683aa #4597b5 #78c1cb #d5f2e6",
  gold: "#46263a #7c4234 #b56f33 #dd9f3d #f5cb57 #fde98d #fffbd6",
  steel: "#23253f #3c4564 #5f7190 #8ba1b5 #b6cad0 #dfebe6 #ffffff",
  violet: "#241a44 #3d2a69 #60419a #8a62bf #b48cd8 #dbbcec #f8ecfb",
  pink: "#4b1f47 #7d2f5c #b54b72 #dd7488 #f2a0a0 #fbccbc #fff0de",
  cyan: "#152c55 #1d5280 #2684a8 #43b7c6 #7fe0d8 #c0f7e6 #f6fff7",
  fire: "#5a1c35 #a1313a #dc5a34 #f58b35 #fcbf48 #fee887 #fffbd9",
  bone: "#40344b #6f5f68 #a08e84 #c8b79c #e2d6b8 #f3ecd5 #fffdf0",
  night: "#0f0e22 #171630 #20203f #2a2c50 #373b62 #4b5177 #6b7393",
  rust: "#2b1c30 #4d2c38 #7a433b #a3603f #c2834c #d9ab6e #ecd2a0",
  asphalt: "#22233a #2f3249 #3e4259 #494e64 #555a6e #6d7281 #979b9f",
  straw: "#3f3140 #5f4a4b #836a55 #9a8160 #ab946c #c6b283 #e2d5a8",
  sand: "#55404f #7d625e #a58872 #bda183 #cbb290 #dfcba8 #f2e5c6",
  pave: "#3d3f57 #5d6075 #83879a #9b9fab #abafb7 #c5c8c8 #e4e4d8",
  panel: "#1b2340 #2c3a59 #425573 #546a86 #667e97 #8fa8b4 #c9dcd9",
  moor: "#1f3548 #2b4a54 #3f6459 #527a5f #638a64 #84a571 #b3c388",
  woodland: "#163a41 #214f4a #33694b #457f4a #569050 #7baf59 #b3cd74",
  ash: "#3a3448 #544d5c #706a70 #837c7d #918a87 #aca59c #d0c8b8",
  heath: "#28283f #383c4d #4c5458 #5c6660 #68736a #849080 #b4bca2",
  clay: "#48303c #64444a #835c56 #98705f #a57f68 #bd9a7c #dcc2a0",
  wheat: "#5a3230 #8a5434 #b98338 #d9a945 #eec75f #fbe389 #fff6c4",
  shadow: "#16163e #16163e #16163e #16163e #16163e #16163e #16163e",
} as const;

/**
 * Taken from the keys of the table, so a misspelt material fails to compile where a RampName is
 * expected.
 */
export type RampName = keyof typeof COLORS;

/**
 * Object.keys is typed as plain strings, hence the cast. The names come in the order of the table.
 */
export const RAMP_NAMES = Object.keys(COLORS) as RampName[];

/** Contact shadows are the only half-transparent pixels: a core (level 0 and 1) and a thin rim. */
const SHADOW_ALPHAS = [105, 105, 60, 60, 60, 60, 60];

/**
 * Indexed by material, then by level: RAMPS.turf[3] is #5b9949 with alpha 255, and RAMPS.shadow[2]
 * is #16163e with alpha 60. The cast through unknown switches off type checks on the result, so
 * the compiler won't notice a string with too few colours.
 */
export const RAMPS: Readonly<Record<RampName, readonly Rgba[]>> = Object.fromEntries(
  RAMP_NAMES.map((name) => [
    name,
    COLORS[name].split(" ").map((color, level) => {
      // Red, green and blue come from the hex string. The alpha is chosen here, by name and level.
      const [red, green, blue] = fromHex(color);
      return [red, green, blue, name === "shadow" ? SHADOW_ALPHAS[level] : 255];
    }),
  ]),
) as unknown as Record<RampName, readonly Rgba[]>;
