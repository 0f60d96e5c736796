/*
 * Turns material names, tile names and stamps into a map's tile layers and collision grid.
 * Creating a MapPainter discards the map's layers, collision and regions; the painting methods
 * then write ground into layer 0 and scenery into the layers after it. Cells are indexed as y *
 * width + x, and a tile of -1 means empty. Later calls overwrite earlier ground and collision, so
 * the order of painting matters. shadeWalls and blendEdges read the ground that is already there
 * and belong after the rest.
 */
import { newLayer } from "../../../maps/layers";
import { neighbourMask, normalizeMask } from "../../../maps/terrain/autotile-masks";
import { retileContourTerrain } from "../../../maps/terrain/contour-retiling";
import { materialOf, materialsOf, materialTile } from "../../../maps/terrain/materials";
import type { ProjectBundle } from "../../../model/bundle";
import type { MapStamp } from "../../../model/map-stamps";
import type { GameMap, TileLayer } from "../../../model/maps";
import type { LayerRole, Tileset } from "../../../model/tilesets";
import { CONTOUR_PHASES, contourGroup } from "../../starter/tilesets/tile-bands";

export type Point = readonly [x: number, y: number];

/**
 * The ground has to stay first, because the whole class reads and writes it as layers[0].
 */
const LAYERS = [
  { role: "ground", name: "Ground" },
  { role: "details", name: "Scenery" },
  { role: "foreground", name: "Canopies & roofs" },
] as const;

/** Collision kinds that can be walked on: tall grass slows, and planks cross water. */
const WALKED_ON: ReadonlySet<string | undefined> = new Set(["slow", "bridge"]);

/** Repaints a map with its tileset's materials and stamps. Ignores cells outside the map. */
export class MapPainter {
  readonly width: number;
  readonly height: number;
  private readonly materials: ReadonlyMap<string, readonly number[]>;
  /** Cells covered by buildings. */
  readonly buildings = new Set<number>();
  /**
   * Edge tiles by "group/mask/texture-n". The constructor fills this map and blendEdges looks
   * tiles up with the same key format.
   */
  private readonly edges = new Map<string, number>();
  private readonly tileNames: ReadonlyMap<number, string>;
  private readonly stamps: readonly MapStamp[];

  constructor(
    readonly map: GameMap,
    private readonly tileset: Tileset,
    bundle: ProjectBundle,
  ) {
    this.width = map.width;
    this.height = map.height;
    // Stamps contain tile ids, which are meaningful only together with their own tileset.
    this.stamps = bundle.mapStamps.filter((stamp) => stamp.tilesetId === map.tilesetId);
    this.materials = materialsOf(tileset);
    this.tileNames = new Map(tileset.tiles.map(({ id, name }) => [id, name]));
    for (const tile of tileset.tiles) {
      const texture = tile.tags.find((tag) => tag.startsWith("texture-"));
      if (tile.autotileGroup && texture) {
        this.edges.set(`${tile.autotileGroup}/${tile.autotileMask}/${texture}`, tile.id);
      }
    }
    map.layers = LAYERS.map(({ role, name }) => newLayer(map, { id: `layer-${role}`, name, role }));
    map.collision = new Array<boolean>(map.width * map.height).fill(false);
    map.regions = new Array<number>(map.width * map.height).fill(0);
  }

  contains(x: number, y: number): boolean {
    return x >= 0 && y >= 0 && x < this.width && y < this.height;
  }

  /**
   * Changes the ground but not the collision, so floor painted over blocked cells stays blocked
   * until block, blockRect or room opens it.
   */
  put(x: number, y: number, kind: string): void {
    if (this.contains(x, y))
      this.map.layers[0]!.data[y * this.width + x] = materialTile(this.materials.get(kind), x, y);
  }

  block(x: number, y: number, blocked = true): void {
    if (this.contains(x, y)) this.map.collision[y * this.width + x] = blocked;
  }

  rect(left: number, top: number, width: number, height: number, kind: string): void {
    for (let y = top; y < top + height; y++) for (let x = left; x < left + width; x++) this.put(x, y, kind);
  }

  blockRect(left: number, top: number, width: number, height: number, blocked = true): void {
    for (let y = top; y < top + height; y++)
      for (let x = left; x < left + width; x++) this.block(x, y, blocked);
  }

  /** Paints a walkable floor into blocked ground. */
  room(left: number, top: number, width: number, height: number, kind = "floor"): void {
    this.rect(left, top, width, height, kind);
    this.blockRect(left, top, width, height, false);
  }

  /**
   * The centre may be fractional, as it is for path: the loops start at a rounded-down cell and
   * the ellipse formula decides which cells belong. A radius of 1 around (5, 5) gives that cell
   * and its four direct neighbours. Water also blocks its cells; other kinds leave collision
   * unchanged.
   */
  oval(cx: number, cy: number, rx: number, ry: number, kind: string): void {
    for (let y = Math.floor(cy - ry); y <= cy + ry; y++) {
      for (let x = Math.floor(cx - rx); x <= cx + rx; x++) {
        if (((x - cx) / rx) ** 2 + ((y - cy) / ry) ** 2 > 1) continue;
        this.put(x, y, kind);
        if (kind === "water") this.block(x, y);
      }
    }
  }

