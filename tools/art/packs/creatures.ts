/*
 * Lists one sheet for each creature of a pack, with a function that draws it on demand from the
 * creature's design, breed and grid.
 */
import { LARGE_FIGURES } from "@halvane/shared/content/packs/large-figures";
import { packCreatureSheetAssetId, packCreatureSheetPath } from "@halvane/shared/content/packs/pack-paths";
import { breedOf } from "../designs/creatures/breeds";
import { creatureSheet } from "../designs/creatures/draw-creature";
import type { PicturesOfPack } from "../drawing/picture-family";

export const picturesOf: PicturesOfPack = (pack) =>
  pack.creatures.map(({ id, design }) => {
    const breed = breedOf(design, id);
    const assetId = packCreatureSheetAssetId(pack.id, id);
    // The key is the asset id, not the creature's id. Creatures without an entry pass on
    // undefined.
    const grid = LARGE_FIGURES.get(assetId);
    return {
      assetId,
      path: packCreatureSheetPath(pack.id, id),
      record: { design, breed, grid },
      draw: () => creatureSheet(design, breed, grid),
    };
  });
