import Phaser from "phaser";

interface Pin {
  /** In screen pixels from the upper left corner. */
  x: number;
  y: number;
  /** If undefined, the object scales with the map. */
  scaleX: number | undefined;
  scaleY: number | undefined;
}

/** How far a shaking camera can move a picture off the screen's edge, as a fraction of the camera's size. */
export const STRONGEST_SHAKE = 0.02;

/**
 * The camera zooms around its center. An object that doesn't scroll has to be at this position to be in the screen's
 * corner.
 */
export function parallaxZoomPin(viewSize: number, zoom: number): number {
  return (viewSize / 2) * (1 - 1 / zoom);
}

/** Keeps objects such as covers and pictures at their position on the screen at any zoom. */
export class ScreenPins {
  readonly camera: Phaser.Cameras.Scene2D.Camera;
  readonly #pins = new Map<Phaser.GameObjects.Components.Transform, Pin>();
  #zoom: number;

  constructor(scene: Phaser.Scene) {
    this.camera = scene.cameras.main;
    this.#zoom = this.camera.zoom;
    scene.events.on(Phaser.Scenes.Events.PRE_RENDER, () => this.#follow());
  }

  /** Covers extend this far beyond the screen's edges, so that a shaking camera shows no gap. */
  get margin(): number {
    return Math.ceil(this.camera.width * STRONGEST_SHAKE) + 2;
  }

  /** Pins an object to a point on the screen until it is destroyed. */
  pin(
    object: Phaser.GameObjects.GameObject & Phaser.GameObjects.Components.Transform,
    x: number,
    y: number,
    scaleX?: number,
    scaleY = scaleX,
  ): void {
    let pin = this.#pins.get(object);
    if (pin) {
      Object.assign(pin, { x, y, scaleX, scaleY });
    } else {
      pin = { x, y, scaleX, scaleY };
      this.#pins.set(object, pin);
      object.once(Phaser.GameObjects.Events.DESTROY, () => this.#pins.delete(object));
    }
    this.#place(object, pin);
  }

  addCover(scene: Phaser.Scene, depth: number): Phaser.GameObjects.Rectangle {
    const { width, height } = this.camera;
    const { margin } = this;
    const cover = scene.add.rectangle(0, 0, width + 2 * margin, height + 2 * margin, 0);
    cover.setOrigin(0).setScrollFactor(0).setDepth(depth).setAlpha(0);
    this.pin(cover, -margin, -margin, 1);
    return cover;
  }

  #follow(): void {
    if (this.camera.zoom === this.#zoom) return;
    this.#zoom = this.camera.zoom;
    for (const [object, pin] of this.#pins) this.#place(object, pin);
  }

  #place(object: Phaser.GameObjects.Components.Transform, { x, y, scaleX, scaleY }: Pin): void {
    const { width, height, zoom } = this.camera;
    object.setPosition(parallaxZoomPin(width, zoom) + x / zoom, parallaxZoomPin(height, zoom) + y / zoom);
    if (scaleX !== undefined && scaleY !== undefined) object.setScale(scaleX / zoom, scaleY / zoom);
  }
}
