import type { EntitySprite } from "../core/game-world";
import { barriersIn } from "../systems/events/ways/closed-ways";
import { groundOfEvents } from "../systems/events/ways/event-cells";
import type { Box } from "../systems/movement/action-motion";
import { wallBoxesIn } from "../systems/movement/walls";
import type { GameScene } from "./game-scene";
import { currentMap } from "./places";

/** Range in which obstacles are looked up. Scripted motion never moves a character further between two look-ups. */
const OBSTACLE_REACH_PIXELS = 160;

/** The boxes of walls and solid events near a sprite. */
export function motionObstacles(scene: GameScene, sprite: EntitySprite): Box[] {
  const map = currentMap(scene);
  const area = {
    x: sprite.x - OBSTACLE_REACH_PIXELS,
    y: sprite.y - OBSTACLE_REACH_PIXELS,
    width: 2 * OBSTACLE_REACH_PIXELS,
    height: 2 * OBSTACLE_REACH_PIXELS,
  };
  const isOnMap = scene.world.battleMode !== "separate-arena";
  const walls = isOnMap ? [...wallBoxesIn(map, area), ...barriersIn(map, scene.world, area)] : [];
  return [...walls, ...groundOfEvents(scene.world, sprite)];
}
