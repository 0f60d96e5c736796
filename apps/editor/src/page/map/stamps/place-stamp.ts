import type { Cell } from "@halvane/shared/maps/cells";
import { placeMapStamp, type StampPlacement } from "@halvane/shared/maps/stamp-placement";
import { changesCell, solidLayers } from "@halvane/shared/maps/tile-solidity";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { MapStamp } from "@halvane/shared/model/map-stamps";
import type { GameMap } from "@halvane/shared/model/maps";
import { counted } from "@halvane/shared/text/counted";
import { applyMapOperation, tilesetOf } from "../painting/edit-active-map";
import { shownName } from "./stamp-groups";
import { withLayersFor } from "./stamp-layers";
import { withoutDuplicateEvents } from "./without-duplicate-events";

/** The stamps that match a tileset and its current picture, in the project's order. */
export function compatibleStamps(
  { mapStamps }: Pick<ProjectBundle, "mapStamps">,
  tilesetId: string,
): MapStamp[] {
  return mapStamps.filter((stamp) => stamp.tilesetId === tilesetId && stamp.picturePath === undefined);
}

/** Places the stamp with its top left corner on the cell and returns a report for the author. */
export function placeStamp(stamp: MapStamp, cell: Cell): string {
  let report = "";
  applyMapOperation(`Place ${shownName(stamp)} stamp`, (map) => {
    const layered = withLayersFor(stamp, map, cell);
    const placement = placeMapStamp(layered, stamp, cell.x, cell.y);
    report = reportOf(stamp, placement);
    const isWhole = stamp.cells.some(({ layer }) => layer === "ground");
    const placed = isWhole ? placement.map : withMarksBelow(layered, placement.map);
    return withoutDuplicateEvents(map.events, placed);
  });
  return report;
}

/**
 * Keeps cells blocked if they still contain something solid. A stamp without ground tiles, such as a tree, doesn't
 * open them.
 */
function withMarksBelow(before: GameMap, placed: GameMap): GameMap {
  const tileset = tilesetOf(before);
  if (!tileset) return placed;
  const was = solidLayers(before, tileset);
  const is = solidLayers(placed, tileset);
  const staysClosed = (index: number) => before.collision[index]! && !changesCell(was, is, index);
  return { ...placed, collision: placed.collision.map((isClosed, index) => isClosed || staysClosed(index)) };
}

function reportOf(stamp: MapStamp, { refused, clipped, cells, eventIds }: StampPlacement): string {
  const name = shownName(stamp);
  if (refused) return `${name} is built from another tileset and was not placed.`;
  if (clipped) return `${name}: part of it did not fit and was left out.`;
  return `${name}: ${counted(cells, "tile")}, ${counted(eventIds.length, "event")}.`;
}
