import Phaser from "phaser";

interface Pin {
  /** Pixels of the screen from its upper left corner. */
  x: number;
  y: number;
  /** Absent: the object grows and shrinks with the map. */
  scaleX: number | undefined;
  scaleY: number | undefined;
}

/** How far a shaking camera can push a picture off the edge it covers, as a share of the camera's size. */
export const STRONGEST_SHAKE = 0.02;

/** The camera zooms about its middle: an object that does not scroll is at the corner of the screen here. */
export function parallaxZoomPin(viewSize: number, zoom: number): number {
  return (viewSize / 2) * (1 - 1 / zoom);
}

/** Keeps what belongs to the screen at its place there, however near the camera is. */
export class ScreenPins {
  readonly camera: Phaser.Cameras.Scene2D.Camera;
  readonly #pins = new Map<Phaser.GameObjects.Components.Transform, Pin>();
  #zoom: number;

  constructor(scene: Phaser.Scene) {
    this.camera = scene.cameras.main;
    this.#zoom = this.camera.zoom;
    scene.events.on(Phaser.Scenes.Events.PRE_RENDER, () => this.#follow());
  }

  /** What covers the screen reaches this far beyond its edges, or shaking would bare them. */
  get margin(): number {
    return Math.ceil(this.camera.width * STRONGEST_SHAKE) + 2;
  }

  /** Puts an object at a point of the screen, and keeps it there until it is destroyed. */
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

  /** A rectangle of one colour over the whole screen. */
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
