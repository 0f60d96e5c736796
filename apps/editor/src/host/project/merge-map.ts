import { EMPTY_TILE } from "@halvane/shared/maps/cells";
import { fitMapTo } from "@halvane/shared/maps/resize-map";
import { isRecord } from "@halvane/shared/model/is-record";
import type { MapEvent } from "@halvane/shared/model/map-events";
import { type GameMap, MapSchema, type TileLayer } from "@halvane/shared/model/maps";
import { runSync } from "@halvane/shared/model/sliced-work";
import { packLists } from "../../bridge/packed-cells";
import { keysInOrder, mergeWork } from "./merge-work";
import { areSameRecords } from "./same-records";

type Versions = [before: GameMap, own: GameMap, others: GameMap];

/**
 * Like `mergeWork`, but merges a map's settings, events and cells separately, because several people may work on one
 * map. If both sides have changed the same part, the author's version wins. `onReplaced` then gets the other event or
 * layer, or the other map if both have changed the same cell or setting, or moved the same event.
 *
 * A map stays whole if a version is damaged.
 */
export function mergeMap(
  before: unknown,
  own: unknown,
  others: unknown,
  onReplaced: (replaced: unknown) => void = () => {},
): unknown {
  if (areSameRecords(before, own)) return others;
  if (areSameRecords(before, others) || areSameRecords(own, others)) return own;
  const replaced = new Set<unknown>();
  const merged = mergeParts([before, own, others], (part) =>
    replaced.add(isRecord(part) && part.id ? part : others),
  );
  for (const part of merged ? replaced : [others]) onReplaced(part);
  return merged ?? own;
}

/** Returns undefined if the map has to stay whole. */
function mergeParts(versions: unknown[], onReplaced: (part?: unknown) => void): GameMap | undefined {
  try {
    // Unpacked, the cells of large maps would block the window for seconds.
    const packed = versions.map((map) => runSync(packLists(map))) as Versions;
    if (!packed.every(isComplete)) return undefined;
    const maps = withOneSize(packed, onReplaced);
    const cells = mergeCells(maps, onReplaced);
    // With its id, the map would be a record: one conflict would discard all changes of others.
    const [was, mine, theirs] = maps.map(({ id, events, ...map }) => ({
      ...map,
      ...cells,
      events: Object.fromEntries(events.map((event) => [event.id, partsOfEvent(event)])),
    }));
    const conflicts = new Set<unknown>();
    const reportPart = (part: unknown) => {
      const event = maps[2].events.find(({ id }) => id === Object(part).id);
      conflicts.add(event?.id);
      onReplaced(event ?? part);
    };
    const { schemaVersion, ...parts } = mergeWork(was!, mine!, theirs!, reportPart);
    const events = Object.entries(parts.events).map(([id, event]) =>
      // The author's commands might not suit the others' pages.
      joinEvent(conflicts.has(id) ? { ...mine!.events[id]!, place: event.place } : event),
    );
    const merged = { schemaVersion, id: maps[1].id, ...parts, events };
    // If each side has deleted a different layer, for example, none is left.
    return MapSchema.safeParse(merged).success ? (merged as GameMap) : undefined;
  } catch (failure) {
    console.warn("A map could not be merged.", failure);
    return undefined;
  }
}

type EventParts = ReturnType<typeof partsOfEvent>;

/**
 * One side can move an event or change its graphic while the other writes its commands. The trigger and the conditions
 * stay with the commands that they were chosen for.
 */
const partsOfEvent = (event: MapEvent) => ({
  place: [event.x, event.y] as const,
  commands: {
    id: event.id,
    pages: event.pages.map(({ id, trigger, conditions, commands }) => ({
      id,
      trigger,
      conditions,
      commands,
    })),
  },
  content: {
    ...event,
    x: 0,
    y: 0,
    pages: event.pages.map((page) => ({ ...page, trigger: "signal" as const, conditions: [], commands: [] })),
  },
});

function joinEvent({ place: [x, y], commands, content }: EventParts): MapEvent {
  const pages = content.pages.map((page, index) => ({ ...page, ...commands.pages[index] }));
  return { ...content, x, y, pages };
}

