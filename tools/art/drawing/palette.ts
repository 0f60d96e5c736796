import { fromHex, type Rgba } from "@halvane/shared/pixels/colors";

/**
 * The palette of all pictures. Each ramp has the levels of one material: 0 outline, 1 deep shadow, 2 shadow, 3 base,
 * 4 light, 5 highlight and sometimes 6 glint. Shadows are more violet and highlights more yellow, because plain
 * darker or lighter copies of the base look flat.
 */
const COLORS = {
  // People: skin and hair
  skin: "#5c2434 #a4504c #dd8f6c #f8c298 #fddbb4 #fff0d0",
  tan: "#48202c #804038 #b46c4c #dc9c6c #f0bc88 #fcdcac",
  umber: "#2c1828 #56303a #7e4a42 #a86c50 #c88c64 #e4b084",
  zombie: "#28244c #504874 #7c7898 #acb0b4 #d4dcc4 #f0f4dc",
  chestnut: "#34162c #5c2434 #8c3c34 #b85f38 #dc8c48 #f8c070",
  blond: "#54283c #905038 #c88438 #ecb44c #fcdc78 #fff4b4",
  copper: "#441430 #7c2834 #b44430 #dc6c38 #f89c50 #fcd080",
  raven: "#14142c #20203c #30325c #464e7c #6874a8 #a0b0d4",
  obsidian: "#14102c #2a2048 #443464 #645088 #9078ac #ccb4d8",
  silver: "#34305c #5c5c8c #9094b8 #c4c8dc #e8ecf0 #ffffff",

  // Cloth, leather and metal
  cream: "#4c3c60 #84708c #bca4a8 #ecd8c0 #fcf0dc #ffffff",
  scarlet: "#441034 #7c1840 #b42840 #e04844 #f87c54 #ffb484",
  ruby: "#3a1030 #6b1838 #a32440 #d03a48 #ec635c #f99c86 #ffdccb",
  ember: "#40143c #7c2440 #b84438 #e87838 #fcac50 #ffe08c",
  rose: "#4c1840 #88305c #c05078 #e87c90 #fca8a4 #ffd4c4",
  pink: "#4b1f47 #7d2f5c #b54b72 #dd7488 #f2a0a0 #fbccbc #fff0de",
  plum: "#28143c #482458 #70387c #9c5898 #c484b4 #e8b4d0",
  violet: "#241a44 #3d2a69 #60419a #8a62bf #b48cd8 #dbbcec #f8ecfb",
  navy: "#14143c #20245c #30407c #48609c #6c88bc #9cb4d8",
  blue: "#1a1c42 #27315f #35508a #4a77ad #6ca2c8 #9fcddb #dcf3ea",
  teal: "#142840 #1c4860 #20707c #309c94 #60c4a4 #a8e8b8",
  clover: "#143038 #1c5048 #30784c #58a450 #94cc5c #d0ec88",
  moss: "#1c2438 #2c4044 #48644c #6c8c50 #98b05c #c8d080",
  leather: "#2c1630 #50283c #784038 #a06440 #c48c54 #e4b87c",
  bark: "#20142c #3c2438 #5c3c40 #805c4c #a88460 #ccb080",
  gold: "#4c2034 #8c4830 #c88030 #f0b440 #fcdc74 #fff2a4 #fffcd8",
  steel: "#1c2044 #3c4870 #647c9c #98b0c4 #ccdce4 #eef6f4 #ffffff",
  iron: "#201c3c #3c3c58 #5c6074 #888c94 #b8bcb0 #e0e4cc",

  // Plants and crops
  leaf: "#13293a #1a4046 #24594a #37794b #579a4c #8abb55 #c6db74",
  pine: "#11243c #17384a #1e5052 #2c6c58 #45895b #74a965 #b1cb80",
  wheat: "#5a3230 #8a5434 #b98338 #d9a945 #eec75f #fbe389 #fff6c4",

  // Grounds: little contrast between levels 2 and 4, so that characters and objects stand out
  turf: "#1f4546 #2b5f4e #42804c #5b9949 #70ab4e #97c557 #cbdf74",
  woodland: "#163a41 #214f4a #33694b #457f4a #569050 #7baf59 #b3cd74",
  moor: "#1f3548 #2b4a54 #3f6459 #527a5f #638a64 #84a571 #b3c388",
  heath: "#28283f #383c4d #4c5458 #5c6660 #68736a #849080 #b4bca2",
  dirt: "#553a45 #7b5650 #a57a5c #bd9468 #cba676 #dcbd8a #efd9ab",
  clay: "#48303c #64444a #835c56 #98705f #a57f68 #bd9a7c #dcc2a0",
  sand: "#55404f #7d625e #a58872 #bda183 #cbb290 #dfcba8 #f2e5c6",
  ash: "#3a3448 #544d5c #706a70 #837c7d #918a87 #aca59c #d0c8b8",
  straw: "#3f3140 #5f4a4b #836a55 #9a8160 #ab946c #c6b283 #e2d5a8",
  slab: "#2c2d45 #41465e #596077 #687086 #767f92 #8f99a4 #b7bfbd",
  pave: "#3d3f57 #5d6075 #83879a #9b9fab #abafb7 #c5c8c8 #e4e4d8",
  floor: "#3b2433 #5d3a3d #7c5044 #8f6049 #a07052 #b98c62 #dbb884",
  asphalt: "#22233a #2f3249 #3e4259 #494e64 #555a6e #6d7281 #979b9f",
  panel: "#1b2340 #2c3a59 #425573 #546a86 #667e97 #8fa8b4 #c9dcd9",
  water: "#1a2f5b #20497a #2b6a98 #3683aa #4597b5 #78c1cb #d5f2e6",

  // Building materials
  wood: "#2c1b2c #4a2c37 #6d4440 #93614a #b68458 #d5ab6f #efd298",
  oak: "#24172b #3a2433 #53343a #6e4840 #8a6049 #aa7f58 #cfa872",
  stone: "#25263e #3d425c #5c647b #7f8997 #a3adb0 #c8cec4 #eceddb",
  plaster: "#56465e #85707a #b39c93 #d5bfa6 #eadabb #f6ecd2 #fffaea",
  red: "#34152f #5b1f3a #8a3040 #b54944 #d66d4e #ee9c65 #fbd096",
  rust: "#2b1c30 #4d2c38 #7a433b #a3603f #c2834c #d9ab6e #ecd2a0",
  bone: "#3c3054 #706078 #a8988c #d0c4a8 #ece2c6 #fcf6e4 #fffef6",

  // Light, magic and the dark
  fire: "#5a1c35 #a1313a #dc5a34 #f58b35 #fcbf48 #fee887 #fffbd9",
  flame: "#fc8c40 #fcac50 #fcd468 #fcec90 #fffcc8 #ffffff",
  flash: "#60a0d0 #8cccec #b4e8f8 #dcf8fc #ffffff #ffffff",
  cyan: "#152c55 #1d5280 #2684a8 #43b7c6 #7fe0d8 #c0f7e6 #f6fff7",
  glow: "#3c78b4 #3c78b4 #5ca0d0 #7cc8e8 #a0e4f4 #dcf8fc",
  wisp: "#2c8c64 #2c8c64 #48b870 #80e080 #c0f890 #f4ffc8",
  slime: "#123c54 #18647c #20949c #3cc4ac #80e8b8 #dcffdc",
  ink: "#14102c #1c1430 #241a3c #2c2048 #342854 #3c3060",
  night: "#0f0e22 #171630 #20203f #2a2c50 #373b62 #4b5177 #6b7393",

  // Shadows of characters and objects on the ground
  shadow: "#16163e #16163e #16163e #16163e #16163e #16163e",

  // Placeholders, not visible colors: `designs/colors.ts` replaces them with the colors of a design
  "own-body": "#000008 #000009 #00000a #00000b #00000c #00000d #00000e",
  "own-bottom": "#000010 #000011 #000012 #000013 #000014 #000015 #000016",
  "own-shoes": "#000018 #000019 #00001a #00001b #00001c #00001d #00001e",
  "own-top": "#000020 #000021 #000022 #000023 #000024 #000025 #000026",
  "own-hair": "#000028 #000029 #00002a #00002b #00002c #00002d #00002e",
  "own-face": "#000030 #000031 #000032 #000033 #000034 #000035 #000036",
  "own-eyes": "#000038 #000039 #00003a #00003b #00003c #00003d #00003e",
  "own-accessory": "#000040 #000041 #000042 #000043 #000044 #000045 #000046",
} as const;

export type RampName = keyof typeof COLORS;
export type Ramp = readonly Rgba[];

export const RAMP_NAMES = Object.keys(COLORS) as RampName[];

/** Only shadows are half-transparent. Level 0 is the center, level 1 its border, and the others are a faint rim. */
const SHADOW_ALPHAS = [105, 72, 38, 38, 38, 38, 38];

const LEVELS = 7;

function rampOf(name: RampName): Ramp {
  const colors = COLORS[name].split(" ");
  return Array.from({ length: LEVELS }, (_, level) => {
    const [red, green, blue] = fromHex(colors[Math.min(level, colors.length - 1)]!);
    return [red, green, blue, name === "shadow" ? SHADOW_ALPHAS[level]! : 255];
  });
}

export const RAMPS = Object.fromEntries(RAMP_NAMES.map((name) => [name, rampOf(name)])) as Record<
  RampName,
  Ramp
>;

/** The darkest color of all pictures, for eyes, feet and the side away from the light. */
export const INK: Rgba = fromHex("#1c1430");

/**
 * The direction toward the light, as a unit vector: right, up, toward the player. In all pictures, the light comes
 * from the upper left, in front of the objects.
 */
export const LIGHT = [-0.512, 0.689, 0.512] as const;
