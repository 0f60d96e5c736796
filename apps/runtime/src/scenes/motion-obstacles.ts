import { type EntitySprite, type EventObject, entryBody } from "../core/game-world";
import { type Box, footprintOf } from "../systems/movement/action-motion";
import { wallBoxesIn } from "../systems/movement/walls";
import type { GameScene } from "./game-scene";
import { currentMap } from "./places";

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
