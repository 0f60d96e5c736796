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
  /** The volume from the player's settings. It multiplies the track's own volume. */
  level: number;
  /** In seconds. */
  position: number;
  /** Starts paused until a battle ends. */
  suspended: boolean;
}

/** Music or ambience that is playing, or is paused during a battle. */
export class MusicTrack {
  readonly plan: MusicTrackPlan;
  readonly sound: PlayingSound;
  readonly #sections: string[];
  /** From 0 to 1, animated by tweens. Separate from the volume, so that a volume slider doesn't disturb a fade. */
  fade: number;
  suspended: boolean;
  /** The track is fading out and ends afterwards. */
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
      // Also set without an intro: a piece can loop from its start to a point before its end.
      ...(plan.loopEnd > plan.loopStart && { loopEnd: plan.loopEnd }),
      position,
      paused: suspended,
    });
  }

  /** Whether the track keeps playing, now or after a battle, until another one replaces it. */
  get goesOn(): boolean {
    return !this.isLeaving && (this.sound.playing || this.suspended);
  }

  /** Applies the player's volume for music or ambience, which multiplies the track's own volume and its fade. */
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
