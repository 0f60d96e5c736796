import type { ParallaxLayer } from "@halvane/shared/model/maps";
import Phaser from "phaser";
import { DEPTH } from "../figures/depths";
import { parallaxZoomPin, type ScreenPins } from "../screen/screen-pins";
import { parallaxImagePosition, parallaxTileOffset } from "./parallax-places";

export interface ParallaxOffset {
  assetId: string;
  tilePositionX: number;
  tilePositionY: number;
}

interface DrawnLayer extends ParallaxOffset {
  layer: ParallaxLayer;
  /** Repeated pictures fill the screen, and their texture scrolls inside. */
  picture: Phaser.GameObjects.TileSprite | Phaser.GameObjects.Image;
}

/** The parallax backgrounds, which follow the camera at their own speed. */
export class ParallaxRenderer {
  readonly #scene: Phaser.Scene;
  readonly #pins: ScreenPins;
  readonly #layers: DrawnLayer[] = [];

  constructor(scene: Phaser.Scene, pins: ScreenPins) {
    this.#scene = scene;
    this.#pins = pins;
    // Update after the camera has moved, which happens after the game's own update. Otherwise a layer that scrolls as
    // fast as the map would jitter against it.
    pins.camera.on(Phaser.Cameras.Scene2D.Events.FOLLOW_UPDATE, () => this.update(pins.camera));
  }

  /** The first layer is the furthest back. */
  render(layers: readonly ParallaxLayer[]): void {
    this.clear();
    for (const [index, layer] of layers.entries()) {
      const { assetId, opacity } = layer;
      if (!this.#scene.textures.exists(assetId)) continue;
      const picture = layer.repeatX || layer.repeatY ? this.#addRepeated(assetId) : this.#addSingle(assetId);
      picture.texture.setFilter(Phaser.Textures.FilterMode.NEAREST);
      picture.setOrigin(0).setScrollFactor(0).setAlpha(opacity);
      picture.setDepth(DEPTH.parallax + index);
      this.#layers.push({ layer, picture, assetId, tilePositionX: 0, tilePositionY: 0 });
    }
    this.update(this.#pins.camera);
  }

  update(camera: Phaser.Cameras.Scene2D.Camera): void {
    for (const drawn of this.#layers) {
      if (drawn.picture instanceof Phaser.GameObjects.TileSprite) {
        this.#moveRepeated(drawn, drawn.picture, camera);
      } else {
        moveSingle(drawn, camera);
      }
    }
  }

  offsets(): ParallaxOffset[] {
    return this.#layers.map(({ assetId, tilePositionX, tilePositionY }) => ({
      assetId,
      tilePositionX,
      tilePositionY,
    }));
  }

  clear(): void {
    for (const { picture } of this.#layers) picture.destroy();
    this.#layers.length = 0;
  }

  #addSingle(assetId: string): Phaser.GameObjects.Image {
    return this.#scene.add.image(0, 0, assetId);
  }

  #addRepeated(assetId: string): Phaser.GameObjects.TileSprite {
    const { camera, margin } = this.#pins;
    const width = camera.width + 2 * margin;
    const picture = this.#scene.add.tileSprite(0, 0, width, camera.height + 2 * margin, assetId);
    this.#pins.pin(picture, -margin, -margin, 1);
    return picture;
  }

  #moveRepeated(
    drawn: DrawnLayer,
    picture: Phaser.GameObjects.TileSprite,
    { scrollX, scrollY, width, height, zoom, roundPixels }: Phaser.Cameras.Scene2D.Camera,
  ): void {
    const { speedX, speedY, repeatX, repeatY } = drawn.layer;
    const { frame } = picture;
    const left = repeatX ? scrollX : seenFrom(scrollX, parallaxZoomPin(width, zoom));
    const top = repeatY ? scrollY : seenFrom(scrollY, parallaxZoomPin(height, zoom));
    const x = parallaxTileOffset(left, speedX, frame.width, width, repeatX, zoom);
    const y = parallaxTileOffset(top, speedY, frame.height, height, repeatY, zoom);
    drawn.tilePositionX = roundPixels ? Math.round(x) : x;
    drawn.tilePositionY = roundPixels ? Math.round(y) : y;
    picture.setTilePosition(drawn.tilePositionX - this.#pins.margin, drawn.tilePositionY - this.#pins.margin);
  }
}

/**
 * Returns the view's start on the map, at least 0. If the view is larger than the map, its start would be negative,
 * and a picture that doesn't repeat would leave a gap there.
 */
function seenFrom(scroll: number, pin: number): number {
  return Math.max(0, scroll + pin);
}

function moveSingle(drawn: DrawnLayer, camera: Phaser.Cameras.Scene2D.Camera): void {
  const { scrollX, scrollY, width, height, zoom, roundPixels } = camera;
  const left = parallaxZoomPin(width, zoom);
  const top = parallaxZoomPin(height, zoom);
  const x = parallaxImagePosition(seenFrom(scrollX, left), drawn.layer.speedX, left);
  const y = parallaxImagePosition(seenFrom(scrollY, top), drawn.layer.speedY, top);
  drawn.tilePositionX = roundPixels ? Math.round(x) : x;
  drawn.tilePositionY = roundPixels ? Math.round(y) : y;
  drawn.picture.setPosition(drawn.tilePositionX, drawn.tilePositionY).setScale(1 / zoom);
}
