import { type CellRange, differingRange, recordCopy } from "@halvane/shared/maps/copied-cells";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { PackedCells } from "@halvane/shared/model/cell-lists";
import type { GameMap } from "@halvane/shared/model/maps";
import { runSync, type SlicedWork } from "@halvane/shared/model/sliced-work";
import { arePackedCells, packCells, unpackCells } from "../../bridge/packed-cells";

/**
 * The project as stored in an undo step. Every stroke on a map with millions of cells creates a new list of them, and
 * a hundred such lists would fill the memory. So for large maps, the step only stores the cells that differ from the
 * next bundle in the history. That bundle is always available when the step is undone or redone.
 */
export type HistorySnapshot = ProjectBundle | { rest: ProjectBundle; maps: MapSnapshot[] };

/**
 * A small map as it is, or a large map's record with its cells stored separately. If the large map is identical in
 * the neighboring bundle, its id is enough.
 */
type MapSnapshot = GameMap | string | { record: GameMap; cells: CellsSnapshot[] };

type Cells = readonly (number | boolean)[];

/** All cells, only the differing ones, or undefined if none differ. */
type CellsSnapshot = Cells | PackedCells | { indexes: Uint32Array; values: Cells } | undefined;

/** Smaller maps are stored unchanged. */
const LARGE_MAP_CELLS = 250_000;

const LISTED_CELL_BYTES = 4;

const NO_CELLS: never[] = [];

/**
 * Stores large maps as differences from the neighboring bundle. Snapshots that already do so are returned unchanged.
 */
export function takeSnapshot(bundle: HistorySnapshot, neighbor: ProjectBundle): HistorySnapshot {
  if ("rest" in bundle || !bundle.maps.some(isLarge)) return bundle;
  return {
    rest: { ...bundle, maps: NO_CELLS },
    maps: bundle.maps.map((map) =>
      isLarge(map)
        ? snapshotMap(
            map,
            neighbor.maps.find((other) => other.id === map.id),
          )
        : map,
    ),
  };
}

/** The part of a snapshot that can be read without the neighboring bundle. */
export function snapshotRecords(snapshot: HistorySnapshot): Omit<ProjectBundle, "maps"> {
  return "rest" in snapshot ? snapshot.rest : snapshot;
}

/** The memory of the snapshot's separately stored cells, in bytes. */
export function snapshotBytes(snapshot: HistorySnapshot): number {
  if (!("rest" in snapshot)) return 0;
  return snapshot.maps
    .flatMap((map) => (typeof map === "object" && "cells" in map ? map.cells : []))
    .reduce((sum, cells) => sum + bytesOf(cells), 0);
}

function bytesOf(cells: CellsSnapshot): number {
  if (!cells) return 0;
  if (arePackedCells(cells)) return cells.byteLength;
  if ("indexes" in cells) return cells.indexes.byteLength + cells.values.length * LISTED_CELL_BYTES;
  return cells.length * LISTED_CELL_BYTES;
}

export function restoreSnapshot(snapshot: HistorySnapshot, neighbor: ProjectBundle): ProjectBundle {
  if (!("rest" in snapshot)) return snapshot;
  const neighborOf = (id: string) => neighbor.maps.find((other) => other.id === id);
  return {
    ...snapshot.rest,
    maps: snapshot.maps.map((map) => {
      if (typeof map === "string") return neighborOf(map)!;
      return "record" in map ? restoreMap(map.record, map.cells, neighborOf(map.record.id)) : map;
    }),
  };
}

function isLarge({ width, height }: GameMap): boolean {
  return width * height >= LARGE_MAP_CELLS;
}

function snapshotMap(map: GameMap, neighbor: GameMap | undefined): MapSnapshot {
  if (neighbor === map) return map.id;
  const lists = cellLists(map);
  const others = neighbor ? cellLists(neighbor, map) : [];
  return {
    record: withCellLists(
      map,
      lists.map(() => NO_CELLS),
    ),
    cells: lists.map((cells, position) => snapshotCells(cells, others[position])),
  };
}

