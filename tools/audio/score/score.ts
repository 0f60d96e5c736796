import type { DrumName } from "../instruments/drums";
import type { VoiceName } from "../instruments/play";

/** How a part stands in the mix. */
interface PartMix {
  /** Decibels against the lead. */
  readonly level?: number;
  /** Share of the room's sound. */
  readonly room?: number;
  readonly force?: number;
}

interface VoicePart extends PartMix {
  readonly voice: VoiceName;
  /** Length of the sounded notes against the written ones. */
  readonly gate?: number;
}

/** Written notes, bar by bar: a rhythm, then degrees of the scale. See README.md for the form of all texts. */
export interface TunePart extends VoicePart {
  readonly tune: string;
  readonly octave?: number;
}

/** Voices between tune and bass, found from the chords; held, or played in a figure. */
export interface InnerPart extends VoicePart {
  readonly inner: number;
  readonly range: string;
  readonly play?: string;
  /** Fill thirds with a step between; only held voices do. */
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

/** A piece of music. Key, tempo and length stand in the track's record. */
export interface Score {
  readonly chords: string;
  /** Named rhythms, in beats. */
  readonly rhythm?: Readonly<Record<string, string>>;
  /** Where the second half of a beat falls; 0.5 is even. */
  readonly swing?: number;
  /** Seconds that the room rings. */
  readonly hall: number;
  /** Decibels by which the lead stands above all others together. */
  readonly leadAbove?: number;
  readonly lead: TunePart;
  readonly parts: Readonly<Record<string, Part>>;
}
