import type { PlayingSound } from "./playing-sound";

interface Effect {
  assetId: string;
  /** In seconds, on the audio context's clock. */
  startedAt: number;
  sound: PlayingSound;
  volume: number;
}

interface Output {
  /** In seconds. */
  now(): number;
  /** Returns undefined if the sound isn't loaded. */
  begin(assetId: string, volume: number, pan: number, onEnd: () => void): PlayingSound | undefined;
}

/** Shorter than one frame of the game. */
const ONE_MOMENT_SECONDS = 0.01;

/** Sound effects, which play once alongside the music. */
export class SoundEffects {
  readonly #output: Output;
  readonly #playing = new Set<Effect>();
  /** The player's volume for all effects. */
  #level: number;
  /** Asset id → the sound's volume in the project. */
  #ownLevels: ReadonlyMap<string, number> = new Map();
  /** Asset ids of recorded dialogue. */
  #voiceClips: ReadonlySet<string> = new Set();
  /** When the player last continued, in seconds on the audio context's clock. */
  #continuedAt = 0;

  constructor(output: Output, level: number) {
    this.#output = output;
    this.#level = level;
  }

  get count(): number {
    return this.#playing.size;
  }

  setLevel(level: number): void {
    this.#level = level;
    for (const { sound, volume } of this.#playing) sound.setVolume(volume * level);
  }

  setOwnLevels(levels: ReadonlyMap<string, number>): void {
    this.#ownLevels = levels;
  }

  setVoiceClips(assetIds: ReadonlySet<string>): void {
    this.#voiceClips = assetIds;
  }

  /** Call this when the player continues: the next voice clip then ends those that are still playing. */
  endMessage(): void {
    this.#continuedAt = this.#output.now();
  }

  /**
   * Plays a sound. If the same sound has already started at this moment, for example because an attack hits several
   * enemies, it plays only once: two copies would distort.
   */
  play(assetId: string, wantedVolume: number, pan: number): void {
    const volume = wantedVolume * (this.#ownLevels.get(assetId) ?? 1);
    const startedAt = this.#output.now();
    const isVoice = (id: string) => this.#voiceClips.has(id);
    if (isVoice(assetId)) this.stop((id, began) => isVoice(id) && began < this.#continuedAt);
    for (const twin of this.#playing) {
      if (twin.assetId !== assetId || startedAt - twin.startedAt > ONE_MOMENT_SECONDS) continue;
      twin.volume = Math.max(twin.volume, volume);
      twin.sound.setVolume(twin.volume * this.#level);
      return;
    }
    const sound = this.#output.begin(assetId, volume * this.#level, pan, () => this.#playing.delete(effect));
    if (!sound) return;
    const effect: Effect = { assetId, startedAt, sound, volume };
    this.#playing.add(effect);
  }

  stop(isMeant: (assetId: string, startedAt: number) => boolean = () => true): void {
    for (const { assetId, startedAt, sound } of this.#playing) {
      if (isMeant(assetId, startedAt)) sound.stop();
    }
  }
}
