import type { GameMap } from "@halvane/shared/model/maps";
import type Phaser from "phaser";
import type { EntitySprite } from "../../core/game-world";
import type { RoofTiles } from "./map-renderer";

export interface RoofState {
  regionId: number;
  occupied: boolean;
  alpha: number;
}

/** Lets the party be seen under the roofs it stands below. Roofs stay solid so far. */
export class RoofFading {
  constructor(_scene: Phaser.Scene, _map: GameMap, _roofs: RoofTiles) {}

  update(_members: readonly EntitySprite[]): void {}

  snapshot(): RoofState[] {
    return [];
  }

  clear(): void {}
}