  /** Paints a line of overlapping discs through the points. */
  path(points: readonly Point[], radius: number, kind: string): void {
    points.slice(1).forEach(([toX, toY], index) => {
      const [fromX, fromY] = points[index]!;
      // Three steps per cell along the longer axis leave no gaps. From (0, 0) to (4, 2) there are
      // 12 steps, each moving a third of a cell in x and a sixth in y. Two equal points give 0
      // steps, and the Math.max below then avoids dividing by zero, so one disc is painted.
      const steps = 3 * Math.max(Math.abs(toX - fromX), Math.abs(toY - fromY));
      for (let step = 0; step <= steps; step++) {
        const t = step / Math.max(1, steps);
        this.oval(fromX + (toX - fromX) * t, fromY + (toY - fromY) * t, radius, radius, kind);
      }
    });
  }

  hasStamp(key: string): boolean {
    return this.stamps.some(({ tags }) => tags.includes(key));
  }

  /**
   * Uses the first stamp tagged with the key and does nothing if there is none, so a recipe may
   * name scenery that a tileset lacks. The layers are chosen before any cell is written, one per
   * role, which keeps the stamp's cells of a role together.
   */
  stamp(key: string, left: number, top: number): void {
    const stamp = this.stamps.find((candidate) => candidate.tags.includes(key));
    if (!stamp) return;
    const layers = new Map<LayerRole, TileLayer>();
    for (const { layer: role } of stamp.cells) {
      if (!layers.has(role)) layers.set(role, this.freeLayer(stamp, role, left, top));
    }
    // The middle column, rounded down: column 1 for a width of 3 and column 2 for a width of 4.
    const door = Math.floor(stamp.width / 2);
    for (const { x, y, layer, tileId } of stamp.cells) {
      if (!this.contains(left + x, top + y)) continue;
      layers.get(layer)!.data[(top + y) * this.width + left + x] = tileId;
      const isDoor = y === stamp.height - 1 && x === door;
      // A building blocks everything except its top row and its door cell. Recording the cells in
      // buildings stops freeEventCells from opening the walls around a door.
      if (stamp.category === "Buildings" && y > 0 && !isDoor) {
        this.block(left + x, top + y);
        this.buildings.add((top + y) * this.width + left + x);
      }
    }
    for (const { x, y } of stamp.collisionCells) this.block(left + x, top + y);
  }

  stampAll(key: string, places: readonly Point[]): void {
    for (const [x, y] of places) this.stamp(key, x, y);
  }

  /** Places a single tile by its name, above everything that is already in the cell. */
  piece(name: string, x: number, y: number): void {
    // Unlike stamp, an unknown name throws, even for a cell outside the map, because the name is
    // looked up first.
    const tile = this.tileset.tiles.find((candidate) => candidate.name === name);
    if (!tile) throw new Error(`The tileset has no tile "${name}".`);
    if (!this.contains(x, y)) return;
    const role = tile.layerRecommendation === "foreground" ? "foreground" : "details";
    const cell = y * this.width + x;
    const free = this.map.layers.find((layer) => layer.role === role && layer.data[cell] === -1);
    (free ?? this.addLayer(role)).data[cell] = tile.id;
    // Walkable tiles leave the collision as it was, so a plank placed on blocked water does not
    // open the cell by itself.
    if (tile.collision && !WALKED_ON.has(tile.collisionKind)) this.block(x, y);
  }

  /** The first layer where all cells of the stamp are empty, or a new layer above. */
  private freeLayer(stamp: MapStamp, role: LayerRole, left: number, top: number): TileLayer {
    const cells = stamp.cells.filter((cell) => cell.layer === role);
    const ofRole = this.map.layers.filter((layer) => layer.role === role);
    // Cells outside the map count as free, since stamp skips them as well.
    const free = ofRole.find((layer) =>
      cells.every(
        ({ x, y }) =>
          !this.contains(left + x, top + y) || layer.data[(top + y) * this.width + left + x] === -1,
      ),
    );
    return free ?? this.addLayer(role);
  }

  private addLayer(role: LayerRole): TileLayer {
    // The first extra scenery layer on a map with three layers becomes "Scenery 1" with the id
    // "layer-details-3". Counting all layers in the id keeps it distinct from ids given out
    // earlier.
    const ofRole = this.map.layers.filter((layer) => layer.role === role);
    const name = `${role === "foreground" ? "Canopies" : "Scenery"} ${ofRole.length}`;
    const layer = newLayer(this.map, { id: `layer-${role}-${this.map.layers.length}`, name, role });
    this.map.layers.push(layer);
    return layer;
  }

  /** Cells below the map count as walls. */
  private isWall(x: number, y: number): boolean {
    return y >= this.height || materialOf(this.tileNames.get(this.groundAt(x, y)) ?? "") === "wall";
  }

  private groundAt(x: number, y: number): number {
    return this.map.layers[0]!.data[y * this.width + x]!;
  }

