/** Where a sound is put together. */
interface Bench {
  readonly seconds: number;
  /** The sound's own note. */
  readonly root: number;
  put(layer: Float32Array, at?: number, level?: number): void;
}

export interface Recipe {
  readonly layers: (bench: Bench) => void;
  /** Share of the room's sound. */
  readonly room?: number;
  /** Decibels against the usual loudness; what is heard often is quieter. */
  readonly trim?: number;
}
