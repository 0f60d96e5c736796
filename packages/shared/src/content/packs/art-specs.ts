/**
 * Declares plain data shapes for the objects, icons and themes of a pack. A theme refers to its
 * frame and backdrop by string and carries its own palette.
 */
export interface GenreObjectSpec {
  id: string;
  name: string;
  shape: string;
  color: string;
  accent?: string;
  behavior?: "static" | "stateful" | "switched" | "animated";
  width?: number;
  height?: number;
  tags?: string[];
}

export interface GenreIconSpec {
  id: string;
  name: string;
  shape: string;
  group: "weapon" | "armor" | "item" | "skill" | "status";
  tint?: string;
  motif?: string;
  tags?: string[];
}

/**
 * Ink, panel, frame and accent are required; readers have to handle the other colors being
 * undefined.
 */
export interface GenreThemePalette {
  ink: string;
  panel: string;
  frame: string;
  accent: string;
  text?: string;
  danger?: string;
  mana?: string;
  sky?: string;
  land?: string;
}

export interface GenreThemeSpec {
  id: string;
  name: string;
  frame: string;
  backdrop: string;
  palette: GenreThemePalette;
}