  /** The lowest two cells of a wall are its front, and the cells above them its top. */
  private isWallTop(x: number, y: number): boolean {
    // In a wall on rows 0 to 2 with floor beneath, row 0 is the top and rows 1 and 2 are the
    // front. Walls along the bottom of the map are all top, because the cells below the map count
    // as walls.
    return this.isWall(x, y) && this.isWall(x, y + 1) && this.isWall(x, y + 2);
  }

  /** Puts a named tile on the fronts of all walls. */
  faceWalls(name: string): void {
    for (let y = 0; y < this.height; y++) {
      for (let x = 0; x < this.width; x++) {
        if (this.isWall(x, y) && !this.isWallTop(x, y)) this.piece(name, x, y);
      }
    }
  }

  /** Paints a floor that alternates between the tiles of a name: "Kitchen Floor 1", "Kitchen Floor 2". */
  tileFloor(left: number, top: number, width: number, height: number, name: string): void {
    // With two matching tiles the index formula gives a checkerboard. At least one tile must
    // match, and the area must lie inside the map, because these writes skip the bounds check.
    const tiles = this.tileset.tiles.filter((tile) => tile.name.startsWith(`${name} `));
    for (let y = top; y < top + height; y++) {
      for (let x = left; x < left + width; x++) {
        this.map.layers[0]!.data[y * this.width + x] = tiles[(x * 3 + y * 5) % tiles.length]!.id;
      }
    }
  }

  /**
   * Darkens the tops of walls and adds a shadow to the floor below them: otherwise walls would look like another
   * floor. This layer is beneath the furniture.
   */
  shadeWalls(): void {
    const tileNamed = (ending: string) => this.tileset.tiles.find(({ name }) => name.endsWith(ending))?.id;
    const shadow = tileNamed(" Detail 64");
    const darkness = tileNamed(" Detail 63");
    const walls = new Set(this.materials.get("wall"));
    const ground = this.map.layers[0]!.data;
    // Leaves the map unchanged if the tileset lacks either shading tile or the ground has no wall.
    if (shadow === undefined || darkness === undefined || !ground.some((tile) => walls.has(tile))) return;
    const shades = newLayer(this.map, { id: "layer-shadows", name: "Wall shadows", role: "details" });
    for (let y = 0; y < this.height; y++) {
      for (let x = 0; x < this.width; x++) {
        const index = y * this.width + x;
        if (this.isWallTop(x, y)) shades.data[index] = darkness;
        else if (!this.isWall(x, y) && y > 0 && this.isWall(x, y - 1)) shades.data[index] = shadow;
      }
    }
    // Index 1 puts the shades directly after the ground, which remains layers[0].
    this.map.layers.splice(1, 0, shades);
  }

  /** Blends the edges of paths, paving and water with the ground around them. */
  blendEdges({ dirtStays, underneath }: EdgeRules): void {
    const ground = this.map.layers[0]!;
    // The kinds are recorded before any tile is replaced, so an edge tile written for one cell
    // cannot change how its neighbours are judged.
    const kinds = ground.data.map((tileId) => materialOf(this.tileNames.get(tileId) ?? ""));
    const kindAt = (x: number, y: number) => (this.contains(x, y) ? kinds[y * this.width + x] : undefined);
    for (let y = 0; y < this.height; y++) {
      for (let x = 0; x < this.width; x++) {
        const kind = kindAt(x, y);
        if (kind !== "stone" && kind !== "water" && (kind !== "dirt" || dirtStays)) continue;
        // Cells outside the map connect, so a road runs off the map without a border. Dirt
        // connects to stone but stone does not connect to dirt, so where they meet the edge is
        // drawn on the stone.
        const connects = (column: number, row: number) => {
          const other = kindAt(column, row);
          return !this.contains(column, row) || other === kind || (kind === "dirt" && other === "stone");
        };
        const besideDirt = [kindAt(x, y - 1), kindAt(x + 1, y), kindAt(x, y + 1), kindAt(x - 1, y)].includes(
          "dirt",
        );
        const mask = normalizeMask(neighbourMask({ connects }, x, y));
        // Numbers the cells of a repeating 2 by 2 block from 0 to 3, for example 1 * 2 + 1 = 3 at
        // (3, 5), to vary the texture.
        const phase = (y % 2) * 2 + (x % 2);
        const under = underneath(kind, besideDirt);
        const edge = this.edges.get(`${contourGroup(kind, under)}/${mask}/texture-${phase % CONTOUR_PHASES}`);
        // Without a matching edge tile the cell keeps its plain material.
        if (edge !== undefined) ground.data[y * this.width + x] = edge;
      }
    }
    this.map.layers = retileContourTerrain(this.map, ground.id, this.tileset).layers;
  }
}

/**
 * dirtStays leaves dirt unblended. The kind returned by underneath becomes part of the edge tile's
 * key, so it has to be one that the tileset has edges for.
 */
export interface EdgeRules {
  dirtStays: boolean;
  /** Returns the ground that is visible at the edge of this material. */
  underneath(kind: string, besideDirt: boolean): string;
}
