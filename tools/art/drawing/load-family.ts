import type { PackPicture, PictureFamily, PicturesOfPack } from "./picture-family";
import { packFile, packPictureTable, pictureTablePath, shippedPath } from "./shipped-picture";

/** A picture with the places where its file and its facts go. */
export interface ShippedPicture extends Omit<PackPicture, "path"> {
  readonly file: string;
  readonly table: string;
}

type FamilyModule = { readonly PICTURES: PictureFamily } | { readonly picturesOf: PicturesOfPack };

/** Lists the pictures of a family, those of a pack family for every pack. Nothing is drawn yet. */
export async function loadFamily(name: string, module: string): Promise<ShippedPicture[]> {
  const family: FamilyModule = await import(module);
  if ("PICTURES" in family) {
    const table = pictureTablePath(name);
    return Object.entries(family.PICTURES).map(([assetId, draw]) => ({
      assetId,
      draw,
      record: null,
      file: shippedPath(assetId),
      table,
    }));
  }
  const { PACKS } = await import("@halvane/shared/content/packs/registry");
  return PACKS.flatMap((pack) =>
    family.picturesOf(pack).map(({ path, ...picture }) => ({
      ...picture,
      file: packFile(pack.id, path),
      table: packPictureTable(pack.id),
    })),
  );
}
