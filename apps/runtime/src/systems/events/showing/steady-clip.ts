import type { VisualDirection } from "@halvane/shared/model/directions";
import type { EntitySprite } from "../../../core/game-world";
import type { AnimationCatalog } from "../../../visual/figures/animation-catalog";

/** Keeps a figure on a clip that is asked for in every frame, and looks it up only when something has changed. */
export class SteadyClip {
  #setKey = "";
  #action = "";
  #direction: VisualDirection | undefined;
  #animation: EntitySprite["anims"]["currentAnim"] = null;

  play(
    catalog: AnimationCatalog,
    sprite: EntitySprite,
    setKey: string,
    action: string,
    direction: VisualDirection,
  ): void {
    const { anims } = sprite;
    const shown =
      this.#setKey === setKey &&
      this.#action === action &&
      this.#direction === direction &&
      this.#animation === anims.currentAnim &&
      (anims.isPlaying || anims.currentAnim === null);
    if (shown) return;
    catalog.play(sprite, setKey, action, direction);
    this.#setKey = setKey;
    this.#action = action;
    this.#direction = direction;
    this.#animation = anims.currentAnim;
  }
}
