import type Phaser from "phaser";

type Parent = Phaser.GameObjects.Container | Phaser.GameObjects.Layer;

/** Images for things that come and go in great numbers: each is made once and used again and again. */
export class ImagePool {
  readonly #scene: Phaser.Scene;
  readonly #parent: Parent;
  readonly #prepare: (image: Phaser.GameObjects.Image) => void;
  readonly #images: Phaser.GameObjects.Image[] = [];
  #next = 0;
  #shown = 0;

  /** `prepare` gets every image once. */
  constructor(
    scene: Phaser.Scene,
    parent: Parent,
    prepare: (image: Phaser.GameObjects.Image) => void = () => {},
  ) {
    this.#scene = scene;
    this.#parent = parent;
    this.#prepare = prepare;
  }

  /** Gives all images back, to be taken anew for the next picture. */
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

  /** Shows the images that were taken, and hides the others. */
  end(): void {
    for (let index = this.#shown; index < this.#next; index += 1) this.#images[index]?.setVisible(true);
    for (let index = this.#next; index < this.#shown; index += 1) this.#images[index]?.setVisible(false);
    this.#shown = this.#next;
  }
}
