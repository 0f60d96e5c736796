/**
 * Describes how substances sound when struck, as plain numbers that `hit` turns into decaying sine
 * tones plus filtered noise. The options of a hit scale these values, so a change here alters
 * every recipe that uses the material.
 */
export interface Material {
  /** Resonant frequencies, as multiples of `pitch`, and how many seconds they ring. */
  readonly partials: readonly number[];
  readonly pitch: number;
  /**
   * Time constant for partial 1. Higher partials are divided by `partial ** 0.6`, so wood's 5.1
   * has 0.055 / 2.66 = 0.021 s. Above 0.15, `hit` splits each partial into two tones.
   */
  readonly ring: number;
  /** The noise of the contact: its filter, its length in seconds and its share. */
  readonly noise: readonly [frequency: number, q: number];
  readonly contact: number;
  readonly roughness: number;
}

/**
 * `satisfies` checks the entries but keeps their exact keys, from which `MaterialName` is derived.
 */
export const MATERIALS = {
  wood: {
    partials: [1, 2.72, 5.1, 7.6],
    pitch: 290,
    ring: 0.055,
    noise: [1500, 0.7],
    contact: 0.012,
    roughness: 0.5,
  },
  metal: {
    partials: [1, 1.48, 2.31, 3.17, 4.24, 5.43],
    pitch: 900,
    ring: 0.3,
    noise: [4200, 0.8],
    contact: 0.008,
    roughness: 0.35,
  },
  glass: {
    partials: [1, 2.32, 3.86, 5.2],
    pitch: 1700,
    ring: 0.22,
    noise: [5000, 0.8],
    contact: 0.006,
    roughness: 0.3,
  },
  stone: {
    partials: [1, 1.83, 2.9, 4.3],
    pitch: 520,
    ring: 0.025,
    noise: [1900, 0.6],
    contact: 0.02,
    roughness: 1,
  },
  flesh: {
    partials: [1, 1.6],
    pitch: 120,
    ring: 0.045,
    noise: [650, 0.6],
    contact: 0.035,
    roughness: 0.9,
  },
  cloth: { partials: [1], pitch: 150, ring: 0.02, noise: [1300, 0.5], contact: 0.045, roughness: 1.5 },
  paper: { partials: [1], pitch: 700, ring: 0.006, noise: [3800, 0.6], contact: 0.03, roughness: 1.6 },
  earth: { partials: [1, 1.7], pitch: 85, ring: 0.05, noise: [420, 0.5], contact: 0.05, roughness: 1.2 },
  water: { partials: [1, 1.4], pitch: 520, ring: 0.05, noise: [1500, 0.6], contact: 0.05, roughness: 0.9 },
} satisfies Record<string, Material>;

export type MaterialName = keyof typeof MATERIALS;
