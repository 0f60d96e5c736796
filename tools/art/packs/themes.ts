/*
 * Turns the interface theme of a pack into a list of pictures, one for each planned piece; nothing
 * is drawn until a picture's `draw` is called. `drawPiece` then hands the piece to the drawing
 * code for its kind, and title pictures go on to `backdrop`, which picks the scene. A pack without
 * a theme yields an empty list.
 */
import { GAUGE_BOUNDS } from "@halvane/shared/content/packs/gauge-bounds";
import { themeAssetId, themeAssetPath } from "@halvane/shared/content/packs/pack-paths";
import { type GenreThemePiece, planGenreTheme } from "@halvane/shared/content/packs/planning/theme";
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import type { PicturesOfPack } from "../drawing/picture-family";
import type { Landscape } from "../terrain/landscape";
import { type Genre, genreOf } from "./genre";
import { drawButton, drawGauge, drawPanel } from "./themes/pieces";
import { ruin } from "./themes/ruin";
import { spires } from "./themes/spires";
import { station } from "./themes/station";
import { town } from "./themes/town";
import type { ViewPalette } from "./themes/view-colors";

/**
 * The word alone does not settle the scene: "skyline" is a station in science fiction and a town
 * in the other genres.
 */
function backdrop(word: string, genre: Genre, palette: ViewPalette): Landscape {
  if (word === "spires") return spires(palette);
  if (word === "ruin") return ruin(palette);
  if (word === "skyline") return (genre === "sci-fi" ? station : town)(palette);
  throw new Error(`Unknown backdrop "${word}".`);
}

function drawPiece(piece: GenreThemePiece, genre: Genre, packId: string): ImageBuffer {
  switch (piece.piece) {
    case "title":
      return backdrop(piece.backdrop, genre, piece.palette).image;
    case "panel":
    case "dialogue":
      return drawPanel(piece, genre).toImage();
    case "button":
    case "button-selected":
      return drawButton(piece, genre).toImage();
    case "hp-bar":
    case "mp-bar":
      // The lookup is asserted and not checked, so a pack whose theme has gauges needs its own
      // entry in GAUGE_BOUNDS.
      return drawGauge(piece, genre, GAUGE_BOUNDS[packId]!).toImage();
  }
}

/** Draws the frames, gauges and title picture of a pack's interface. */
export const picturesOf: PicturesOfPack = (pack) =>
  pack.themeSpec
    ? planGenreTheme(pack.themeSpec).pieces.map((piece) => ({
        assetId: themeAssetId(pack.themeSpec!.id, piece.piece),
        path: themeAssetPath(pack.themeSpec!.id, piece.piece),
        record: [pack.genre, piece],
        draw: () => drawPiece(piece, genreOf(pack), pack.id),
      }))
    : [];
