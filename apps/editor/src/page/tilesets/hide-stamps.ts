import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { Tileset } from "@halvane/shared/model/tilesets";

type Assets = readonly Asset[];

/** The path of the tileset's picture, or an empty string without one. */
const picturePathOf = ({ assetId = "" }: Tileset, assets: Assets): string =>
  assets.find(({ id }) => id === assetId)?.path ?? assetId;

/**
 * Hides the stamps of a replaced picture, because they would consist of the wrong tiles. The stamps return with the
 * picture. A picture of the same size usually has the same tiles and keeps its stamps.
 */
export function hideStampsOfOldPicture(
  bundle: ProjectBundle,
  before: Tileset,
  after: Tileset,
  assets: Assets,
): void {
  const sizeOf = (path: string) => {
    const { width, height } = assets.find((asset) => asset.path === path)?.metadata ?? {};
    return `${width} × ${height}`;
  };
  const shown = picturePathOf(after, assets);
  for (const stamp of bundle.mapStamps) {
    if (stamp.tilesetId !== before.id) continue;
    const path = stamp.picturePath ?? picturePathOf(before, assets);
    if (path === shown || sizeOf(path) === sizeOf(shown)) delete stamp.picturePath;
    else stamp.picturePath = path;
  }
}