function isComplete({ width, height, layers, collision, regions, events }: GameMap): boolean {
  // In a file edited by hand, two layers or events can have the same id.
  const hasCopies = (records: { id: string }[]) => new Set(records.map(({ id }) => id)).size < records.length;
  if (hasCopies(layers) || hasCopies(events)) return false;
  const lists = [...layers.map(({ data }) => data), collision, regions];
  return lists.every(({ length }) => length === width * height);
}

/** How far a map reaches to the left, top, right and bottom of the cell that was its first one when it was created. */
const reachOf = ({ width, height, moved: { x, y } = { x: 0, y: 0 } }: GameMap) => [
  x,
  y,
  width - x,
  height - y,
];

/**
 * Gives all versions the author's size, and the cells that others have added. Cells that only others have removed stay,
 * because the author may have worked there.
 */
function withOneSize(maps: Versions, onReplaced: () => void): Versions {
  const [before, own, others] = maps;
  const [reachBefore, ownReach, othersReach] = maps.map(reachOf);
  const [left, top, right, bottom] = ownReach!.map((mine, side) => {
    const [was, theirs] = [reachBefore![side]!, othersReach![side]!];
    const merged = mine === was ? Math.max(mine, theirs) : mine;
    if (merged < theirs || theirs < was) onReplaced();
    return merged;
  }) as [number, number, number, number];
  const size = { width: left + right, height: top + bottom, moved: { x: left, y: top } };
  // What only others have cut off then counts as added by the author.
  return [fitMapTo(before, others), own, others].map((map) => fitMapTo(map, size)) as Versions;
}

/** Merges each layer, the collision and the regions cell by cell. */
function mergeCells(maps: Versions, onReplaced: () => void) {
  const [before, own, others] = maps;
  const conflicts = new Uint8Array(own.collision.length);
  const merge = <Cell>(was: Cell[], mine: Cell[], theirs: Cell[]) => {
    if (areSameRecords(was, mine)) return theirs;
    if (areSameRecords(was, theirs)) return mine;
    // Packed cells can have 16 or 32 bits. The result needs the larger size.
    const widest = (mine as unknown) instanceof Int16Array ? theirs : mine;
    return widest.map((_, index) => {
      const cell = mine[index]!;
      if (cell === was[index]) return theirs[index]!;
      if (theirs[index] !== was[index] && theirs[index] !== cell) conflicts[index] = 1;
      return cell;
    });
  };
  const mergeLayer = (was?: TileLayer, mine?: TileLayer, theirs?: TileLayer) => {
    const layer = theirs ?? mine;
    const isInOne = !layer || (!was && !(mine && theirs));
    if (isInOne) return mergeWork(was, mine, theirs, onReplaced);
    // A missing layer counts as an empty one: undoing the first tree on a map deletes the layer of the treetops, to which
    // others may have added some.
    const empty = layer.data.map(() => EMPTY_TILE);
    const data = merge(was?.data ?? empty, mine?.data ?? empty, theirs?.data ?? empty);
    const isDeleted = !(mine && theirs) && data.every((tile) => tile === EMPTY_TILE);
    if (isDeleted) return mergeWork(was, mine, theirs, onReplaced);
    const [before, own, others] = [was, mine, theirs].map((version) => ({ ...(version ?? layer), data }));
    return mergeWork(before, own, others, onReplaced);
  };
  const [idsBefore, ownIds, othersIds] = maps.map(({ layers }) => layers.map(({ id }) => id));
  const layers = keysInOrder(idsBefore!, ownIds!, othersIds!).flatMap((id) => {
    const [was, mine, theirs] = maps.map((map) => map.layers.find((layer) => layer.id === id));
    return mergeLayer(was, mine, theirs) ?? [];
  });
  const regions = merge(before.regions, own.regions, others.regions);
  const collision = merge(before.collision, own.collision, others.collision);
  if (!conflicts.includes(1)) return { layers, regions, collision };
  onReplaced();
  // Where the author's tile has replaced another one, such as water, the cell also gets the author's collision.
  const ownCollision = (isBlocked: boolean, index: number) =>
    conflicts[index] ? own.collision[index]! : isBlocked;
  return { layers, regions, collision: collision.map(ownCollision) };
}
