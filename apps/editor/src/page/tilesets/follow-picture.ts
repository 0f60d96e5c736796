import { mapIndex } from "@halvane/shared/maps/cells";
import { followTiles } from "@halvane/shared/maps/follow-tiles";
import { isClosed, solidLayers } from "@halvane/shared/maps/solid-things";
import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { GameMap, HiddenMark } from "@halvane/shared/model/maps";
import type { Tileset } from "@halvane/shared/model/tilesets";

type Assets = readonly Asset[];

/**
 * As `followTiles`. A door that somebody has opened looks like a floor once there are no walls: the map remembers it, and
 * it is open when they are back.
 */
export function followPicture(map: GameMap, before: Tileset, after: Tileset): GameMap {
  const { hiddenMarks = [], ...followed } = followTiles(map, before, after);
  const marks = [
    ...hiddenMarks.filter((mark) => map.collision[placeOf(mark, map)] === mark.isClosed),
    ...differingMarks(map, followTiles(followed, after, before)),
  ];
  if (marks.length === 0) return followed.collision === map.collision && !map.hiddenMarks ? map : followed;
  const collision = followed.collision.slice();
  for (const mark of marks) collision[placeOf(mark, map)] = mark.isClosed;
  const layers = solidLayers(followed, after);
  const hidden = marks.filter((mark) => isClosed(layers, placeOf(mark, map)) === mark.isClosed);
  return { ...followed, collision, ...(hidden.length > 0 && { hiddenMarks: hidden }) };
}

/** Cells are told as they lay before the map was resized. */
const NOT_MOVED = { x: 0, y: 0 };

const placeOf = ({ x, y }: HiddenMark, map: GameMap): number =>
  mapIndex(map, x + (map.moved ?? NOT_MOVED).x, y + (map.moved ?? NOT_MOVED).y);

function differingMarks({ collision, width, moved = NOT_MOVED }: GameMap, other: GameMap): HiddenMark[] {
  if (collision === other.collision) return [];
  return collision.flatMap((isClosed, index) =>
    isClosed === other.collision[index]
      ? []
      : { x: (index % width) - moved.x, y: Math.floor(index / width) - moved.y, isClosed },
  );
}

/** Without a picture, tiles show their colours. */
const picturePathOf = ({ assetId = "" }: Tileset, assets: Assets): string =>
  assets.find(({ id }) => id === assetId)?.path ?? assetId;

/**
 * Stamps of the picture before would place its houses in pieces; they are back when it is. A picture of the same size
 * mostly has the same tiles, and keeps them.
 */
export function putStampsAway(bundle: ProjectBundle, before: Tileset, after: Tileset, assets: Assets): void {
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
