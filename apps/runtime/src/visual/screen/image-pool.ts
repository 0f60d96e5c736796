import type Phaser from "phaser";

type Parent = Phaser.GameObjects.Container | Phaser.GameObjects.Layer;

/** An object pool for images that appear and disappear in large numbers. */
export class ImagePool {
  readonly #scene: Phaser.Scene;
  readonly #parent: Parent;
  readonly #prepare: (image: Phaser.GameObjects.Image) => void;
  readonly #images: Phaser.GameObjects.Image[] = [];
  #next = 0;
  #shown = 0;

  /** `prepare` is called once for each new image. */
  constructor(
    scene: Phaser.Scene,
    parent: Parent,
    prepare: (image: Phaser.GameObjects.Image) => void = () => {},
  ) {
    this.#scene = scene;
    this.#parent = parent;
    this.#prepare = prepare;
  }

  /** Returns all images to the pool, for the next frame. */
  begin(): void {
    this.#next = 0;
  }

  take(texture: string, color = 0xffffff): Phaser.GameObjects.Image {
    let image = this.#images[this.#next];
    if (!image) {
      image = this.#scene.make.image({ key: texture }, false);
      this.#prepare(image);
      this.#images.push(image);
      this.#parent.add(image);
    }
    this.#next += 1;
    if (image.texture.key !== texture) image.setTexture(texture);
    if (image.tint !== color) image.setTint(color);
    return image;
  }

  /** Shows the images that were taken and hides the rest. */
  end(): void {
    for (let index = this.#shown; index < this.#next; index += 1) this.#images[index]?.setVisible(true);
    for (let index = this.#next; index < this.#shown; index += 1) this.#images[index]?.setVisible(false);
    this.#shown = this.#next;
  }
}
