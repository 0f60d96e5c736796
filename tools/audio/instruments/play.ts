import { randomOf } from "../signal/random";
import { type PluckedVoiceName, playPlucked } from "./plucked";
import { playStruck, STRUCK_VOICES, type StruckVoiceName } from "./struck";
import { playSustained } from "./sustained";
import { SUSTAINED_VOICES, type SustainedVoiceName } from "./sustained-voices";

export type VoiceName = SustainedVoiceName | PluckedVoiceName | StruckVoiceName;

const isStruck = (voice: VoiceName): voice is StruckVoiceName => Object.hasOwn(STRUCK_VOICES, voice);
const isSustained = (voice: VoiceName): voice is SustainedVoiceName => Object.hasOwn(SUSTAINED_VOICES, voice);

/** How many seconds early a note starts, so that voices with a slow attack are heard on the beat. */
export const headStart = (voice: VoiceName): number =>
  isSustained(voice) ? SUSTAINED_VOICES[voice].attack * 0.4 : 0;

/** Renders one note with its release. Equal notes with a different `take` vary slightly. */
export function playNote(
  voice: VoiceName,
  note: number,
  seconds: number,
  force = 0.7,
  take = 1,
): Float32Array {
  if (isSustained(voice)) {
    return playSustained(voice, note, seconds, force, randomOf(`${voice}${note}${take}`));
  }
  if (isStruck(voice)) return playStruck(voice, note, seconds, force);
  return playPlucked(voice, note, seconds, force, randomOf(`${voice}${note}`));
}
