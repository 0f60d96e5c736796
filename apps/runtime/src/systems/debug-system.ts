import type { AnimationBox, AnimationFrame } from "@halvane/shared/model/animations";
import type { GameMap } from "@halvane/shared/model/maps";
import type Phaser from "phaser";
import { type EntitySprite, type EventObject, entryBody } from "../core/game-world";
import type { AnimationCatalog } from "../visual/figures/animation-catalog";

export interface DebugView {
  map: GameMap;
  showCollision: boolean;
  player?: EntitySprite;
  enemies: readonly { sprite: EntitySprite; attacking: boolean; label: string }[];
  eventObjects: readonly EventObject[];
}

type Surface = Phaser.GameObjects.Graphics;

const COLLISION_COLOR = 0xff4d6d;
const POINT_COLOR = 0xffd166;
const BODY_COLOR = 0xffffff;
const OTHER_BOX_COLOR = 0x72e181;
const BOX_COLORS: Partial<Record<AnimationBox["kind"], number>> = { attack: 0xff5a58, hurt: 0x65d5ff };
const CROSS_ARM = 3;

/** The debug overlay: draws walls, events, hit boxes and physics bodies over the game. */
export class DebugSystem {
  readonly #catalog: () => AnimationCatalog | undefined;

  constructor(catalog: () => AnimationCatalog | undefined) {
    this.#catalog = catalog;
  }

  /** Finds attacks whose attack boxes don't match the animation's active frames. */
  phaseMismatchWarnings({ player, enemies }: DebugView): string[] {
    const attackers = enemies.filter(({ attacking }) => attacking);
    return [...(player ? [{ sprite: player, label: "player" }] : []), ...attackers].flatMap(
      ({ sprite, label }) => {
        const shown = this.#catalog()?.currentClipFrame(sprite);
        if (!shown?.clip.phases) return [];
        const strikes = shown.frame.boxes.some(({ kind }) => kind === "attack");
        if (strikes === shown.clip.phases.activeFrames.includes(shown.index)) return [];
        const fault = strikes ? "attack box outside" : "no attack box in";
        return [`PHASE MISMATCH ${label} ${shown.clip.id} f${shown.index}: ${fault} activeFrames`];
      },
    );
  }

  /** `area` is the part of the map that the camera shows. */
  draw(surface: Surface | undefined, view: DebugView, area: Phaser.Geom.Rectangle): void {
    if (!surface) return;
    surface.clear();
    if (view.showCollision) drawCollision(surface, view.map, area);
    surface.lineStyle(1, POINT_COLOR, 0.9);
    for (const object of view.eventObjects) {
      if (object.visible) surface.strokeRectShape(object.getBounds());
    }
    const figures = [view.player, ...view.enemies.map(({ sprite }) => sprite)].filter((sprite) => !!sprite);
    for (const sprite of figures) {
      const frame = sprite.visible ? this.#catalog()?.currentFrame(sprite) : undefined;
      if (frame) drawFrame(surface, sprite, frame);
    }
    surface.lineStyle(1, BODY_COLOR, 0.55);
    for (const body of figures.map(entryBody)) {
      if (body?.enable) surface.strokeRect(body.x, body.y, body.width, body.height);
    }
  }
}

function drawCollision(surface: Surface, map: GameMap, area: Phaser.Geom.Rectangle): void {
  const { width, height, tileWidth, tileHeight, collision } = map;
  surface.lineStyle(1, COLLISION_COLOR, 0.8);
  const right = Math.min(width - 1, Math.floor(area.right / tileWidth));
  const bottom = Math.min(height - 1, Math.floor(area.bottom / tileHeight));
  for (let y = Math.max(0, Math.floor(area.y / tileHeight)); y <= bottom; y += 1) {
    for (let x = Math.max(0, Math.floor(area.x / tileWidth)); x <= right; x += 1) {
      if (collision[y * width + x]) {
        surface.strokeRect(x * tileWidth, y * tileHeight, tileWidth, tileHeight);
      }
    }
  }
}

function drawFrame(surface: Surface, sprite: EntitySprite, { boxes, attachments }: AnimationFrame): void {
  const scale = sprite.scaleX || 1;
  for (const { kind, shape } of boxes) {
    surface.lineStyle(2, BOX_COLORS[kind] ?? OTHER_BOX_COLOR, 0.95);
    const x = sprite.x + shape.x * scale;
    const y = sprite.y + shape.y * scale;
    if (shape.shape === "circle") {
      surface.strokeCircle(x, y, shape.radius * scale);
    } else {
      const width = shape.width * scale;
      const height = shape.height * scale;
      surface.strokeRect(x - width / 2, y - height / 2, width, height);
    }
  }
  surface.lineStyle(1, POINT_COLOR, 0.95);
  for (const point of attachments) {
    const x = sprite.x + point.x * scale;
    const y = sprite.y + point.y * scale;
    surface.lineBetween(x - CROSS_ARM, y, x + CROSS_ARM, y);
    surface.lineBetween(x, y - CROSS_ARM, x, y + CROSS_ARM);
  }
}
