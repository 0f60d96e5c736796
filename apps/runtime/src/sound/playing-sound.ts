interface SoundOptions {
  volume: number;
  pan?: number;
  rate?: number;
  /** Repeats the section from `loopStart` to `loopEnd` once playback reaches it. Both are in seconds. */
  loop?: boolean;
  loopStart?: number;
  loopEnd?: number;
  /** The start position in seconds. */
  position?: number;
  paused?: boolean;
  /** Called once, when the sound ends or is stopped. */
  onEnd?: () => void;
}

/** Long enough that a volume change makes no click. */
const SMOOTHING_SECONDS = 0.01;
const RELEASE_SECONDS = 5 * SMOOTHING_SECONDS;

/** One playing sound. The browser loops it with sample accuracy, however busy the page is. */
export class PlayingSound {
  readonly #context: BaseAudioContext;
  readonly #output: AudioNode;
  readonly #buffer: AudioBuffer;
  readonly #options: SoundOptions;
  readonly #rate: number;
  readonly #loopStart: number;
  readonly #loopEnd: number;
  #volume: number;
  #voice: { source: AudioBufferSourceNode; level: GainNode } | undefined;
  #startedAt = 0;
  /** The position where playback last started, or where the sound is paused. */
  #offset = 0;
  #ended = false;

  constructor(output: AudioNode, buffer: AudioBuffer, options: SoundOptions) {
    this.#context = output.context;
    this.#output = output;
    this.#buffer = buffer;
    this.#options = options;
    this.#rate = options.rate ?? 1;
    this.#volume = options.volume;
    const { loopStart = 0, loopEnd = buffer.duration } = options;
    const usable = loopStart < Math.min(loopEnd, buffer.duration);
    this.#loopStart = usable ? loopStart : 0;
    this.#loopEnd = usable ? Math.min(loopEnd, buffer.duration) : buffer.duration;
    this.#offset = Math.min(options.position ?? 0, buffer.duration);
    if (!options.paused) this.#start(this.#offset);
  }

  get playing(): boolean {
    return this.#voice !== undefined;
  }

  get paused(): boolean {
    return !this.#ended && !this.#voice;
  }

  /** The position in the file, in seconds. */
  get position(): number {
    if (!this.#voice) return this.#offset;
    const played = this.#offset + (this.#context.currentTime - this.#startedAt) * this.#rate;
    if (!this.#options.loop) return Math.min(played, this.#buffer.duration);
    if (played < this.#loopEnd) return played;
    return this.#loopStart + ((played - this.#loopStart) % (this.#loopEnd - this.#loopStart));
  }

  /** `glideSeconds` is the time constant: about two thirds of the change are done by then. */
  setVolume(volume: number, glideSeconds = SMOOTHING_SECONDS): void {
    if (volume === this.#volume) return;
    this.#volume = volume;
    this.#voice?.level.gain.setTargetAtTime(volume, this.#context.currentTime, glideSeconds);
  }

  pause(): void {
    if (!this.#voice) return;
    this.#offset = this.position;
    this.#release();
  }

  resume(): void {
    if (this.paused) this.#start(this.#offset);
  }

  stop(): void {
    this.#release();
    this.#end();
  }

  #start(offset: number): void {
    const context = this.#context;
    const source = context.createBufferSource();
    source.buffer = this.#buffer;
    source.playbackRate.value = this.#rate;
    source.loop = this.#options.loop ?? false;
    source.loopStart = this.#loopStart;
    source.loopEnd = this.#loopEnd;
    const level = context.createGain();
    if (offset === 0) level.gain.value = this.#volume;
    else {
      // Starting in the middle of a wave would click, so the sound fades in.
      level.gain.value = 0;
      level.gain.setTargetAtTime(this.#volume, context.currentTime, SMOOTHING_SECONDS);
    }
    const panner = context.createStereoPanner();
    panner.pan.value = this.#options.pan ?? 0;
    source.connect(level).connect(panner).connect(this.#output);
    source.onended = () => {
      panner.disconnect();
      if (this.#voice?.source !== source) return;
      this.#voice = undefined;
      this.#offset = 0;
      this.#end();
    };
    source.start(0, offset);
    this.#voice = { source, level };
    this.#startedAt = context.currentTime;
    this.#offset = offset;
  }

  /** Fades the sound out quickly, because cutting it off would click. */
  #release(): void {
    if (!this.#voice) return;
    const { source, level } = this.#voice;
    this.#voice = undefined;
    const now = this.#context.currentTime;
    level.gain.cancelScheduledValues(now);
    level.gain.setTargetAtTime(0, now, SMOOTHING_SECONDS);
    source.stop(now + RELEASE_SECONDS);
  }

  #end(): void {
    if (this.#ended) return;
    this.#ended = true;
    this.#options.onEnd?.();
  }
}
