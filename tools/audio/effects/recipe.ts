interface RecipeTools {
  readonly seconds: number;
  readonly root: number;
  put(layer: Float32Array, at?: number, level?: number): void;
}

export interface Recipe {
  readonly layers: (tools: RecipeTools) => void;
  /** Share of reverb. */
  readonly room?: number;
  /** Decibels relative to the normal loudness. Sounds that play often are quieter. */
  readonly trim?: number;
}
