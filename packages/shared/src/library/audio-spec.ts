/** A shipped music track or ambience bed, described by what it plays; absent fields take the builder's defaults. */
export interface GenreAudioSpec {
  id: string;
  name: string;
  kind: "theme" | "battle" | "victory" | "ambience";
  /** A note such as "a3". */
  root?: string;
  mode?: string;
  /** Beats per minute. */
  tempo?: number;
  bars?: number;
  voice?: string;
  figure?: string;
  texture?: string;
  /** Length of an ambience bed. */
  seconds?: number;
  volume?: number;
  tags?: string[];
  notes?: string;
}
