/*
 * Lists one sheet of pictures for each character of a pack, with its id, its path, the inputs of
 * the drawing and a function that draws it only when called.
 */
import { LARGE_FIGURES } from "@halvane/shared/content/packs/large-figures";
import { packCharacterSheetAssetId, packCharacterSheetPath } from "@halvane/shared/content/packs/pack-paths";
import { bladeMasterSheet } from "../designs/people/blade-master";
import { characterSheet } from "../designs/people/draw-character";
import { roleOf } from "../designs/people/roles";
import type { PicturesOfPack } from "../drawing/picture-family";

export const picturesOf: PicturesOfPack = (pack) =>
  pack.characters.map((character) => {
    const { id, design } = character;
    const role = roleOf(pack.id, character);
    const assetId = packCharacterSheetAssetId(pack.id, id);
    const grid = LARGE_FIGURES.get(assetId);
    return {
      assetId,
      path: packCharacterSheetPath(pack.id, id),
      record: { design, role, grid },
      // A character with an entry under its asset id uses that grid and the other drawing
      // function. The record holds the same three values.
      draw: () => (grid ? bladeMasterSheet(design, role, grid) : characterSheet(design, role)),
    };
  });
