import { updateCollisionForTileset } from "@halvane/shared/maps/collision-for-tileset";
import type { GameMap } from "@halvane/shared/model/maps";
import type { Tileset } from "@halvane/shared/model/tilesets";
import { mergeWork, type Versions } from "./merge-work";
import { areSameRecords } from "./same-records";

/**
 * Returns a function that updates the collision in all versions of a map for the merged tilesets: one author may have
 * blocked a tile while another painted with it.
 */
export function tilesetFollower(tilesets: Versions): (maps: Versions) => Versions {
  const [before, own, others] = tilesets;
  const isEdited = !areSameRecords(before, own);
  const isEditedByOthers = !areSameRecords(before, others);
  const merged = mergeWork(...tilesets);
  return (maps) => {
    const [was, mine, theirs] = maps;
    // Each author's maps already follow that author's tilesets.
    const isMixed =
      (isEdited && !areSameRecords(was, theirs)) || (isEditedByOthers && !areSameRecords(was, mine));
    if (!isMixed) return maps;
    try {
      return maps.map((map, index) => followTileset(map, tilesets[index], merged)) as Versions;
    } catch (failure) {
      console.warn("The collision of a damaged map could not be updated.", failure);
      return maps;
    }
  };
}

function followTileset(map: unknown, ...tilesets: unknown[]): unknown {
  const { tilesetId } = Object(map);
  const [before, after] = (tilesets as (Tileset[] | undefined)[]).map((list) =>
    list?.find(({ id }) => id === tilesetId),
  );
  if (!before || !after || before === after) return map;
  return updateCollisionForTileset(map as GameMap, before, after);
}
