import { followTiles } from "@halvane/shared/maps/follow-tiles";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { GameMap } from "@halvane/shared/model/maps";
import type { Tileset } from "@halvane/shared/model/tilesets";
import { useEditorStore } from "../store/editor-store";

/** By asset id. */
type MarksOfPictures = ReadonlyMap<string | undefined, boolean[]>;

/** What a map's marks were with other pictures, by its present ones. */
const marksLeft = new WeakMap<readonly boolean[], MarksOfPictures>();

/** A door that somebody has opened looks like a floor once there are no walls: whoever goes back finds it open. */
export function followPicture(map: GameMap, before: Tileset, after: Tileset): GameMap {
  const left = marksLeft.get(map.collision);
  const collision = left?.get(after.assetId);
  const followed = collision ? { ...map, collision } : followTiles(map, before, after);
  marksLeft.set(followed.collision, new Map([...(left ?? []), [before.assetId, map.collision]]));
  return followed;
}

/**
 * Stamps of the picture before would place its houses in pieces; they are back when it is. A picture of the same size
 * mostly has the same tiles, and keeps them.
 */
export function putStampsAway(bundle: ProjectBundle, before: Tileset, after: Tileset): void {
  const { assets, mapStamps } = useEditorStore.getState().openedProject!.bundle;
  const [left, shown] = [before, after].map(({ assetId }) => assets.find(({ id }) => id === assetId));
  const isAsLarge =
    left?.metadata.width === shown?.metadata.width && left?.metadata.height === shown?.metadata.height;
  for (const [position, { tilesetId, picturePath }] of mapStamps.entries()) {
    if (tilesetId !== before.id) continue;
    if (picturePath === (shown?.path ?? "")) delete bundle.mapStamps[position]!.picturePath;
    else if (picturePath === undefined && !isAsLarge)
      bundle.mapStamps[position]!.picturePath = left?.path ?? "";
  }
}
