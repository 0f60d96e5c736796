/*
 * Renders sustained notes by reading prepared waveforms instead of summing harmonics for each
 * sample. `playSustained` gets a dark and a bright waveform from `timbresOf`, then `addPlayer`
 * adds every player to one buffer, mixing the two waveforms as the note develops, and `addAir`
 * adds noise. The waveforms are cached across notes. Players and noise draw from the same `random`
 * in a fixed order, so an additional draw changes everything after it.
 */
import { createFilter } from "../signal/filters";
import { samplesOf } from "../signal/mixing";
import type { Random } from "../signal/random";
import { clamp, FULL_TURN, frequencyOf, STUDIO_RATE } from "../signal/units";
import { createWaveTable, readWaveTable } from "../signal/wave-table";
import { SUSTAINED_VOICES, type SustainedVoice, type SustainedVoiceName } from "./sustained-voices";

interface Tone {
  readonly voice: SustainedVoice;
  readonly frequency: number;
  readonly seconds: number;
  readonly force: number;
}

interface Timbres {
  readonly dark: Float32Array;
  readonly bright: Float32Array;
}

/** Higher harmonics would cause aliasing in the finished file. */
const HIGHEST_HARMONIC = 9500;

/**
 * Filled on first use and kept as long as the program runs. Notes share these arrays, so they must
 * not be modified.
 */
const knownTimbres = new Map<string, Timbres>();

/** Returns the dark and the bright waveform of a note, at equal loudness. Notes move between them. */
function timbresOf(name: SustainedVoiceName, frequency: number): Timbres {
  const key = `${name} ${frequency}`;
  const known = knownTimbres.get(key);
  if (known) return known;
  // Keeps every harmonic at or below the limit, except that the first always stays. A note of 440
  // Hz gets floor(21.6) = 21 harmonics; below about 158 Hz the cap of 60 applies.
  const count = clamp(Math.floor(HIGHEST_HARMONIC / frequency), 1, 60);
  const waveOf = (spectrum: SustainedVoice["dark"]) => {
    const harmonics = Array.from({ length: count }, (_, k) => spectrum(k + 1, frequency * (k + 1)));
    // The root of the summed squares. Dividing by it gives both waveforms the same power, so a
    // change in brightness hardly changes the level.
    const level = Math.hypot(...harmonics);
    return createWaveTable(harmonics.map((strength) => strength / level));
  };
  const { dark, bright } = SUSTAINED_VOICES[name];
  const timbres = { dark: waveOf(dark), bright: waveOf(bright) };
  knownTimbres.set(key, timbres);
  return timbres;
}

function releaseAt({ voice, seconds }: Tone, time: number): number {
  // The squared line falls quickly at first and ends softly: halfway through the release, 25% is
  // left.
  return time > seconds ? Math.max(0, 1 - (time - seconds) / voice.release) ** 2 : 1;
}

function loudnessAt(tone: Tone, time: number, start: number, attack: number): number {
  if (time < start) return 0;
  const { swell } = tone.voice;
  // Reaches 97% after `attack` seconds, since exp(-3.5) is about 0.03.
  const rise = 1 - Math.exp((-3.5 * (time - start)) / attack);
  const along = clamp(time / Math.max(tone.seconds, 0.2), 0, 1);
  // A positive swell rises to full loudness a little before the middle and falls back: `strings`
  // goes from about 0.83 to 1 and ends at 0.75. A negative one sinks towards `1 + swell` with a
  // time constant of 0.18 seconds.
  const held =
    swell >= 0
      ? 1 - swell + swell * Math.sin(Math.PI * Math.min(along * 0.9 + 0.1, 1))
      : 1 + swell * (1 - Math.exp(-time / 0.18));
  return rise * held * releaseAt(tone, time);
}

function brightnessAt({ voice, seconds, force }: Tone, time: number, attack: number): number {
  const along = clamp(time / Math.max(seconds, 0.2), 0, 1);
  // Voices that start loud also start bright and then settle. `horn` at force 0.7 settles at 0.7 *
  // 0.9 * 0.55, about 0.35. The others are brightest in the middle.
  const course =
    voice.swell < 0 ? 0.55 + 0.9 * Math.exp(-time / 0.12) : 0.6 + 0.5 * Math.sin(Math.PI * along);
  return clamp(force * voice.push * course * Math.min(1, time / attack), 0, 1);
}

