/*
 * Plans the world of each pack, then lays out the planned rooms of one tileset at a time on an
 * empty map and writes its picture at two sizes. The places are found first, because the map can
 * only be created once the height of all rows is known. Stamps, visitors and terrain then change
 * the map step by step before it is painted.
 */
import { packAssets } from "@halvane/shared/content/packs/pack-assets";
import { packCharacterSheetAssetId } from "@halvane/shared/content/packs/pack-paths";
import type { GenreEnvironmentPlan } from "@halvane/shared/content/packs/planning/environment/plan-environment";
import { stampEvent } from "@halvane/shared/content/packs/planning/room-things";
import { packTilesetPlans, planPackWorld } from "@halvane/shared/content/packs/planning/world";
import { PACKS } from "@halvane/shared/content/packs/registry";
import { createMap } from "@halvane/shared/maps/create-map";
import { placeMapStamp } from "@halvane/shared/maps/stamp-placement";
import { retileContourTerrain } from "@halvane/shared/maps/terrain/contour-retiling";
import { runSync } from "@halvane/shared/model/sliced-work";
import { enlargePicture } from "../drawing/picture";
import { writePreview } from "../drawing/shipped-picture";
import { tilePainter } from "../packs/grounds/tile-painter";
import { packMapPicture } from "../packs/map-pictures";

/**
 * `npx tsx tools/art/previews/pack-rooms.ts` places the rooms of the genre packs on new maps, one map per tileset,
 * with a person beside each room for scale. Pass words to show only tilesets whose id contains one of them.
 */
const COLUMNS = 44;
const words = process.argv.slice(2);

for (const pack of PACKS) {
  const plans = packTilesetPlans(pack);
  const assets = packAssets(pack, plans);
  const { rooms } = runSync(planPackWorld(pack, plans));
  const painter = tilePainter(pack);
  const visitor = packCharacterSheetAssetId(pack.id, pack.characters[0]!.id);
  for (const plan of plans.values()) {
    const { id } = plan.tileset;
    if (words.length > 0 && !words.some((word) => id.includes(word))) continue;
    const own = rooms.map(({ stamp }) => stamp).filter(({ tilesetId }) => tilesetId === id);
    const places = [];
    let [left, top, tall] = [1, 1, 0];
    for (const stamp of own) {
      // Keeps a column for the visitor and one more at the right edge. A room 10 wide at column 1
      // has its visitor at column 11, and the next room starts at column 14. Once a room no longer
      // fits, a new row starts below the tallest room of the last one.
      if (left + stamp.width + 2 > COLUMNS) [left, top, tall] = [1, top + tall + 1, 0];
      places.push({ stamp, left, top });
      left += stamp.width + 3;
      tall = Math.max(tall, stamp.height);
    }
    const empty = createMap("Rooms", COLUMNS, top + tall + 1, id);
    const [ground, details] = empty.layers;
    const above = { ...details!, id: "layer-above", role: "foreground" as const };
    // The third layer copies the details layer under its own id, with the foreground role.
    let map = { ...empty, layers: [ground!, details!, above] };
    for (const { stamp, left, top } of places) {
      map = placeMapStamp(map, stamp, left, top).map;
      const person = { id: "visitor", name: "", role: "person", spriteAssetId: visitor } as const;
      const y = top + Math.floor(stamp.height / 2);
      map.events.push(stampEvent(person, `${stamp.id}-visitor`, left + stamp.width, y));
    }
    // Runs after the last room is placed, so that it sees the finished terrain. The loop walks the
    // layers of the map as it was before, and only their ids are used.
    for (const layer of map.layers) map = retileContourTerrain(map, layer.id, plan.tileset);
    const draw = painter(plan as GenreEnvironmentPlan);
    const picture = packMapPicture(map, pack, assets, draw);
    console.log(writePreview(`rooms/${id}`, picture));
    writePreview(`rooms/${id}-2x`, enlargePicture(picture, 2));
  }
}
