/*
 * Lists a portrait for each character that asks for one, and draws it only when the draw function
 * is called.
 */
import {
  packCharacterPortraitAssetId,
  packCharacterPortraitPath,
} from "@halvane/shared/content/packs/pack-paths";
import { colorDrawing } from "../designs/colors";
import { characterColors } from "../designs/people/colors";
import { roleOf } from "../designs/people/roles";
import { sitterOf } from "../designs/people/sitter";
import type { PicturesOfPack } from "../drawing/picture-family";
import { addBackground } from "../figures/portraits/backdrop";
import { drawPortrait } from "../figures/portraits/portrait";

export const picturesOf: PicturesOfPack = (pack) =>
  pack.characters
    .filter(({ portrait }) => portrait)
    .map((character) => {
      const { id, design, tags } = character;
      const role = roleOf(pack.id, character);
      const palette = pack.themeSpec?.palette;
      // Enemies get the danger color and all others the sky color. A missing theme or color leads
      // to the fixed blue, so an enemy never falls back to the sky.
      const wall = (tags.includes("enemy") ? palette?.danger : palette?.sky) ?? "#4d6f9a";
      return {
        assetId: packCharacterPortraitAssetId(pack.id, id),
        path: packCharacterPortraitPath(pack.id, id),
        record: { design, role, wall },
        // From the inside out: pose the sitter, draw, color, and put the wall behind.
        draw: () =>
          addBackground(
            colorDrawing(
              drawPortrait(sitterOf(design, role, `${pack.id} ${id}`)),
              characterColors(design, 0),
            ),
            wall,
          ),
      };
    });