function restoreMap(record: GameMap, snapshot: CellsSnapshot[], neighbor: GameMap | undefined): GameMap {
  const others = neighbor ? cellLists(neighbor, record) : [];
  return withCellLists(
    record,
    snapshot.map((cells, position) => restoreCells(cells, others[position])),
  );
}

/** The per-cell lists of a map, with its layers in the order of another map's. */
function cellLists(map: GameMap, order: GameMap = map): (Cells | undefined)[] {
  const layers = order.layers.map(({ id }) => map.layers.find((layer) => layer.id === id)?.data);
  return [map.collision, map.regions, ...layers];
}

function withCellLists(map: GameMap, [collision, regions, ...layers]: (Cells | undefined)[]): GameMap {
  return {
    ...map,
    collision: collision as boolean[],
    regions: regions as number[],
    layers: map.layers.map((layer, position) => ({ ...layer, data: layers[position] as number[] })),
  };
}

function snapshotCells(cells: Cells | undefined, neighbor: Cells | undefined): CellsSnapshot {
  if (cells === neighbor) return undefined;
  if (!cells || cells.length !== neighbor?.length) return cells;
  const range = differingRange(cells, neighbor);
  const changed = countDifferences(cells, neighbor, range);
  // Above this limit, the differences would use more memory than the compressed list.
  if (changed > mostDifferences(cells)) return cells;
  const indexes = new Uint32Array(changed);
  for (let index = range.start, found = 0; found < changed; index += 1) {
    if (cells[index] !== neighbor[index]) indexes[found++] = index;
  }
  return { indexes, values: Array.from(indexes, (index) => cells[index]!) };
}

const mostDifferences = (cells: Cells) => cells.length / 4;

/** Stops counting once the limit is exceeded. */
function countDifferences(cells: Cells, others: Cells, { start, end }: CellRange): number {
  const most = mostDifferences(cells);
  let count = 0;
  for (let index = start; index < end && count <= most; index += 1) {
    if (cells[index] !== others[index]) count += 1;
  }
  return count;
}

/** Compresses whole cell lists to a quarter or half of their memory. */
export function* packSnapshot(snapshot: HistorySnapshot): SlicedWork<void> {
  yield* convertWholeLists(snapshot, function* (cells) {
    return arePackedCells(cells) ? cells : ((yield* packCells(cells)) ?? cells);
  });
}

/** Decompresses the snapshot, so that undo or redo is immediate. */
export function* unpackSnapshot(snapshot: HistorySnapshot): SlicedWork<void> {
  yield* convertWholeLists(snapshot, function* (cells) {
    return arePackedCells(cells) ? ((yield* unpackCells(cells)) as Cells) : cells;
  });
}

/** Converts the lists in place: the history refers to this snapshot object. */
function* convertWholeLists(
  snapshot: HistorySnapshot,
  convert: (cells: Cells | PackedCells) => SlicedWork<Cells | PackedCells>,
): SlicedWork<void> {
  for (const map of "rest" in snapshot ? snapshot.maps : []) {
    if (typeof map === "string" || !("cells" in map)) continue;
    for (const [position, cells] of map.cells.entries()) {
      if (cells && !("indexes" in cells)) map.cells[position] = yield* convert(cells);
    }
  }
}

function restoreCells(snapshot: CellsSnapshot, neighbor: Cells | undefined): Cells | undefined {
  if (!snapshot) return neighbor;
  if (arePackedCells(snapshot)) return runSync(unpackCells(snapshot)) as Cells;
  if (!("indexes" in snapshot)) return snapshot;
  const cells = neighbor!.slice();
  snapshot.indexes.forEach((index, position) => {
    cells[index] = snapshot.values[position]!;
  });
  recordCopy(cells, neighbor!, { start: snapshot.indexes[0] ?? 0, end: (snapshot.indexes.at(-1) ?? -1) + 1 });
  return cells;
}
