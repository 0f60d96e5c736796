import type { VisualDirection } from "@halvane/shared/model/directions";
import type Phaser from "phaser";
import type { EntitySprite } from "../../core/game-world";
import type { AnimationCatalog } from "./animation-catalog";

/** The weapon and effect sprites that accompany a figure's clip. None are drawn yet. */
export class OverlayRenderer {
  constructor(_scene: Phaser.Scene, _catalog: AnimationCatalog) {}

  /** Once a frame for every animated figure. */
  sync(_body: EntitySprite, _direction: VisualDirection): void {}

  overlaysFor(_body: EntitySprite): readonly Phaser.GameObjects.Sprite[] {
    return [];
  }

  /** Before the body is destroyed. */
  clear(_body: EntitySprite): void {}

  clearAll(): void {}
}
