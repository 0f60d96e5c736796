import { mapIndex } from "@halvane/shared/maps/cells";
import type { MapTileChange } from "@halvane/shared/model/event-values";
import type { GameMap } from "@halvane/shared/model/maps";
import type { TileInPlay, TilesetInPlay } from "../../core/tileset-in-play";

interface TerrainEffect {
  /** The walking speed is divided by this. */
  readonly movementCost: number;
  /** HP lost on contact, and again every second. */
  readonly damage: number;
}

const NORMAL_TERRAIN: TerrainEffect = { movementCost: 1, damage: 0 };

const DAMAGE_INTERVAL_MS = 1000;
/** Long enough to notice the danger and leave the cell. */
const GRACE_MS = 3000;
const EXPIRED_BELOW_MS = 0.001;

/** Terrain effects: the movement cost and damage of the tiles under a character. */
export class TerrainSystem {
  #map: GameMap | undefined;
  #tiles = new Map<number, TileInPlay>();
  /** "layer:cell" → the tile that an event has set. */
  #changes = new Map<string, number>();
  /**
   * Cached when a cell is first stepped on: a large map has millions of cells, and players never visit most of them.
   */
  readonly #effects = new Map<number, TerrainEffect>();
  #damageCooldownMs = 0;

  load(map: GameMap, tileset: TilesetInPlay, changes: readonly MapTileChange[] = []): void {
    this.#map = map;
    this.#tiles = new Map(tileset.tiles.map((tile) => [tile.id, tile]));
    this.#changes.clear();
    this.#effects.clear();
    this.#damageCooldownMs = 0;
    for (const change of changes) this.setTile(change);
  }

  setTile({ layerId, x, y, tileId }: MapTileChange): void {
    const cell = this.#map ? mapIndex(this.#map, x, y) : -1;
    if (cell < 0) return;
    this.#changes.set(`${layerId}:${cell}`, tileId);
    this.#effects.delete(cell);
  }

  /** `footY` is the lower edge of the feet. Feet on a cell's top edge still stand on the cell above. */
  at(x: number, footY: number): TerrainEffect {
    const map = this.#map;
    if (!map) return NORMAL_TERRAIN;
    const cell = mapIndex(map, Math.floor(x / map.tileWidth), Math.floor((footY - 1) / map.tileHeight));
    if (cell < 0) return NORMAL_TERRAIN;
    let effect = this.#effects.get(cell);
    if (!effect) {
      effect = this.#effectOf(map, cell);
      this.#effects.set(cell, effect);
    }
    return effect;
  }

  /** Returns the damage to apply now: at once on contact, then once per second. */
  damageTick(deltaMs: number, damage: number): number {
    this.#damageCooldownMs = Math.max(0, this.#damageCooldownMs - Math.max(0, deltaMs));
    if (damage <= 0 || this.#damageCooldownMs > EXPIRED_BELOW_MS) return 0;
    this.#damageCooldownMs = DAMAGE_INTERVAL_MS;
    return damage;
  }

  /** Delays the next damage. */
  startGracePeriod(): void {
    this.#damageCooldownMs = GRACE_MS;
  }

  #effectOf(map: GameMap, cell: number): TerrainEffect {
    let cost = 0;
    let damage = 0;
    for (const layer of map.layers) {
      if (!layer.visible || layer.opacity <= 0 || layer.role === "foreground") continue;
      const changed = this.#changes.size > 0 ? this.#changes.get(`${layer.id}:${cell}`) : undefined;
      const tile = this.#tiles.get(changed ?? layer.data[cell] ?? -1);
      if (!tile) continue;
      if (tile.movementCost !== 1) cost = Math.max(cost, tile.movementCost);
      damage = Math.max(damage, tile.damage);
    }
    if (cost === 0 && damage === 0) return NORMAL_TERRAIN;
    return { movementCost: cost || 1, damage };
  }
}
