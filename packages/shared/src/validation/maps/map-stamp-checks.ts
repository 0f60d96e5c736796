/*
 * Checks the saved map stamps: that the tileset exists, that it defines the tiles of the cells,
 * that events lie within the stamp, and that their sprites can be found. The whole list is one
 * cache entry, so an edit to one stamp checks all of them again. The generators below do the work,
 * and `checkAll` turns their issues into a list that can be kept.
 */
import type { MapEvent } from "../../model/map-events";
import type { MapStamp } from "../../model/map-stamps";
import { type AssetTable, checkAssetReference } from "../assets/asset-reference";
import type { CheckedProject } from "../checked-project";
import { error, type Issues } from "../issue";
import type { ValidationMemory } from "../memory";
import type { ValidationIssue } from "../validate-project";
import { tileIdsOf } from "./tile-ids";

type Records = CheckedProject["records"];

export function* checkMapStamps({ mapStamps, records, memory }: CheckedProject): Issues {
  // The tilesets and assets are inputs as well, since a stamp that hasn't changed can lose a tile
  // or sprite it refers to.
  yield* memory.getOrCompute(checkAll, mapStamps, records.tilesets, records.assets, memory);
}

function checkAll(
  stamps: readonly MapStamp[],
  tilesets: Records["tilesets"],
  assets: AssetTable,
  memory: ValidationMemory,
): ValidationIssue[] {
  // A generator can be run through only once, so caching it would give the second validation no
  // issues.
  return [...checkEach(stamps, tilesets, assets, memory)];
}

function* checkEach(
  stamps: readonly MapStamp[],
  tilesets: Records["tilesets"],
  assets: AssetTable,
  memory: ValidationMemory,
): Issues {
  for (const stamp of stamps) {
    const location = `Map stamps / ${stamp.name}`;
    const tileset = tilesets.get(stamp.tilesetId);
    if (!tileset) {
      yield error(
        `stamp-tileset:${stamp.id}`,
        location,
        `Tileset "${stamp.tilesetId}" does not exist.`,
        "Assign an existing tileset.",
      );
      // Without a tileset there are no tile ids to compare with. The stamp's events are skipped,
      // too.
      continue;
    }
    const tileIds = tileIdsOf(tileset.tiles, memory);
    for (const { tileId } of stamp.cells) {
      if (tileIds.has(tileId)) continue;
      yield error(
        `stamp-tile:${stamp.id}:${tileId}`,
        location,
        `Stamp tile ${tileId} is not defined by ${tileset.name}.`,
        "Replace the invalid stamp cell.",
      );
    }
    for (const event of stamp.events) yield* checkStampEvent(stamp, event, assets);
  }
}

function* checkStampEvent(stamp: MapStamp, event: MapEvent, assets: AssetTable): Issues {
  const location = `Map stamps / ${stamp.name} / ${event.name}`;
  // Positions count from 0, so in a stamp 3 wide, x = 2 is the last column and x = 3 is outside.
  if (event.x >= stamp.width || event.y >= stamp.height) {
    yield error(
      `stamp-event-position:${stamp.id}:${event.id}`,
      location,
      `Event "${event.name}" sits at ${event.x},${event.y}, outside the ${stamp.width}x${stamp.height} stamp.`,
      "Move the event inside the stamp, or enlarge the stamp.",
    );
  }
  yield* checkAssetReference(assets, event.spriteAssetId, location, "Event sprite");
  for (const page of event.pages) {
    yield* checkAssetReference(assets, page.spriteAssetId, `${location} / ${page.name}`, "Event-page sprite");
  }
}
