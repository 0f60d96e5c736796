import { packCharacterSheetAssetId, packCharacterSheetPath } from "@halvane/shared/content/packs/pack-paths";
import { characterSheet } from "../designs/people/draw-character";
import { roleOf } from "../designs/people/roles";
import type { PicturesOfPack } from "../drawing/picture-family";

export const picturesOf: PicturesOfPack = (pack) =>
  pack.characters.map((character) => {
    const { id, design } = character;
    const role = roleOf(pack.id, character);
    return {
      assetId: packCharacterSheetAssetId(pack.id, id),
      path: packCharacterSheetPath(pack.id, id),
      record: { design, role },
      draw: () => characterSheet(design, role),
    };
  });
