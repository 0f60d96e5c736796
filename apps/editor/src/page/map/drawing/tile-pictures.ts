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

const UNKNOWN_TILE = "#ff00ff";

/** The tiles of one tileset as pixels, cut out of the sheet when first drawn. Without a sheet they are flat. */
export class TilePictures {
  readonly #lookup;
  readonly #levels: (CellPicture | undefined)[][] = [];
  readonly #unknown: CellPicture[] = [];

  constructor(
    readonly tileset: Tileset,
    readonly cell: CellSize,
    readonly sheet: PixelImage | undefined,
  ) {
    this.#lookup = tilesetLookup(tileset);
  }

  /** Nothing for an empty cell. */
  pictureOf(tileId: number, level: number, tick: number): CellPicture | undefined {
    if (tileId < 0) return undefined;
    const tile = this.#lookup.tiles[tileId];
    if (!tile) return this.#unknownPicture(level);
    const shown = tile.animation && this.sheet ? this.#frameOf(tile, tick) : tile;
    this.#levels[level] ??= [];
    const pictures = this.#levels[level];
    const known = pictures[shown.id];
    if (known) return known;
    const picture = this.#draw(shown, level);
    pictures[shown.id] = picture;
    return picture;
  }

  isAnimated(tileId: number): boolean {
    return tileId >= 0 && this.#lookup.tiles[tileId]?.animation !== undefined;
  }

  /** The editor runs through every animation again and again, whether it loops in the game or not. */
  #frameOf(tile: TileDefinition, tick: number): TileDefinition {
    const { frameTileIds, frameDurationMs } = tile.animation!;
    const frame = Math.floor((tick * ANIMATION_TICK_MS) / frameDurationMs) % frameTileIds.length;
    return this.#lookup.tiles[frameTileIds[frame]!] ?? tile;
  }

  #unknownPicture(level: number): CellPicture {
    this.#unknown[level] ??= flatPicture(cellSizeAt(this.cell, level), pixelOfHex(UNKNOWN_TILE));
    return this.#unknown[level];
  }

  #draw(tile: TileDefinition, level: number): CellPicture {
    const size = cellSizeAt(this.cell, level);
    const source = this.sheet && this.#cut(this.sheet, tile);
    if (!source) return flatPicture(size, pixelOfHex(tile.color));
    const shrinks = size.width < source.width || size.height < source.height;
    return cellPicture(shrinks ? averagePixels(source, size) : repeatPixels(source, size));
  }

  /** Parts that lie beyond the sheet's edge are empty. */
  #cut(sheet: PixelImage, tile: TileDefinition): PixelImage {
    const { x, y, width, height } = tileRect(geometryOf(this.tileset), tile.atlasIndex ?? tile.id);
    const pixels = new Uint32Array(width * height);
    const columns = Math.min(width, sheet.width - x);
    for (let row = 0; row < height && y + row < sheet.height && columns > 0; row += 1) {
      const start = (y + row) * sheet.width + x;
      pixels.set(sheet.pixels.subarray(start, start + columns), row * width);
    }
    return { width, height, pixels };
  }
}
