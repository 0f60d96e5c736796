import type { Cell } from "@halvane/shared/maps/cells";
import { placeMapStamp, type StampPlacement } from "@halvane/shared/maps/stamp-placement";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { MapStamp } from "@halvane/shared/model/map-stamps";
import { applyMapOperation } from "../painting/edit-active-map";
import { shownName } from "./stamp-groups";
import { withLayersFor } from "./stamp-layers";
import { withoutDoubles } from "./without-doubles";

/** The stamps drawn from a tileset, in the project's order. */
export function compatibleStamps(
  { mapStamps }: Pick<ProjectBundle, "mapStamps">,
  tilesetId: string,
): MapStamp[] {
  return mapStamps.filter((stamp) => stamp.tilesetId === tilesetId);
}

/** Places the stamp with its top-left on the cell and answers what came of it, for the author. */
export function placeStamp(stamp: MapStamp, cell: Cell): string {
  let report = "";
  applyMapOperation(`Place ${shownName(stamp)} stamp`, (map) => {
    const placement = placeMapStamp(withLayersFor(stamp, map, cell), stamp, cell.x, cell.y);
    report = reportOf(stamp, placement);
    return withoutDoubles(map.events, placement.map);
  });
  return report;
}

function reportOf(stamp: MapStamp, { refused, clipped, cells, eventIds }: StampPlacement): string {
  const name = shownName(stamp);
  if (refused) return `${name} is built from another tileset and was not placed.`;
  if (clipped) return `${name}: part of it did not fit and was left out.`;
  return `${name}: ${cells} tiles, ${eventIds.length} events.`;
}
