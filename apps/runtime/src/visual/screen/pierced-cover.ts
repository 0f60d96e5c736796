import Phaser from "phaser";
import { drawPlainly } from "../plain-pictures";
import { colorToNumber } from "./colors";
import type { ScreenPins } from "./screen-pins";

/** Renders at half the resolution: the edges are soft, so it looks the same with a quarter of the work. */
const DETAIL = 0.5;

/** Covers the whole screen with a color that has round holes in it. */
export class PiercedCover {
  readonly #pins: ScreenPins;
  readonly #surface: Phaser.GameObjects.RenderTexture;
  readonly #hole: string;
  readonly #holeSize: number;
  /** Reused for every hole. */
  readonly #stamp = { alpha: 1, scale: 1, blendMode: Phaser.BlendModes.ERASE };

  /** `hole` is the key of the picture that is erased from the cover. */
  constructor(scene: Phaser.Scene, pins: ScreenPins, depth: number, hole: string) {
    this.#pins = pins;
    this.#hole = hole;
    this.#holeSize = scene.textures.getFrame(hole).width;
    const { width, height } = pins.camera;
    const { margin } = pins;
    this.#surface = scene.add
      .renderTexture(0, 0, (width + 2 * margin) * DETAIL, (height + 2 * margin) * DETAIL)
      .setOrigin(0)
      .setScrollFactor(0)
      .setDepth(depth)
      .setVisible(false);
    this.#surface.texture.setFilter(Phaser.Textures.FilterMode.LINEAR);
    drawPlainly(this.#surface);
    pins.pin(this.#surface, -margin, -margin, 1 / DETAIL);
    // A reset of the graphics card clears the surface. While an iris transition covers the screen, nothing else
    // redraws it.
    scene.sys.renderer.on(Phaser.Renderer.Events.RESTORE_WEBGL, () => this.#surface.render());
  }

  /** Fills the cover and removes the previous holes. */
  fill(color: string, opacity: number): void {
    // Deletes the drawing commands of the previous frame, which `show` keeps for a reset of the graphics card.
    (this.#surface.texture as Phaser.Textures.DynamicTexture).commandBuffer.length = 0;
    this.#surface.clear().fill(colorToNumber(color), opacity);
  }

  /** Cuts a hole; all lengths are in screen pixels. Returns false if it is completely off the screen. */
  pierce(x: number, y: number, radius: number, strength: number): boolean {
    const { camera, margin } = this.#pins;
    const right = camera.width + margin;
    const bottom = camera.height + margin;
    const away = x < -margin - radius || y < -margin - radius || x > right + radius || y > bottom + radius;
    if (away) return false;
    this.#stamp.alpha = strength;
    this.#stamp.scale = (2 * radius * DETAIL) / this.#holeSize;
    this.#surface.stamp(this.#hole, undefined, (x + margin) * DETAIL, (y + margin) * DETAIL, this.#stamp);
    return true;
  }

  show(): void {
    this.#surface.preserve(true).render();
    this.#surface.setVisible(true);
  }

  hide(): void {
    this.#surface.setVisible(false);
  }
}
