/*
 * Shows a centered row of small badges above each character that has statuses. `update` rebuilds
 * the row's objects only if the visible badges differ from those it was built from; otherwise it
 * just moves them along with the head. Each object belongs to its row, and `clear` destroys them
 * together.
 */
import type { Point } from "@halvane/shared/model/identifiers";
import type Phaser from "phaser";
import type { EntitySprite } from "../../core/game-world";

export interface StatusBadge {
  id: string;
  iconAssetId?: string;
  harmful: boolean;
}

type BadgeObject = Phaser.GameObjects.Image | Phaser.GameObjects.Rectangle;

interface Row {
  /**
   * Already cut to `MOST_BADGES`, and in the same order as `objects`.
   */
  badges: readonly StatusBadge[];
  objects: readonly BadgeObject[];
}

const BADGE_SIZE = 9;
const BADGE_GAP = 2;
const MOST_BADGES = 4;
const ABOVE_HEAD = 3;
const ABOVE_FIGURE = 2;
const HARMFUL_COLOR = 0xd05a52;
const HELPFUL_COLOR = 0x6ec06a;
const OUTLINE_COLOR = 0x14100c;

/** The status badges above characters' heads. */
export class StatusIndicators {
  readonly #scene: Phaser.Scene;
  readonly #headPosition: (sprite: EntitySprite) => Point;
  readonly #rows = new Map<EntitySprite, Row>();

  constructor(scene: Phaser.Scene, headPosition: (sprite: EntitySprite) => Point) {
    this.#scene = scene;
    this.#headPosition = headPosition;
  }

  /** Call this every frame for each character. */
  update(sprite: EntitySprite, badges: readonly StatusBadge[]): void {
    let row = this.#rows.get(sprite);
    if (!row && badges.length === 0) return;
    // Creating objects every frame would be wasteful, so an unchanged row is reused.
    if (!row || !looksLike(row.badges, badges)) {
      this.clear(sprite);
      // The last status has ended, and `clear` has already removed the row.
      if (badges.length === 0) return;
      // The copy also keeps later changes to the caller's array out of the comparison.
      const shown = badges.slice(0, MOST_BADGES);
      row = { badges: shown, objects: shown.map((badge) => this.#addBadge(badge)) };
      this.#rows.set(sprite, row);
    }
    this.#place(row, sprite);
  }

  clear(sprite: EntitySprite): void {
    for (const object of this.#rows.get(sprite)?.objects ?? []) object.destroy();
    this.#rows.delete(sprite);
  }

  clearAll(): void {
    for (const sprite of this.#rows.keys()) this.clear(sprite);
  }

  #addBadge({ iconAssetId, harmful }: StatusBadge): BadgeObject {
    if (iconAssetId && this.#scene.textures.exists(iconAssetId)) {
      return this.#scene.add.image(0, 0, iconAssetId).setDisplaySize(BADGE_SIZE, BADGE_SIZE);
    }
    // A rotated square is wider than its side: 6 pixels become about 8.5, which still fits into
    // the 9 of a badge.
    const side = BADGE_SIZE - (harmful ? 3 : 2);
    return (
      this.#scene.add
        .rectangle(0, 0, side, side, harmful ? HARMFUL_COLOR : HELPFUL_COLOR)
        .setStrokeStyle(1, OUTLINE_COLOR)
        // Harmful statuses are rotated, so that they can be told apart without color.
        .setAngle(harmful ? 45 : 0)
    );
  }

  #place({ objects }: Row, sprite: EntitySprite): void {
    const head = this.#headPosition(sprite);
    const step = BADGE_SIZE + BADGE_GAP;
    // Centers the row on the head. Three badges with a step of 11 start 11 pixels to its left.
    const firstX = head.x - ((objects.length - 1) * step) / 2;
    const y = head.y - BADGE_SIZE / 2 - ABOVE_HEAD;
    for (const [index, object] of objects.entries()) {
      // Icons have an odd number of pixels on each side, so their center has to be in the middle of a pixel.
      object
        .setPosition(Math.floor(firstX + index * step) + 0.5, Math.floor(y) + 0.5)
        .setDepth(sprite.depth + ABOVE_FIGURE)
        .setVisible(sprite.visible)
        .setAlpha(sprite.alphaTopLeft);
    }
  }
}

function looksLike(shown: readonly StatusBadge[], badges: readonly StatusBadge[]): boolean {
  // Badges beyond the limit are ignored: with six statuses, a change of the fifth doesn't rebuild
  // the row. The length is compared first, so `badges[index]` exists for each shown badge.
  return (
    shown.length === Math.min(badges.length, MOST_BADGES) &&
    shown.every(({ id, iconAssetId, harmful }, index) => {
      const badge = badges[index]!;
      return badge.id === id && badge.iconAssetId === iconAssetId && badge.harmful === harmful;
    })
  );
}
