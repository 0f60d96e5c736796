import { geometryOf, type SheetGeometry, tileRect } from "@halvane/shared/maps/sheet-geometry";
import type { GameMap } from "@halvane/shared/model/maps";
import type { TileInPlay, TilesetInPlay } from "../../core/tileset-in-play";

/** Draws a tileset's tiles at the map's cell size. Without a sheet, each tile is a rectangle in its own color. */
export class TilePainter {
  readonly tileWidth: number;
  readonly tileHeight: number;
  readonly #tiles = new Map<number, TileInPlay>();
  readonly #geometry: SheetGeometry;
  readonly #sheet: CanvasImageSource | undefined;

  constructor(
    map: Pick<GameMap, "tileWidth" | "tileHeight">,
    tileset: TilesetInPlay,
    sheet: CanvasImageSource | undefined,
  ) {
    this.tileWidth = map.tileWidth;
    this.tileHeight = map.tileHeight;
    this.#geometry = geometryOf(tileset);
    this.#sheet = sheet;
    for (const tile of tileset.tiles) if (!this.#tiles.has(tile.id)) this.#tiles.set(tile.id, tile);
  }

  tile(tileId: number): TileInPlay | undefined {
    return this.#tiles.get(tileId);
  }

  /** Without a sheet every frame looks the same, so no tile is animated. */
  isAnimated(tile: TileInPlay): boolean {
    return this.#sheet !== undefined && tile.animation !== undefined;
  }

  /** The tile's position in the sheet, even if the tileset doesn't define the tile. */
  sheetIndex(tileId: number): number {
    return this.#tiles.get(tileId)?.atlasIndex ?? tileId;
  }

  drawTile(context: CanvasRenderingContext2D, tile: TileInPlay, x: number, y: number): void {
    if (this.#sheet) {
      this.drawSheetCell(context, tile.atlasIndex ?? tile.id, x, y);
    } else {
      context.fillStyle = tile.color;
      context.fillRect(x, y, this.tileWidth, this.tileHeight);
    }
  }

  drawSheetCell(context: CanvasRenderingContext2D, index: number, x: number, y: number): void {
    if (!this.#sheet) return;
    const from = tileRect(this.#geometry, index);
    context.drawImage(
      this.#sheet,
      from.x,
      from.y,
      from.width,
      from.height,
      x,
      y,
      this.tileWidth,
      this.tileHeight,
    );
  }
}
