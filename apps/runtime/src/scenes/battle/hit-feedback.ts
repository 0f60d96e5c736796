import type { Effectiveness } from "@halvane/shared/combat/damage";
import type { Skill } from "@halvane/shared/model/skills";
import { type EnemyVisual, type EntitySprite, type EventObject, entryBody } from "../../core/game-world";
import { type Box, footprintOf } from "../../systems/movement/action-motion";
import { wallBoxesIn } from "../../systems/movement/walls";
import type { GameScene } from "../game-scene";
import { currentMap } from "../places";

/** Further than scripted motion carries a figure between two looks at the obstacles. */
const OBSTACLE_REACH_PIXELS = 160;

/** The walls near a sprite and the solid events. */
export function motionObstacles(scene: GameScene, sprite: EntitySprite): Box[] {
  const map = currentMap(scene);
  const area = {
    x: sprite.x - OBSTACLE_REACH_PIXELS,
    y: sprite.y - OBSTACLE_REACH_PIXELS,
    width: 2 * OBSTACLE_REACH_PIXELS,
    height: 2 * OBSTACLE_REACH_PIXELS,
  };
  const boxes = scene.world.battleMode === "separate-arena" ? [] : wallBoxesIn(map, area);
  for (const { object } of scene.world.eventVisuals) {
    const box = object !== sprite && object.active ? bodyBoxOf(object) : undefined;
    if (box) boxes.push(box);
  }
  return boxes;
}

function bodyBoxOf(object: EventObject): Box | undefined {
  const body = entryBody(object);
  if (!body?.enable) return undefined;
  if (!("sourceWidth" in body)) return { x: body.x, y: body.y, width: body.width, height: body.height };
  return footprintOf(object, body);
}

// The response to hits is not shown yet.

export function showEffect(_scene: GameScene, _assetId: string, _x: number, _y: number): void {}

export function showDamageNumber(
  _scene: GameScene,
  _x: number,
  _y: number,
  _amount: number,
  _color: string,
  _large = false,
  _effectiveness?: Effectiveness,
): void {}

export function showEnemyHitFeedback(
  _scene: GameScene,
  _enemy: EnemyVisual,
  _skill: Skill,
  _defeated: boolean,
): void {}

export function onPlayerDamaged(_scene: GameScene, _guarded = false): void {}
