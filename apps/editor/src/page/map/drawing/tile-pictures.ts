import type { CellRect } from "@halvane/shared/maps/map-points";
import { geometryOf, tileRect } from "@halvane/shared/maps/sheet-geometry";
import { tilesetLookup } from "@halvane/shared/maps/tileset-lookup";
import type { TileDefinition, Tileset } from "@halvane/shared/model/tilesets";
import {
  averagePixels,
  type CellPicture,
  type CellSize,
  cellPicture,
  cellSizeAt,
  flatPicture,
  repeatPixels,
} from "./cell-pictures";
import { type PixelImage, pixelOfHex } from "./pixels";

export const ANIMATION_TICK_MS = 160;

/** What a cell is painted in whose tile the tileset lacks. */
export const UNKNOWN_TILE = "#ff00ff";

/** A tileset's picture. */
export interface TileSheet {
  /** Answers pixels of its own; what lies beyond the sheet's edge is empty. */
  cut(area: CellRect): PixelImage;
}

/** The tiles of one tileset as pixels, cut out of the sheet when first drawn. Without a sheet they are flat. */
export class TilePictures {
  readonly #lookup;
  /** By level of detail and tile id. */
  readonly #pictures: (CellPicture | undefined)[][] = [];
  /** True at the id of each tile whose picture changes with time. */
  readonly #moving: boolean[] = [];
  /** When the first of the pictures changes that were asked for since this was set. */
  nextChangeTick = Number.POSITIVE_INFINITY;

  constructor(
    readonly tileset: Tileset,
    readonly cell: CellSize,
    readonly sheet: TileSheet | undefined,
  ) {
    this.#lookup = tilesetLookup(tileset);
    for (const tile of sheet ? tileset.tiles : []) this.#moving[tile.id] = tile.animation !== undefined;
  }

  /** Nothing for an empty cell. From afar a view asks for a million of them. */
  pictureOf(tileId: number, level: number, tick: number): CellPicture | undefined {
    if (tileId < 0) return undefined;
    const shownId = this.#moving[tileId] ? this.#frameAt(tileId, tick) : tileId;
    return this.#pictures[level]?.[shownId] ?? this.#draw(shownId, level);
  }

  /** The editor runs through every animation again and again, whether it loops in the game or not. */
  #frameAt(tileId: number, tick: number): number {
    const { frameTileIds, frameDurationMs } = this.#lookup.tiles[tileId]!.animation!;
    const frame = Math.floor((tick * ANIMATION_TICK_MS) / frameDurationMs);
    const changeTick = Math.ceil(((frame + 1) * frameDurationMs) / ANIMATION_TICK_MS);
    this.nextChangeTick = Math.min(this.nextChangeTick, changeTick);
    const frameId = frameTileIds[frame % frameTileIds.length]!;
    return this.#lookup.tiles[frameId] ? frameId : tileId;
  }

  #draw(tileId: number, level: number): CellPicture {
    const picture = this.#cellPicture(this.#lookup.tiles[tileId], cellSizeAt(this.cell, level));
    this.#pictures[level] ??= [];
    this.#pictures[level][tileId] = picture;
    return picture;
  }

  #cellPicture(tile: TileDefinition | undefined, size: CellSize): CellPicture {
    const source = tile && this.sheet?.cut(tileRect(geometryOf(this.tileset), tile.atlasIndex ?? tile.id));
    if (!source) return flatPicture(size, pixelOfHex(tile?.color ?? UNKNOWN_TILE));
    const shrinks = size.width < source.width || size.height < source.height;
    return cellPicture(shrinks ? averagePixels(source, size) : repeatPixels(source, size));
  }
}
