import type { DrumName } from "../instruments/drums";
import type { VoiceName } from "../instruments/play";

/** The mix settings of a part. */
interface PartMix {
  /** Decibels relative to the lead. */
  readonly level?: number;
  /** Share of reverb. */
  readonly room?: number;
  readonly force?: number;
}

interface VoicePart extends PartMix {
  readonly voice: VoiceName;
  /** Length of played notes relative to their written length. */
  readonly gate?: number;
}

/** Notes written bar by bar: a rhythm, then scale degrees. README.md describes the syntax. */
export interface TunePart extends VoicePart {
  readonly tune: string;
  readonly octave?: number;
}

/** Voices between melody and bass, generated from the chords as sustained notes or as a pattern. */
export interface InnerPart extends VoicePart {
  readonly inner: number;
  readonly range: string;
  readonly play?: string;
  /** Adds passing notes between notes a third apart. Only for sustained voices. */
  readonly passing?: boolean;
}

export interface BassPart extends VoicePart {
  readonly bass: string;
  readonly low: string;
}

export interface DrumPart extends PartMix {
  readonly hits: Partial<Record<DrumName, string>>;
}

export type Part = TunePart | InnerPart | BassPart | DrumPart;

/** A piece of music. The track's record contains key, tempo and length. */
export interface Score {
  readonly chords: string;
  /** Named rhythms, in beats. */
  readonly rhythm?: Readonly<Record<string, string>>;
  /** Position of the second half of a beat; 0.5 is straight. */
  readonly swing?: number;
  /** Length of the reverb in seconds. */
  readonly hall: number;
  /** How many decibels the lead is above all other parts together. */
  readonly leadAbove?: number;
  readonly lead: TunePart;
  readonly parts: Readonly<Record<string, Part>>;
}
