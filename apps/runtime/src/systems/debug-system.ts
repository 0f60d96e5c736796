import type { GameMap } from "@halvane/shared/model/maps";
import type Phaser from "phaser";
import type { EntitySprite, EventObject } from "../core/game-world";
import type { AnimationCatalog } from "../visual/figures/animation-catalog";

export interface DebugView {
  map: GameMap;
  showCollision: boolean;
  player?: EntitySprite;
  enemies: readonly { sprite: EntitySprite; attacking: boolean; label: string }[];
  eventObjects: readonly EventObject[];
}

/** Draws boxes, walls and paths over the game. Nothing is drawn yet. */
export class DebugSystem {
  constructor(_catalog: () => AnimationCatalog | undefined) {}

  phaseMismatchWarnings(_view: DebugView): string[] {
    return [];
  }

  draw(_graphics: Phaser.GameObjects.Graphics | undefined, _view: DebugView): void {}
}
