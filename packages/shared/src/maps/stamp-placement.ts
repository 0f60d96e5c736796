import type { MapEvent } from "../model/map-events";
import type { MapStamp } from "../model/map-stamps";
import type { GameMap, TileLayer } from "../model/maps";
import type { LayerRole } from "../model/tilesets";
import { copyCells, EMPTY_TILE, mapIndex } from "./cells";
import { copyEvents } from "./copy-events";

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

/** Places a stamp on the map. (x, y) is its top-left corner. */
export function placeMapStamp(
  map: GameMap,
  stamp: MapStamp,
  originX: number,
  originY: number,
): StampPlacement {
  if (stamp.tilesetId !== map.tilesetId) {
    return { map, eventIds: [], cells: 0, clipped: false, refused: true };
  }
  const indexOf = (x: number, y: number) => mapIndex(map, originX + x, originY + y);
  const cellCount = map.width * map.height;
  const layers = map.layers.map((layer) =>
    layer.locked ? layer : { ...layer, data: copyCells(layer.data, cellCount, EMPTY_TILE) },
  );
  const collision = copyCells(map.collision, cellCount, false);

  clearUnderGround(layers, stamp, indexOf);
  const drawn = drawCells(layers, stamp, indexOf);
  for (const index of drawn) collision[index] = false;
  let clipped = drawn.length < stamp.cells.length;
  for (const cell of stamp.collisionCells) {
    const index = indexOf(cell.x, cell.y);
    if (index < 0) clipped = true;
    else collision[index] = true;
  }
  const events = placeEvents(map, stamp, originX, originY);
  return {
    map: { ...map, layers, collision, events: [...map.events, ...events] },
    eventIds: events.map((event) => event.id),
    cells: drawn.length,
    clipped: clipped || events.length < stamp.events.length,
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
function clearUnderGround(
  layers: TileLayer[],
  stamp: MapStamp,
  indexOf: (x: number, y: number) => number,
): void {
  const unlocked = layers.filter((layer) => !layer.locked);
  for (const cell of stamp.cells) {
    const index = cell.layer === "ground" ? indexOf(cell.x, cell.y) : -1;
    if (index < 0) continue;
    for (const layer of unlocked) layer.data[index] = EMPTY_TILE;
  }
}

/** Writes the tiles and returns their cells. */
function drawCells(
  layers: TileLayer[],
  stamp: MapStamp,
  indexOf: (x: number, y: number) => number,
): number[] {
  const layerOf = (role: LayerRole) => layers.find((layer) => layer.role === role);
  const targets = {
    ground: layerOf("ground"),
    details: layerOf("details"),
    foreground: layerOf("foreground"),
  };
  const drawn: number[] = [];
  for (const { x, y, layer, tileId } of stamp.cells) {
    const index = indexOf(x, y);
    const target = targets[layer];
    if (index < 0 || !target || target.locked) continue;
    target.data[index] = tileId;
    drawn.push(index);
  }
  return drawn;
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
