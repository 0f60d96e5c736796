/**
 * Draws pictures of shipped tracks, to check them without listening: the written notes above, the spectrum below.
 * Also prints their loudness and how their power is distributed between low and high frequencies.
 */
import { readFileSync } from "node:fs";
import { PACKS } from "@halvane/shared/content/packs/registry";
import {
  STARTER_AMBIENCE_SPECS,
  STARTER_MUSIC_SPECS,
} from "@halvane/shared/content/starter/audio/starter-tracks";
import {
  audioAssetId,
  type GenreAudioSpec,
  planGenreAudio,
} from "@halvane/shared/content/starter/audio/track-plan";
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { filledPicture, setPixel } from "../art/drawing/picture";
import { writePreview } from "../art/drawing/shipped-picture";
import { loudnessOf } from "./mastering/loudness";
import { spectrumOf } from "./measures/spectrum";
import { LEAD, readScore } from "./score/read-score";
import type { Score } from "./score/score";
import { PACK_SCORES } from "./scores/pack-scores";
import { STARTER_SCORES } from "./scores/starter-scores";
import { shippedSounds } from "./shipped-sounds";
import { decodeWav, type Recording } from "./wav";

const WIDTH = 1100;
const ROLL = 300;
const SOUND = 320;
const WINDOW = 2048;
/**
 * Both limits are MIDI pitches. They set the height of a note row, and nothing clips notes outside
 * them.
 */
const LOWEST_NOTE = 28;
const HIGHEST_NOTE = 100;
/** Upper limits of the compared frequency bands, in Hz. */
const BANDS = [150, 400, 1000, 2500, 11025];
const PART_COLORS = [
  [90, 170, 255],
  [120, 210, 140],
  [200, 140, 230],
  [230, 120, 110],
  [160, 170, 180],
  [90, 200, 200],
] as const;

function drawNotes(image: ImageBuffer, score: Score, spec: GenreAudioSpec): void {
  const { notes, loopBeats } = readScore(score, planGenreAudio(spec));
  // 300 rows for 72 semitones give 4 rows each. Pitch 60 starts at row 300 - 32 * 4 = 172, and the
  // lowest note fills rows 300 to 303, inside the gap left above the spectrum.
  const height = Math.floor(ROLL / (HIGHEST_NOTE - LOWEST_NOTE));
  const fill = (left: number, right: number, pitch: number, [r, g, b]: readonly [number, number, number]) => {
    const top = ROLL - (pitch - LOWEST_NOTE) * height;
    for (let x = left; x < right; x++)
      for (let y = top; y < top + height; y++) setPixel(image, x, y, [r, g, b, 255]);
  };
  // Beat lines are drawn before the notes so that they stay behind them. Every fourth is brighter.
  for (let beat = 0; beat < loopBeats; beat++) {
    const x = Math.round((beat / loopBeats) * WIDTH);
    const gray = beat % 4 === 0 ? 110 : 45;
    for (let y = 0; y < ROLL; y++) setPixel(image, x, y, [gray, gray, gray, 255]);
  }
  // Reversed so that the first part is drawn last and isn't covered by the others.
  [...notes].reverse().forEach(([name, part], index) => {
    const color = name === LEAD ? ([255, 220, 90] as const) : PART_COLORS[index % PART_COLORS.length]!;
    for (const { at, beats, pitch } of part) {
      const left = Math.round((at / loopBeats) * WIDTH);
      // Ending 2 pixels early separates repeated notes. In a loop of 64 beats, a note of 1 beat at
      // 0 covers 15 pixels instead of 17.
      fill(left, Math.round(((at + beats) / loopBeats) * WIDTH) - 2, pitch, color);
    }
  });
}

