/** Strength of harmonic `n`, whose frequency is `f` Hz. */
type Spectrum = (n: number, f: number) => number;

/** The sound of a voice with sustained notes. Times are in seconds. */
export interface SustainedVoice {
  /** Spectra of the softest and the loudest tone. Notes move between them. */
  readonly dark: Spectrum;
  readonly bright: Spectrum;
  /** How much a note's force makes it brighter. */
  readonly push: number;
  /**
   * Each player is a separate, slightly different copy of the tone. With a single player, `spread`
   * has no effect.
   */
  readonly players: number;
  /** Detuning of the outermost players, in cents. */
  readonly spread: number;
  /** Vibrato: depth in cents, cycles per second, and how much the loudness follows. */
  readonly vibrato: number;
  readonly vibratoRate: number;
  readonly tremolo: number;
  /**
   * Scales the rise of the note, which force and short notes make quicker. `headStart` also uses
   * 40% of it to start the note early: 0.044 seconds for `strings`.
   */
  readonly attack: number;
  /**
   * Is added to the length of the note. The fade reaches zero exactly at the end of this time.
   */
  readonly release: number;
  /** Above 0, sustained notes get louder; below 0, they start loud and get quieter. */
  readonly swell: number;
  /** Noise of breath or bow. */
  readonly air: number;
}

/**
 * A bell curve over pitch rather than Hz: 1 at `center` and about 0.37 at `octaves` above or below
 * it. bump(900, 450, 0.8) is one octave off and gives exp(-1.5625), about 0.21. `f` must be above
 * 0.
 */
const bump = (f: number, center: number, octaves: number) =>
  Math.exp(-((Math.log2(f / center) / octaves) ** 2));
/**
 * Lets low frequencies pass and cuts high ones. The result is 0.5 at `at`; one octave higher it is
 * 1/17 with steepness 4, but 1/9 with steepness 3.
 */
const roof = (f: number, at: number, steepness = 4) => 1 / (1 + (f / at) ** steepness);
/** A spectrum with only the given harmonics. */
const only =
  (...strengths: number[]): Spectrum =>
  (n) =>
    strengths[n - 1] ?? 0;
/**
 * Harmonics of a pulse wave that is high for 29% of its period, still without the usual division
 * by `n`, which the spectra add themselves. The second gets about 0.97, the seventh only 0.09,
 * because 7 * 0.29 is nearly a whole number.
 */
const pulseHarmonic = (n: number) => Math.abs(Math.sin(Math.PI * n * 0.29));
/**
 * `only` ignores the frequency, so this list is kept apart for `flute` to combine with a `roof`.
 * Harmonics above the sixth are 0.
 */
const fluteBright = only(0.8, 0.8, 0.45, 0.2, 0.1, 0.05);

/**
 * Only the proportions within a spectrum matter, because `timbresOf` scales each one to the same
 * level. Multiplying a whole spectrum by a constant changes nothing, but at least one harmonic
 * must be above 0, or that scaling divides by zero.
 */
