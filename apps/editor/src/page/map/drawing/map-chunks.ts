import { type CellRect, overlap } from "@halvane/shared/maps/map-points";
import { type CellSize, cellSizeAt } from "./cell-pictures";
import { composePlane, PLANE_NAMES, type Plane, type PlaneName, type PlaneSource, planeOf } from "./planes";

const CHUNK_SIDE_PIXELS = 256;
/** The size of the cache, in chunks of about 256 KB. Visible chunks are never evicted. */
const MAX_CHUNKS = 300;

/** The time for drawing chunks in one frame. The remaining chunks are drawn in the next frames. */
const FRAME_BUDGET_MS = 6;
/** The budget while parts of the view are blank: a late frame is better than a map that fills in chunk by chunk. */
const HOLES_BUDGET_MS = 60;
/** The budget for the first view of a map. Nobody can work on the map yet, and a map drawn in parts would flicker. */
const FIRST_VIEW_BUDGET_MS = 250;

/** A finished picture and the cells it shows. */
export interface Piece {
  area: CellRect;
  picture: OffscreenCanvas;
  /** The part of the picture to show, or all of it if absent. */
  source?: CellRect;
}

interface Chunk {
  plane: PlaneName;
  area: CellRect;
  level: number;
  /** Undefined if the chunk is empty. */
  picture: OffscreenCanvas | undefined;
  stale: boolean;
  /** The tick at which one of the chunk's tiles shows its next animation frame. */
  nextChangeTick: number;
  /** The last frame in which the chunk was visible. */
  shownIn: number;
}

/**
 * A cache of the map as a grid of pictures. A chunk is drawn when it is first visible, and again when one of its
 * cells changes. Each level of detail has its own chunks; the further the author zooms out, the more cells a chunk
 * covers.
 */
export class MapChunks {
  #source: PlaneSource;
  #planes: Record<PlaneName, Plane>;
  #tick = 0;
  #frame = 0;
  #deadline = 0;
  #unfinished = false;
  /** True if parts of the view are blank until their chunks are drawn. */
  #holes = false;
  /** Where a chunk is composed before it is copied to its picture. */
  #draft: ImageData | undefined;
  /** Least recently used first. */
  readonly #chunks = new Map<string, Chunk>();

  constructor(source: PlaneSource) {
    this.#source = source;
    this.#planes = planesOf(source);
  }

  get cell(): CellSize {
    return this.#source.tiles.cell;
  }

  /** Switches to a new version of the map and keeps chunks whose cells are the same. */
  update(source: PlaneSource): void {
    const before = this.#source;
    const planesBefore = this.#planes;
    this.#source = source;
    this.#planes = planesOf(source);
    const sameGrid =
      before.tiles === source.tiles &&
      before.map.width === source.map.width &&
      before.map.height === source.map.height;
    if (!sameGrid) this.#chunks.clear();
    for (const [key, chunk] of this.#chunks) {
      const plane = this.#planes[chunk.plane];
      const planeBefore = planesBefore[chunk.plane];
      if (plane.key !== planeBefore.key) {
        this.#chunks.delete(key);
        this.#holes = true;
      } else if (differs(planeBefore, plane, chunk.area, source.map.width)) chunk.stale = true;
    }
  }

  /**
   * Marks an area as changed. `update` can't detect a brush stroke, because the stroke writes into the same lists of
   * cells.
   */
  repaint(source: PlaneSource, area: CellRect): void {
    this.#source = source;
    this.#planes = planesOf(source);
    for (const chunk of this.#chunks.values()) {
      if (overlap(chunk.area, area)) chunk.stale = true;
    }
  }

  /** Advances animated tiles. Returns true if at least one chunk has to be redrawn. */
  advance(tick: number): boolean {
    this.#tick = tick;
    let moved = false;
    for (const chunk of this.#chunks.values()) {
      if (chunk.stale || tick < chunk.nextChangeTick) continue;
      chunk.stale = true;
      moved = true;
    }
    return moved;
  }

  beginFrame(): void {
    this.#frame += 1;
    const isFirstView = this.#chunks.size === 0;
    const budget = isFirstView ? FIRST_VIEW_BUDGET_MS : this.#holes ? HOLES_BUDGET_MS : FRAME_BUDGET_MS;
    this.#deadline = performance.now() + budget;
    this.#unfinished = false;
    this.#holes = false;
  }

