import type { PackPicture, PictureFamily, PicturesOfPack } from "./picture-family";
import { packFile, packPictureTable, pictureTablePath, shippedPath } from "./shipped-picture";

/** A picture with the paths of its file and its metadata table. */
export interface ShippedPicture extends Omit<PackPicture, "path"> {
  readonly file: string;
  readonly table: string;
}

type FamilyModule = { readonly PICTURES: PictureFamily } | { readonly picturesOf: PicturesOfPack };

/** Lists the pictures of a family without drawing them. Pack families include the pictures of every pack. */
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
