import type { Point } from "@halvane/shared/model/identifiers";
import type Phaser from "phaser";
import type { EntitySprite } from "../../core/game-world";

export interface StatusBadge {
  id: string;
  iconAssetId?: string;
  harmful: boolean;
}

/** The status badges over figures' heads. None are drawn yet. */
export class StatusIndicators {
  constructor(_scene: Phaser.Scene, _headPosition: (sprite: EntitySprite) => Point) {}

  update(_sprite: EntitySprite, _badges: readonly StatusBadge[]): void {}

  clear(_sprite: EntitySprite): void {}

  clearAll(): void {}
}
