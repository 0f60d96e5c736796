import type { EntitySprite } from "../core/game-world";
import { barriersIn } from "../systems/events/passages";
import { type Box, takenGround } from "../systems/movement/action-motion";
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
  const isOnMap = scene.world.battleMode !== "separate-arena";
  const boxes = isOnMap ? [...wallBoxesIn(map, area), ...barriersIn(map, scene.world, area)] : [];
  for (const { object } of scene.world.eventVisuals) {
    const box = object !== sprite && object.active ? takenGround(object) : undefined;
    if (box) boxes.push(box);
  }
  return boxes;
}