function addPlayer(out: Float32Array, tone: Tone, timbres: Timbres, player: number, random: Random): void {
  const { voice, frequency, seconds, force } = tone;
  const isSection = voice.players > 1;
  // Spreads the players evenly from -1 to 1. Five `strings` players get -8, -4, 0, 4 and 8 cents,
  // each with up to 1 cent of random deviation. A single player must skip this, because it would
  // divide by 0.
  const place = isSection ? (2 * player) / (voice.players - 1) - 1 : 0;
  const cents = isSection ? voice.spread * place + (random() - 0.5) * 2 : 0;
  const wander = 0.35 + random() * 0.5;
  const wanderStart = random();
  const vibratoRate = voice.vibratoRate * (0.93 + 0.14 * random());
  // Harder notes start faster, and the limit lets short notes reach their loudness before they
  // end.
  const attack = Math.min(voice.attack * (1.25 - 0.4 * force), seconds * 0.6);
  const start = random() * attack * 0.35;
  const vibratoStart = random() * 0.2;
  // Detuned players add up by power, not by amplitude, so the root keeps sections about as loud as
  // soloists.
  const gain = 0.3 / Math.sqrt(voice.players);
  let phase = random();
  let step = 0;
  let tremolo = 1;
  for (let i = 0; i < out.length; i++) {
    const time = i / STUDIO_RATE;
    // Pitch and tremolo change slowly, so they are updated only every 16 samples. The first pass
    // sets `step` before it is used.
    if (i % 16 === 0) {
      // Vibrato begins after 0.18 seconds and is complete after 0.53, so short notes stay
      // straight.
      const depth = clamp((time - 0.18) / 0.35, 0, 1);
      const wave = Math.sin(FULL_TURN * (vibratoRate * time + vibratoStart));
      const scoop = voice.attack > 0.03 ? -14 * Math.exp(-time / 0.02) : 0;
      const drift = isSection ? 3.5 * Math.sin(FULL_TURN * (wander * time + wanderStart)) : 0;
      const bend = cents + scoop + drift + voice.vibrato * depth * wave;
      step = (frequency * 2 ** (bend / 1200)) / STUDIO_RATE;
      tremolo = 1 + voice.tremolo * depth * wave;
    }
    phase += step;
    if (phase >= 1) phase -= 1;
    const bright = brightnessAt(tone, time, attack);
    const wave =
      (1 - bright) * readWaveTable(timbres.dark, phase) + bright * readWaveTable(timbres.bright, phase);
    out[i]! += gain * loudnessAt(tone, time, start, attack) * tremolo * wave;
  }
}

/** Adds the noise of breath or bow around the second harmonic, strongest at the attack. */
function addAir(out: Float32Array, tone: Tone, random: Random): void {
  const band = createFilter("band", clamp(tone.frequency * 2, 500, 3500), 0.8);
  const soften = createFilter("low", 5500);
  for (let i = 0; i < out.length; i++) {
    const time = i / STUDIO_RATE;
    const course =
      (1 - Math.exp(-time / 0.012)) * (0.5 + 1.3 * Math.exp(-time / 0.06)) * releaseAt(tone, time);
    out[i]! += tone.voice.air * 2 * course * soften(band(random() * 2 - 1));
  }
}

/** Renders a bowed, blown or sung note without aliasing. More force makes it brighter. */
export function playSustained(
  name: SustainedVoiceName,
  note: number,
  seconds: number,
  force: number,
  random: Random,
): Float32Array {
  const tone: Tone = { voice: SUSTAINED_VOICES[name], frequency: frequencyOf(note), seconds, force };
  // The release reaches zero where the buffer ends, so no extra fade is needed.
  const out = new Float32Array(samplesOf(seconds + tone.voice.release));
  const timbres = timbresOf(name, tone.frequency);
  for (let player = 0; player < tone.voice.players; player++) addPlayer(out, tone, timbres, player, random);
  if (tone.voice.air > 0) addAir(out, tone, random);
  return out.map((sample) => sample * (0.35 + 0.65 * force));
}
