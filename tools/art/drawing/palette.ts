import { fromHex, type Rgba } from "@halvane/shared/library/colors";

/**
 * Six colours of one material: 0 line, 1 deep, 2 shade, 3 base, 4 light, 5 shine.
 * Shades drift to violet and lights to yellow; a plain darker or lighter copy of the base looks dead.
 */
export type Ramp = readonly Rgba[];

const ramp = (colors: string): Ramp => colors.split(" ").map((color) => fromHex(color));

export const RAMPS = {
  skin: ramp("#5c2434 #a4504c #dd8f6c #f8c298 #fddbb4 #fff0d0"),
  tan: ramp("#48202c #804038 #b46c4c #dc9c6c #f0bc88 #fcdcac"),
  umber: ramp("#2c1828 #56303a #7e4a42 #a86c50 #c88c64 #e4b084"),
  chestnut: ramp("#34162c #5c2434 #8c3c34 #b85f38 #dc8c48 #f8c070"),
  blond: ramp("#54283c #905038 #c88438 #ecb44c #fcdc78 #fff4b4"),
  copper: ramp("#441430 #7c2834 #b44430 #dc6c38 #f89c50 #fcd080"),
  raven: ramp("#14142c #20203c #30325c #464e7c #6874a8 #a0b0d4"),
  obsidian: ramp("#14102c #2a2048 #443464 #645088 #9078ac #ccb4d8"),
  silver: ramp("#34305c #5c5c8c #9094b8 #c4c8dc #e8ecf0 #ffffff"),
  teal: ramp("#142840 #1c4860 #20707c #309c94 #60c4a4 #a8e8b8"),
  scarlet: ramp("#441034 #7c1840 #b42840 #e04844 #f87c54 #ffb484"),
  navy: ramp("#14143c #20245c #30407c #48609c #6c88bc #9cb4d8"),
  leather: ramp("#2c1630 #50283c #784038 #a06440 #c48c54 #e4b87c"),
  cream: ramp("#4c3c60 #84708c #bca4a8 #ecd8c0 #fcf0dc #ffffff"),
  steel: ramp("#1c2044 #3c4870 #647c9c #98b0c4 #d0e0e8 #ffffff"),
  gold: ramp("#4c2034 #8c4830 #c88030 #f0b440 #fcdc74 #fffcc4"),
  plum: ramp("#28143c #482458 #70387c #9c5898 #c484b4 #e8b4d0"),
  leaf: ramp("#143038 #1c5048 #30784c #58a450 #94cc5c #d0ec88"),
  moss: ramp("#1c2438 #2c4044 #48644c #6c8c50 #98b05c #c8d080"),
  bark: ramp("#20142c #3c2438 #5c3c40 #805c4c #a88460 #ccb080"),
  rust: ramp("#2c1830 #54303c #845040 #ac7450 #cc9c6c #e8c898"),
  bone: ramp("#3c3054 #706078 #a8988c #d8ccac #f0e8cc #fffcf0"),
  zombie: ramp("#28244c #504874 #7c7898 #acb0b4 #d4dcc4 #f0f4dc"),
  iron: ramp("#201c3c #3c3c58 #5c6074 #888c94 #b8bcb0 #e0e4cc"),
  rose: ramp("#4c1840 #88305c #c05078 #e87c90 #fca8a4 #ffd4c4"),
  slime: ramp("#123c54 #18647c #20949c #3cc4ac #80e8b8 #dcffdc"),
  ember: ramp("#40143c #7c2440 #b84438 #e87838 #fcac50 #ffe08c"),
  ink: ramp("#14102c #1c1430 #241a3c #2c2048 #342854 #3c3060"),
  glow: ramp("#3c78b4 #3c78b4 #5ca0d0 #7cc8e8 #a0e4f4 #dcf8fc"),
  wisp: ramp("#2c8c64 #2c8c64 #48b870 #80e080 #c0f890 #f4ffc8"),
  flame: ramp("#fc8c40 #fcac50 #fcd468 #fcec90 #fffcc8 #ffffff"),
  flash: ramp("#60a0d0 #8cccec #b4e8f8 #dcf8fc #ffffff #ffffff"),
} as const;

export type RampName = keyof typeof RAMPS;

/** The darkest colour of the whole game: eyes, feet, the side away from the light. */
export const INK: Rgba = fromHex("#1c1430");

/** The light comes from the upper left and a little from the player: right, up, toward the player. */
export const LIGHT_DIRECTION = [-0.52, 0.7, 0.52] as const;
