import type { ParallaxLayer } from "@halvane/shared/model/maps";
import type Phaser from "phaser";

export interface ParallaxOffset {
  assetId: string;
  tilePositionX: number;
  tilePositionY: number;
}

/** The pictures behind the map that follow the camera at their own speed. None are drawn yet. */
export class ParallaxRenderer {
  constructor(_scene: Phaser.Scene) {}

  render(_layers: readonly ParallaxLayer[]): void {}

  update(_camera: Phaser.Cameras.Scene2D.Camera): void {}

  offsets(): ParallaxOffset[] {
    return [];
  }

  clear(): void {}
}
