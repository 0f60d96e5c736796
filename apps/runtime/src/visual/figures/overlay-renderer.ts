/*
 * Keeps one image per overlay kind for each character and matches it to the character's current
 * animation frame. `sync` first destroys the images whose kind the clip no longer has, then
 * creates or updates the others through `#place`. A character has an entry in the map only while
 * its clip has overlays, so those without any cost just a lookup.
 */
import { inFrontOfBody } from "@halvane/shared/animation/overlay-layer";
import type { Overlay } from "@halvane/shared/model/animations";
import type { VisualDirection } from "@halvane/shared/model/directions";
import type Phaser from "phaser";
import type { EntitySprite } from "../../core/game-world";
import { emptyWhereMissing } from "../assets/sheet-texture";
import type { AnimationCatalog } from "./animation-catalog";

const BESIDE_BODY = 0.002;
const NO_OVERLAYS: readonly Overlay[] = [];

type OverlaySprites = Map<Overlay["kind"], Phaser.GameObjects.Image>;

/** Draws the weapon and effect overlays of a character's animation. */
export class OverlayRenderer {
  readonly #scene: Phaser.Scene;
  readonly #catalog: AnimationCatalog;
  readonly #bodies = new Map<EntitySprite, OverlaySprites>();

  constructor(scene: Phaser.Scene, catalog: AnimationCatalog) {
    this.#scene = scene;
    this.#catalog = catalog;
  }

  /** Call this every frame for each animated character. */
  sync(body: EntitySprite, direction: VisualDirection): void {
    // An inactive body counts as having no clip, so a late call still removes its images.
    const shown = body.active ? this.#catalog.currentClipFrame(body) : undefined;
    const overlays = shown?.clip.overlays ?? NO_OVERLAYS;
    let sprites = this.#bodies.get(body);
    if (!sprites && overlays.length === 0) return;
    for (const [kind, sprite] of sprites ?? []) {
      if (overlays.some((overlay) => overlay.kind === kind)) continue;
      sprite.destroy();
      sprites?.delete(kind);
    }
    // The loop above has already destroyed every image in this case; only the entry is left.
    if (!shown || overlays.length === 0) {
      this.#bodies.delete(body);
      return;
    }
    if (!sprites) {
      sprites = new Map();
      this.#bodies.set(body, sprites);
    }
    for (const overlay of overlays) this.#place(sprites, overlay, body, shown.frame.frame, direction);
  }

  /**
   * Returns a new array, which also contains images that are hidden at the moment.
   */
  overlaysFor(body: EntitySprite): readonly Phaser.GameObjects.Image[] {
    return [...(this.#bodies.get(body)?.values() ?? [])];
  }

  /** Call this before the body is destroyed. */
  clear(body: EntitySprite): void {
    for (const sprite of this.#bodies.get(body)?.values() ?? []) sprite.destroy();
    this.#bodies.delete(body);
  }

  clearAll(): void {
    for (const body of this.#bodies.keys()) this.clear(body);
  }

  /** An overlay's sheet has the same cells as the body's, so both always show the same frame. */
  #place(
    sprites: OverlaySprites,
    { kind, assetId, layer, originX, originY, frameWidth, frameHeight }: Overlay,
    body: EntitySprite,
    cell: number,
    direction: VisualDirection,
  ): void {
    const { textures } = this.#scene;
    let sprite = sprites.get(kind);
    // Without its texture an overlay is hidden but kept. The first call that finds the texture
    // makes it visible again.
    if (!textures.exists(assetId)) {
      sprite?.setVisible(false);
      return;
    }
    emptyWhereMissing(textures.get(assetId), cell);
    if (!sprite) {
      sprite = this.#scene.add.image(body.x, body.y, assetId, cell).setVertexRoundMode(body.vertexRoundMode);
      sprites.set(kind, sprite);
    }
    // A frame's name can be a number or a string, so 3 and "3" must count as equal. Otherwise the
    // texture would be set again on every call.
    if (sprite.texture.key !== assetId || String(sprite.frame.name) !== String(cell))
      sprite.setTexture(assetId, cell);
    // Flipping mirrors the picture but not its origin. In a frame 48 wide with the feet at 20, the
    // flipped feet are at 28.
    const feetX = body.flipX ? frameWidth - originX : originX;
    sprite.setFlipX(body.flipX).setOrigin(feetX / frameWidth, originY / frameHeight);
    sprite.setPosition(body.x, body.y).setScale(body.scaleX, body.scaleY);
    sprite.setVisible(body.visible).setAlpha(body.alpha);
    // The offset is relative to the body's own depth, so it has to be set again whenever that
    // changes.
    sprite.setDepth(body.depth + (inFrontOfBody(layer, direction) ? BESIDE_BODY : -BESIDE_BODY));
  }
}
