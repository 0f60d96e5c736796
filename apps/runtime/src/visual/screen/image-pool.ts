import type Phaser from "phaser";

type Parent = Phaser.GameObjects.Container | Phaser.GameObjects.Layer;

/** Images for things that come and go in great numbers: each is made once and used again and again. */
export class ImagePool {
  readonly #scene: Phaser.Scene;
  readonly #parent: Parent;
  readonly #scrollFactor: number;
  readonly #images: Phaser.GameObjects.Image[] = [];
  #shown = 0;

  /** `scrollFactor` 0: the parent does not move with the map. */
  constructor(scene: Phaser.Scene, parent: Parent, scrollFactor = 1) {
    this.#scene = scene;
    this.#parent = parent;
    this.#scrollFactor = scrollFactor;
  }

  /** One of the images shown, with the texture and the colour. */
  take(index: number, texture: string, color: number): Phaser.GameObjects.Image {
    let image = this.#images[index];
    if (!image) {
      image = this.#scene.make.image({ key: texture }, false).setScrollFactor(this.#scrollFactor);
      this.#images.push(image);
      this.#parent.add(image);
    }
    if (image.texture.key !== texture) image.setTexture(texture);
    if (image.tint !== color) image.setTint(color);
    return image;
  }

  /** Shows so many from the start of the pool, and hides the others. */
  show(count: number): void {
    for (let index = this.#shown; index < count; index += 1) this.#images[index]?.setVisible(true);
    for (let index = count; index < this.#shown; index += 1) this.#images[index]?.setVisible(false);
    this.#shown = count;
  }
}
