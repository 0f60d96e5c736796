import { packCreatureSheetAssetId, packCreatureSheetPath } from "@halvane/shared/content/packs/pack-paths";
import { breedOf } from "../designs/creatures/breeds";
import { creatureSheet } from "../designs/creatures/draw-creature";
import type { PicturesOfPack } from "../drawing/picture-family";

export const picturesOf: PicturesOfPack = (pack) =>
  pack.creatures.map(({ id, design }) => {
    const breed = breedOf(design, id);
    return {
      assetId: packCreatureSheetAssetId(pack.id, id),
      path: packCreatureSheetPath(pack.id, id),
      record: { design, breed },
      draw: () => creatureSheet(design, breed),
    };
  });