export const SUSTAINED_VOICES = {
  strings: {
    // The bump stays at 450 Hz whatever the note, like the resonance of a wooden body, so each
    // note emphasizes different harmonics.
    dark: (n, f) => n ** -1.25 * (0.6 + bump(f, 450, 0.8)) * roof(f, 3200),
    bright: (n, f) => n ** -0.75 * (0.6 + bump(f, 500, 0.8) + 0.8 * bump(f, 2300, 0.7)) * roof(f, 4800),
    push: 0.8,
    players: 5,
    spread: 8,
    vibrato: 11,
    vibratoRate: 5.4,
    tremolo: 0,
    attack: 0.11,
    release: 0.32,
    swell: 0.25,
    air: 0.012,
  },
  lowstrings: {
    // An attack of 0.025 is below the 0.03 from which `addPlayer` slides into the pitch, so these
    // notes start in tune.
    dark: (n, f) => n ** -1.1 * roof(f, 2400),
    bright: (n, f) => n ** -0.7 * (0.5 + bump(f, 400, 1) + 0.4 * bump(f, 1800, 0.6)) * roof(f, 3800),
    push: 0.7,
    players: 3,
    spread: 6,
    vibrato: 6,
    vibratoRate: 5,
    tremolo: 0,
    attack: 0.025,
    release: 0.11,
    swell: -0.3,
    air: 0.02,
  },
  flute: {
    dark: only(1, 0.35, 0.14, 0.04),
    bright: (n, f) => fluteBright(n, f) * roof(f, 6000),
    push: 0.75,
    players: 1,
    spread: 0,
    vibrato: 13,
    vibratoRate: 5.1,
    tremolo: 0.13,
    attack: 0.055,
    release: 0.12,
    swell: 0.15,
    air: 0.05,
  },
  horn: {
    dark: (n, f) => n ** -1.2 * roof(f, 1400, 3),
    // The flat slope gives loud tones their brass edge: before bump and roof, harmonic 8 keeps 8
    // ** -0.4, about 0.44, against 0.08 in the dark spectrum.
    bright: (n, f) => n ** -0.4 * (0.5 + bump(f, 800, 1.1)) * roof(f, 3000),
    push: 0.9,
    players: 2,
    spread: 4,
    vibrato: 4,
    vibratoRate: 4.8,
    tremolo: 0,
    attack: 0.045,
    release: 0.16,
    swell: -0.25,
    air: 0.008,
  },
  reed: {
    // Even harmonics are weakened, which sounds hollow. Before the roof, the second gets 0.3 *
    // 0.41 = 0.12 and the third 0.24. Louder tones lose part of this contrast.
    dark: (n, f) => (n % 2 ? 1 : 0.3) * n ** -1.3 * roof(f, 2500),
    bright: (n, f) => (n % 2 ? 1 : 0.55) * n ** -0.8 * (0.4 + bump(f, 1200, 0.7)) * roof(f, 3600),
    push: 0.8,
    players: 1,
    spread: 0,
    vibrato: 8,
    vibratoRate: 5.3,
    tremolo: 0.05,
    attack: 0.04,
    release: 0.1,
    swell: 0.1,
    air: 0.012,
  },
  choir: {
    // The bumps act as the formants of a vowel. The small constant keeps harmonics between them
    // from vanishing.
    dark: (n, f) => n ** -0.8 * (0.05 + bump(f, 380, 0.5) + 0.25 * bump(f, 850, 0.3)) * roof(f, 3000),
    // The formants lie elsewhere than in the dark spectrum, so force changes the vowel as well as
    // the brightness. With a push of 0.3, this spectrum's share stays at or below 0.33 for forces
    // up to 1.
    bright: (n, f) =>
      n ** -0.6 *
      (0.04 + bump(f, 700, 0.4) + 0.6 * bump(f, 1150, 0.25) + 0.2 * bump(f, 2700, 0.2)) *
      roof(f, 3800),
    push: 0.3,
    players: 6,
    spread: 13,
    vibrato: 16,
    vibratoRate: 5.2,
    tremolo: 0,
    attack: 0.2,
    release: 0.45,
    swell: 0.2,
    air: 0.02,
  },
  pulse: {
    dark: (n, f) => (pulseHarmonic(n) / n) * roof(f, 2600, 3),
    bright: (n, f) => (pulseHarmonic(n) / n ** 0.8) * roof(f, 5200),
    push: 0.8,
    players: 2,
    spread: 5,
    vibrato: 9,
    vibratoRate: 5.6,
    tremolo: 0,
    attack: 0.008,
    release: 0.07,
    swell: -0.35,
    air: 0,
  },
  pad: {
    // Has no bumps, so the tone keeps the same smooth slope over its whole range.
    dark: (n, f) => n ** -1.4 * roof(f, 1900),
    bright: (n, f) => n ** -1 * roof(f, 3200),
    push: 0.4,
    players: 4,
    spread: 9,
    vibrato: 4,
    vibratoRate: 4.2,
    tremolo: 0,
    attack: 0.28,
    release: 0.6,
    swell: 0.2,
    air: 0,
  },
  bass: {
    // The low roof leaves mostly the first harmonics. The swell of -0.45 lets a held note sink to
    // 55% of its initial loudness.
    dark: (n, f) => n ** -1.1 * roof(f, 700, 3),
    bright: (n, f) => n ** -0.6 * roof(f, 1500, 3),
    push: 0.8,
    players: 1,
    spread: 0,
    vibrato: 0,
    vibratoRate: 5,
    tremolo: 0,
    attack: 0.012,
    release: 0.09,
    swell: -0.45,
    air: 0,
  },
  /** A loud, old double reed. */
  shawm: {
    dark: (n, f) => (pulseHarmonic(n) / n) * (0.3 + bump(f, 1000, 0.8)) * roof(f, 3000),
    bright: (n, f) =>
      (pulseHarmonic(n) / n ** 0.6) * (0.3 + bump(f, 1100, 0.7) + 0.5 * bump(f, 2700, 0.4)) * roof(f, 4600),
    push: 0.8,
    players: 1,
    spread: 0,
    vibrato: 11,
    vibratoRate: 5.7,
    tremolo: 0.06,
    attack: 0.022,
    release: 0.07,
    swell: -0.2,
    air: 0.01,
  },
  /** A hurdy-gurdy: two strings on a turning wheel. */
  drone: {
    // Two players 8 cents apart beat slowly against each other, at 220 Hz about once per second,
    // before their random detuning and drift.
    dark: (n, f) => n ** -0.9 * (0.4 + bump(f, 500, 0.8)) * roof(f, 1800),
    bright: (n, f) => n ** -0.7 * (0.4 + bump(f, 600, 0.8) + 0.4 * bump(f, 1700, 0.5)) * roof(f, 3000),
    push: 0.6,
    players: 2,
    spread: 4,
    vibrato: 2,
    vibratoRate: 3.1,
    tremolo: 0.09,
    attack: 0.09,
    release: 0.2,
    swell: 0.1,
    air: 0.015,
  },
  /** A single player with an old bow. */
  fiddle: {
    dark: (n, f) => n ** -1.1 * (0.4 + bump(f, 480, 0.6) + 0.3 * bump(f, 1200, 0.4)) * roof(f, 2600),
    bright: (n, f) => n ** -0.75 * (0.4 + bump(f, 520, 0.6) + 0.8 * bump(f, 1300, 0.5)) * roof(f, 4000),
    push: 0.75,
    players: 1,
    spread: 0,
    vibrato: 15,
    vibratoRate: 5,
    tremolo: 0.07,
    attack: 0.06,
    release: 0.14,
    swell: 0.3,
    air: 0.03,
  },
  /** Free reeds with leaky bellows. */
  bellows: {
    // Odd and even harmonics differ less than in `reed`, so the tone is fuller.
    dark: (n, f) => n ** -1 * (n % 2 ? 1 : 0.6) * roof(f, 1800),
    bright: (n, f) => n ** -0.7 * (n % 2 ? 1 : 0.7) * (0.5 + bump(f, 900, 0.7)) * roof(f, 3000),
    push: 0.5,
    players: 2,
    spread: 5,
    vibrato: 0,
    vibratoRate: 4.4,
    tremolo: 0.08,
    attack: 0.1,
    release: 0.12,
    swell: 0.2,
    air: 0.014,
  },
  sax: {
    dark: (n, f) => n ** -0.9 * (0.5 + bump(f, 550, 0.7)) * roof(f, 2000),
    bright: (n, f) => n ** -0.5 * (0.4 + bump(f, 750, 0.8) + 0.5 * bump(f, 1900, 0.5)) * roof(f, 3900),
    push: 0.85,
    players: 1,
    spread: 0,
    vibrato: 14,
    vibratoRate: 5.2,
    tremolo: 0.08,
    attack: 0.032,
    release: 0.08,
    swell: -0.15,
    air: 0.025,
  },
  /** Men humming. */
  humming: {
    // Nearly everything lies around 280 Hz, as with a closed mouth. The bright spectrum moves this
    // bump up to 420 Hz and strengthens the higher ones.
    dark: (n, f) => n ** -1 * (0.1 + bump(f, 280, 0.6) + 0.1 * bump(f, 1000, 0.3)) * roof(f, 1600),
    bright: (n, f) =>
      n ** -0.8 *
      (0.1 + bump(f, 420, 0.6) + 0.4 * bump(f, 900, 0.3) + 0.1 * bump(f, 2400, 0.2)) *
      roof(f, 2800),
    push: 0.5,
    players: 5,
    spread: 12,
    vibrato: 9,
    vibratoRate: 4.7,
    tremolo: 0,
    attack: 0.14,
    release: 0.35,
    swell: 0.15,
    air: 0.018,
  },
  /** A wet finger on the rim of a glass. */
  rim: {
    dark: only(1, 0.06, 0.1),
    bright: only(1, 0.16, 0.26, 0.03, 0.08),
    push: 0.6,
    players: 3,
    spread: 5,
    vibrato: 3,
    vibratoRate: 3.3,
    tremolo: 0.07,
    attack: 0.24,
    release: 0.8,
    swell: 0.3,
    air: 0.006,
  },
} satisfies Record<string, SustainedVoice>;

export type SustainedVoiceName = keyof typeof SUSTAINED_VOICES;
