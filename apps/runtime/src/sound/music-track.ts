import { loopSections, type MusicTrackPlan } from "./music-plan";
import { PlayingSound } from "./playing-sound";

export interface TrackSnapshot {
  assetId: string;
  entryId?: string;
  baseVolume: number;
  rate: number;
  pan: number;
  playing: boolean;
  paused: boolean;
  suspended: boolean;
  markers: string[];
  seekSeconds: number;
}

interface TrackStart {
  /** What the player's settings make of the track's own volume. */
  level: number;
  /** In seconds. */
  position: number;
  /** Waits for the end of a battle. */
  suspended: boolean;
}

/** A piece of music or ambience that is sounding, or waits for the end of a battle. */
export class MusicTrack {
  readonly plan: MusicTrackPlan;
  readonly sound: PlayingSound;
  readonly #sections: string[];
  /** Moved by tweens; a factor of its own, so that a volume slider does not disturb a fade. */
  fade: number;
  suspended: boolean;
  /** It fades out, and ends then. */
  isLeaving = false;

  constructor(output: AudioNode, buffer: AudioBuffer, plan: MusicTrackPlan, start: TrackStart) {
    const { level, position, suspended } = start;
    this.plan = plan;
    this.suspended = suspended;
    this.fade = plan.fadeInMs > 0 ? 0 : 1;
    this.#sections = loopSections(plan).map(({ name }) => name);
    this.sound = new PlayingSound(output, buffer, {
      volume: plan.volume * level * this.fade,
      rate: plan.rate,
      pan: plan.pan,
      loop: plan.loop,
      loopStart: plan.loopStart,
      // The editor lets a piece repeat from its start to an earlier end, too.
      ...(plan.loopEnd > plan.loopStart && { loopEnd: plan.loopEnd }),
      position,
      paused: suspended,
    });
  }

  /** Until something else takes its place. */
  get goesOn(): boolean {
    return !this.isLeaving && (this.sound.playing || this.suspended);
  }

  /** Multiplies the track's own volume and its fade. */
  setLevel(level: number, glideSeconds?: number): void {
    this.sound.setVolume(this.plan.volume * level * this.fade, glideSeconds);
  }

  suspend(): void {
    this.suspended = true;
    this.sound.pause();
  }

  resume(): void {
    this.suspended = false;
    this.sound.resume();
  }

  snapshot(): TrackSnapshot {
    const { assetId, entryId, volume, rate, pan } = this.plan;
    return {
      assetId,
      ...(entryId && { entryId }),
      baseVolume: volume,
      rate,
      pan,
      playing: this.sound.playing,
      paused: this.sound.paused,
      suspended: this.suspended,
      markers: [...this.#sections],
      seekSeconds: Math.round(this.sound.position * 1000) / 1000,
    };
  }
}
