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

/** The color of cells whose tile isn't in the tileset. */
export const UNKNOWN_TILE = "#ff00ff";

export interface TileSheet {
  /** Returns a new copy of the pixels. The area beyond the sheet's edge is transparent. */
  cut(area: CellRect): PixelImage;
}

/**
 * A cache of one tileset's tiles as pixels, cut from the sheet when they are first drawn. Without a sheet, tiles have
 * a flat color.
 */
export class TilePictures {
  readonly #lookup;
  /** The cached pictures, by level of detail and then by tile id. */
  readonly #pictures: (CellPicture | undefined)[][] = [];
  /** True for each animated tile, by id. */
  readonly #moving: boolean[] = [];
  /** The next tick at which an animated tile changes its frame, among those drawn since the last reset. */
  nextChangeTick = Number.POSITIVE_INFINITY;

  constructor(
    readonly tileset: Tileset,
    readonly cell: CellSize,
    readonly sheet: TileSheet | undefined,
  ) {
    this.#lookup = tilesetLookup(tileset);
    for (const tile of sheet ? tileset.tiles : []) this.#moving[tile.id] = tile.animation !== undefined;
  }

  /** Returns undefined for an empty cell. This must be fast, because a zoomed-out view calls it a million times. */
  pictureOf(tileId: number, level: number, tick: number): CellPicture | undefined {
    if (tileId < 0) return undefined;
    const shownId = this.#moving[tileId] ? this.#frameAt(tileId, tick) : tileId;
    return this.#pictures[level]?.[shownId] ?? this.#draw(shownId, level);
  }

  /** The editor always loops animations, even those that the game plays once. */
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
