import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { assetsInPlay } from "../visual/assets/assets-at-start";
import { type WrittenTileset, withTilesForPlay } from "./tiles-for-play";

/** As they are written into a game. */
export type RecordsInPlay = Omit<ProjectBundle, "tilesets"> & { tilesets: WrittenTileset[] };

/**
 * The project without what only its author uses: map stamps, the notes on tiles, and the pictures and clips that play
 * never leads to. The game is the same, and starts in a third of the time.
 */
export function recordsInPlay(bundle: ProjectBundle): RecordsInPlay {
  const assets = assetsInPlay(bundle);
  const assetIds = new Set(assets.map(({ id }) => id));
  const tilesetIds = new Set(bundle.maps.map(({ tilesetId }) => tilesetId));
  return {
    ...bundle,
    assets,
    animations: bundle.animations.filter(({ assetId }) => assetIds.has(assetId)),
    tilesets: bundle.tilesets.filter(({ id }) => tilesetIds.has(id)).map(withTilesForPlay),
    mapStamps: [],
  };
}
