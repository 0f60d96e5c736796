import type { MapEvent } from "../model/map-events";
import type { MapStamp, MapStampCell } from "../model/map-stamps";
import type { GameMap } from "../model/maps";
import { LAYER_ROLES } from "../model/tilesets";
import { editsOnMap } from "./cell-edits";
import { type Cell, EMPTY_TILE, mapIndex } from "./cells";
import { copyEvents } from "./copy-events";
import { firstLayer } from "./layers";
import { MapStroke } from "./map-stroke";

/** Longer event ids are cut to this length, so that a number can be added. */
export const ID_STEM_LIMIT = 76;

export interface StampPlacement {
  map: GameMap;
  /** The ids of the added events, in the stamp's order. */
  eventIds: string[];
  /** The number of tiles written. */
  cells: number;
  /** True if some of the stamp's tiles, collision cells or events couldn't be placed. */
  clipped: boolean;
  /** True if nothing was placed because the stamp belongs to another tileset. */
  refused: boolean;
}

/** Places a stamp on the map. (x, y) is its top-left corner. The result shares the cell lists that don't change. */
export function placeMapStamp(
  map: GameMap,
  stamp: MapStamp,
  originX: number,
  originY: number,
): StampPlacement {
  if (stamp.tilesetId !== map.tilesetId) {
    return { map, eventIds: [], cells: 0, clipped: false, refused: true };
  }
  const onMap = <C extends Cell>(cells: readonly C[]) =>
    editsOnMap(
      map,
      cells.map((cell) => ({ ...cell, x: originX + cell.x, y: originY + cell.y })),
    );
  const stroke = new MapStroke(map);
  const tiles = onMap(stamp.cells);
  clearUnderGround(stroke, tiles);
  const drawn = drawTiles(stroke, tiles);
  stroke.paintCollision(drawn.map((cell) => ({ ...cell, blocked: false })));
  const blocked = onMap(stamp.collisionCells);
  stroke.paintCollision(blocked.map((cell) => ({ ...cell, blocked: true })));
  const events = placeEvents(map, stamp, originX, originY);
  return {
    map: { ...stroke.map, events: [...map.events, ...events] },
    eventIds: events.map((event) => event.id),
    cells: drawn.length,
    clipped:
      drawn.length < stamp.cells.length ||
      blocked.length < stamp.collisionCells.length ||
      events.length < stamp.events.length,
    refused: false,
  };
}

/** Returns the id, or the id with the first free number after it. */
export function uniqueEventId(taken: ReadonlySet<string>, base: string): string {
  const stem = base.slice(0, ID_STEM_LIMIT);
  let id = stem;
  for (let number = 2; taken.has(id); number += 1) id = `${stem}-${number}`;
  return id;
}

/** New ground replaces everything on its cell. */
function clearUnderGround(stroke: MapStroke, tiles: readonly MapStampCell[]): void {
  const ground = tiles.filter(({ layer }) => layer === "ground");
  for (const { id, data } of stroke.map.layers) {
    const covered = ground.filter(({ x, y }) => data[mapIndex(stroke.map, x, y)] !== EMPTY_TILE);
    stroke.paintTiles(
      id,
      covered.map(({ x, y }) => ({ x, y, tileId: EMPTY_TILE })),
    );
  }
}

/** Writes each tile to the first layer with its role, as `firstLayer` finds it. Returns the written tiles. */
function drawTiles(stroke: MapStroke, tiles: readonly MapStampCell[]): readonly MapStampCell[] {
  return LAYER_ROLES.flatMap((role) => {
    const target = firstLayer(stroke.map, role);
    const own = tiles.filter(({ layer }) => layer === role);
    return target && stroke.paintTiles(target.id, own) ? own : [];
  });
}

/** Returns copies of the stamp's events with new ids, because self switches are stored by event id. */
function placeEvents(map: GameMap, stamp: MapStamp, originX: number, originY: number): MapEvent[] {
  const taken = new Set(map.events.map((event) => event.id));
  const place = ({ x, y }: MapEvent) => ({ x: originX + x, y: originY + y });
  const templates = stamp.events.filter((template) => {
    const { x, y } = place(template);
    return mapIndex(map, x, y) >= 0;
  });
  const newId = (template: MapEvent) => {
    const id = uniqueEventId(taken, `${stamp.id}-${template.id}`);
    taken.add(id);
    return id;
  };
  return copyEvents(templates, newId).map((event) => ({ ...event, ...place(event) }));
}
