/*
 * Works out everything a visual theme needs before its pictures exist: the full palette, the
 * content of each picture and the theme record that refers to the pictures by asset id.
 * `planGenreTheme` builds the plan, and `themeAssetFor` then describes one picture of it as an
 * asset. Both get ids from `themeAssetId` with the same theme id and piece, which is what ties the
 * record to its assets.
 */
import type { Asset } from "../../../model/assets";
import type { VisualTheme } from "../../../model/visual-theme";
import { originalPicture } from "../../original-picture";
import type { GenreThemePalette, GenreThemeSpec } from "../art-specs";
import { themeAssetId, themeId } from "../pack-paths";

/**
 * There is no default for the accent color, so the theme itself has to supply it.
 */
const PALETTE_DEFAULTS = {
  text: "#f6efdd",
  danger: "#c04a4a",
  mana: "#5670cf",
  sky: "#5d7fa8",
  land: "#3d5140",
};

/** Sizes in pixels and display names, in the order of the records. */
const PIECES = {
  panel: { width: 96, height: 96, name: "Panel" },
  dialogue: { width: 96, height: 96, name: "Dialogue Panel" },
  button: { width: 192, height: 40, name: "Button" },
  "button-selected": { width: 192, height: 40, name: "Selected Button" },
  "hp-bar": { width: 192, height: 16, name: "HP Bar" },
  "mp-bar": { width: 192, height: 16, name: "MP Bar" },
  title: { width: 640, height: 360, name: "Title Background" },
} as const;

export type ThemePiece = keyof typeof PIECES;
/**
 * `Object.keys` returns plain strings, hence the cast. The keys keep the order in which they are
 * written above.
 */
const THEME_PIECES = Object.keys(PIECES) as ThemePiece[];

/** Width of a piece's border, which isn't stretched (nine-slice scaling). */
export const THEME_PANEL_SLICE = 24;

/** The content of one picture of a theme. */
export interface GenreThemePiece {
  piece: ThemePiece;
  width: number;
  height: number;
  frame: string;
  backdrop: string;
  palette: Required<GenreThemePalette>;
  /**
   * The border is cut from both sides, so a panel 96 pixels wide keeps 96 - 2 * 24 = 48 that
   * stretch.
   */
  slice: number;
  /** The color that fills a gauge. */
  fill?: string;
  selected?: boolean;
}

export interface GenreThemePlan {
  spec: GenreThemeSpec;
  palette: Required<GenreThemePalette>;
  frame: string;
  backdrop: string;
  pieces: GenreThemePiece[];
  theme: VisualTheme;
}

export function planGenreTheme(spec: GenreThemeSpec): GenreThemePlan {
  const { id, name, frame, backdrop } = spec;
  // The theme's own colors come second and so replace the defaults.
  const palette = { ...PALETTE_DEFAULTS, ...spec.palette };
  // Fields that only some pieces have. They are spread last below, so an entry here would also
  // override a common field.
  const special: Partial<Record<ThemePiece, Partial<GenreThemePiece>>> = {
    "button-selected": { selected: true },
    "hp-bar": { fill: palette.danger },
    "mp-bar": { fill: palette.mana },
  };
  return {
    spec,
    palette,
    frame,
    backdrop,
    pieces: THEME_PIECES.map((piece) => {
      const { width, height } = PIECES[piece];
      return { piece, width, height, frame, backdrop, palette, slice: THEME_PANEL_SLICE, ...special[piece] };
    }),
    theme: {
      id: themeId(id),
      name,
      titleBackgroundAssetId: themeAssetId(id, "title"),
      panelAssetId: themeAssetId(id, "panel"),
      dialoguePanelAssetId: themeAssetId(id, "dialogue"),
      buttonAssetId: themeAssetId(id, "button"),
      buttonSelectedAssetId: themeAssetId(id, "button-selected"),
      hpBarAssetId: themeAssetId(id, "hp-bar"),
      mpBarAssetId: themeAssetId(id, "mp-bar"),
      primaryTextColor: palette.text,
      accentColor: palette.accent,
      dangerColor: palette.danger,
    },
  };
}

export function themeAssetFor({ spec }: GenreThemePlan, piece: ThemePiece, path: string): Asset {
  const { width, height, name } = PIECES[piece];
  return originalPicture(
    {
      id: themeAssetId(spec.id, piece),
      name: `${spec.name} ${name}`,
      category: "backgrounds",
      path,
      tags: ["genre-pack", "gui", "theme"],
    },
    {
      width,
      height,
      // Menus must be opaque, so that the map doesn't show through.
      transparentExpected: false,
      uniformColorAllowed: false,
      role: piece === "title" ? "background" : "gui",
    },
  );
}