function drawSound(image: ImageBuffer, above: number, { rate, samples }: Recording): void {
  const top = Math.log2(rate / 2);
  const bottom = Math.log2(60);
  for (let x = 0; x < WIDTH; x++) {
    // Centers the window on the time of the column, so the first column starts 1024 samples before
    // the beginning.
    const start = Math.floor((x / WIDTH) * samples.length) - WINDOW / 2;
    const window = Float32Array.from(
      { length: WINDOW },
      (_, i) => samples[(start + i + samples.length) % samples.length]!,
    );
    const strengths = spectrumOf(window);
    for (let y = 0; y < SOUND; y++) {
      // The scale is logarithmic, so each octave has the same height. At a rate of 22050, the top
      // row is 11025 Hz and the middle one about 813 Hz.
      const frequency = 2 ** (top - (y / SOUND) * (top - bottom));
      // The top row would give entry 1024, one past the end, so it is limited to 1023. 1000 Hz at
      // a rate of 22050 reads entry 93.
      const strength = strengths[Math.min(WINDOW / 2 - 1, Math.round((frequency / rate) * WINDOW))]!;
      // Maps -85 dB to 0 and -15 dB to 1, so -50 dB gives 0.5. The small addend keeps silence from
      // becoming the logarithm of 0.
      const light = Math.max(0, Math.min(1, (20 * Math.log10(strength + 1e-9) + 85) / 70));
      // Blue peaks near the middle and red rises before green, so the colors go from black through
      // violet to yellow.
      setPixel(image, x, above + y, [255 * light ** 1.2, 255 * light ** 2.2, 140 * Math.sin(3 * light), 255]);
    }
  }
}

/** Loudness, highest peak, difference between loud and quiet windows in decibels, and the share of each band. */
function measure({ rate, samples }: Recording, loop: boolean): string {
  const shares = BANDS.map(() => 0);
  const powers: number[] = [];
  // Windows overlap by half, and a remainder shorter than a window is left out.
  for (let start = 0; start + WINDOW <= samples.length; start += WINDOW / 2) {
    let whole = 0;
    spectrumOf(samples.subarray(start, start + WINDOW)).forEach((strength, k) => {
      const frequency = (k * rate) / WINDOW;
      // Takes the first limit that isn't exceeded, so 300 Hz belongs to the second band. The last
      // limit must reach half the sample rate, or the highest frequencies find no band.
      const band = BANDS.findIndex((end) => frequency <= end);
      shares[band]! += strength ** 2;
      whole += strength ** 2;
    });
    powers.push(10 * Math.log10(whole + 1e-12));
  }
  const all = shares.reduce((sum, share) => sum + share, 0);
  const peak = samples.reduce((most, sample) => Math.max(most, Math.abs(sample)), 0);
  const sorted = powers.sort((a, b) => a - b);
  // Ignores the extremes. Of 100 windows, it subtracts the sixth quietest from the fifth loudest.
  const range = sorted[Math.floor(sorted.length * 0.95)]! - sorted[Math.floor(sorted.length * 0.05)]!;
  return [
    loudnessOf(samples, { rate, loop }).toFixed(1).padStart(7),
    peak.toFixed(2).padStart(6),
    range.toFixed(1).padStart(6),
    ...shares.map((share) => `${((100 * share) / all).toFixed(0)}%`.padStart(6)),
  ].join("");
}

const words = process.argv.slice(2);
const sounds = new Map(shippedSounds().map((sound) => [sound.assetId, sound]));
// The column widths must match the padding in measure and that of the track names below.
console.log(`${"".padEnd(26)}   loud  peak range${BANDS.map((end) => `<${end}`.padStart(6)).join("")}`);
for (const spec of [
  ...STARTER_MUSIC_SPECS,
  ...STARTER_AMBIENCE_SPECS,
  ...PACKS.flatMap(({ audioSpecs }) => audioSpecs),
]) {
  // Without arguments every track is drawn. Otherwise one matching part of the id is enough.
  if (words.length > 0 && !words.some((word) => spec.id.includes(word))) continue;
  const recording = decodeWav(readFileSync(sounds.get(audioAssetId(spec))!.file));
  console.log(spec.id.padEnd(26) + measure(recording, spec.kind !== "victory"));
  // A pack score replaces a starter score with the same id. Without a score, the picture has only
  // the spectrum.
  const score = { ...STARTER_SCORES, ...PACK_SCORES }[spec.id];
  const above = score ? ROLL + 8 : 0;
  const image = filledPicture(WIDTH, above + SOUND, [15, 17, 22, 255]);
  if (score) drawNotes(image, score, spec);
  drawSound(image, above, recording);
  writePreview(`audio-${spec.id}`, image);
}