  /**
   * If the cache is full, evicts the chunks that were visible least recently. Returns true if everything visible is
   * up to date.
   */
  endFrame(): boolean {
    for (const [key, chunk] of this.#chunks) {
      if (this.#chunks.size <= MAX_CHUNKS || chunk.shownIn === this.#frame) break;
      this.#chunks.delete(key);
    }
    return !this.#unfinished;
  }

  isEmpty(plane: PlaneName): boolean {
    return this.#planes[plane].layers.length === 0;
  }

  /** The pictures that together show the given cells. */
  *piecesIn(plane: PlaneName, visible: CellRect, level: number): Iterable<Piece> {
    const { map } = this.#source;
    const cell = cellSizeAt(this.cell, level);
    const columns = Math.max(1, Math.floor(CHUNK_SIDE_PIXELS / cell.width));
    const rows = Math.max(1, Math.floor(CHUNK_SIDE_PIXELS / cell.height));
    const firstColumn = Math.floor(visible.x / columns) * columns;
    for (let y = Math.floor(visible.y / rows) * rows; y < visible.y + visible.height; y += rows) {
      for (let x = firstColumn; x < visible.x + visible.width; x += columns) {
        const width = Math.min(columns, map.width - x);
        const height = Math.min(rows, map.height - y);
        yield* this.#piecesFor(plane, { x, y, width, height }, level);
      }
    }
  }

  #piecesFor(plane: PlaneName, area: CellRect, level: number): Iterable<Piece> {
    const key = `${plane} ${level} ${area.x} ${area.y}`;
    const known = this.#chunks.get(key);
    const late = performance.now() > this.#deadline;
    if (late && (!known || known.stale)) this.#unfinished = true;
    if (late && !known) {
      const standIns = this.#standIns(plane, area, level);
      if (standIns.length === 0) this.#holes = true;
      return standIns;
    }
    const chunk = known ?? this.#newChunk(plane, area, level);
    if (chunk.stale && !late) this.#draw(chunk);
    chunk.shownIn = this.#frame;
    this.#chunks.delete(key);
    this.#chunks.set(key, chunk);
    return chunk.picture ? [{ area, picture: chunk.picture }] : [];
  }

  #newChunk(plane: PlaneName, area: CellRect, level: number): Chunk {
    return { plane, area, level, picture: undefined, stale: true, nextChangeTick: 0, shownIn: 0 };
  }

  /** Returns pictures of the area from the nearest other level of detail, to show until its own chunk is drawn. */
  #standIns(plane: PlaneName, area: CellRect, level: number): Piece[] {
    const others = [...this.#chunks.values()].filter(
      (chunk) => chunk.plane === plane && chunk.level !== level && overlap(chunk.area, area),
    );
    const distance = Math.min(...others.map((chunk) => Math.abs(chunk.level - level)));
    return others
      .filter((chunk) => Math.abs(chunk.level - level) === distance)
      .flatMap(({ area: shown, picture, level: shownLevel }) =>
        picture ? [partOf({ area: shown, picture }, area, cellSizeAt(this.cell, shownLevel))] : [],
      );
  }

  #draw(chunk: Chunk): void {
    const { area, level } = chunk;
    const { map, tiles } = this.#source;
    const cell = cellSizeAt(tiles.cell, level);
    const draft = this.#draftOf(area.width * cell.width, area.height * cell.height);
    const { width, height } = draft;
    const target = { width, height, pixels: new Uint32Array(draft.data.buffer) };
    const plane = this.#planes[chunk.plane];
    tiles.nextChangeTick = Number.POSITIVE_INFINITY;
    if (composePlane(target, plane, area, map.width, tiles.cell, level, this.#tick)) {
      chunk.picture ??= new OffscreenCanvas(width, height);
      chunk.picture.getContext("2d")!.putImageData(draft, 0, 0);
    } else {
      chunk.picture = undefined;
    }
    chunk.stale = false;
    chunk.nextChangeTick = tiles.nextChangeTick;
  }

  #draftOf(width: number, height: number): ImageData {
    if (this.#draft?.width !== width || this.#draft.height !== height) {
      this.#draft = new ImageData(width, height);
    }
    return this.#draft;
  }
}

function planesOf(source: PlaneSource): Record<PlaneName, Plane> {
  return Object.fromEntries(PLANE_NAMES.map((name) => [name, planeOf(name, source)])) as Record<
    PlaneName,
    Plane
  >;
}

function differs(before: Plane, after: Plane, area: CellRect, mapWidth: number): boolean {
  return after.layers.some(({ cells }, position) => {
    const cellsBefore = before.layers[position]!.cells;
    return cells !== cellsBefore && someIndex(area, mapWidth, (index) => cells[index] !== cellsBefore[index]);
  });
}

function someIndex(area: CellRect, mapWidth: number, test: (index: number) => boolean): boolean {
  for (let row = area.y; row < area.y + area.height; row += 1) {
    const start = row * mapWidth + area.x;
    for (let index = start; index < start + area.width; index += 1) if (test(index)) return true;
  }
  return false;
}

function partOf({ area, picture }: Piece, wanted: CellRect, cell: CellSize): Piece {
  const x = Math.max(area.x, wanted.x);
  const y = Math.max(area.y, wanted.y);
  const width = Math.min(area.x + area.width, wanted.x + wanted.width) - x;
  const height = Math.min(area.y + area.height, wanted.y + wanted.height) - y;
  const source = {
    x: (x - area.x) * cell.width,
    y: (y - area.y) * cell.height,
    width: width * cell.width,
    height: height * cell.height,
  };
  return { area: { x, y, width, height }, picture, source };
}
