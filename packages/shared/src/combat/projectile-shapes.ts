import type { GameMap } from "../model/maps";
import type { Skill } from "../model/skills";
import { shapesOverlap, type WorldShape } from "./hit-shapes";

/** What a projectile at (x, y), flying at an angle in radians, hits with. */
export function projectileCollisionShape(
  skill: Skill,
  x: number,
  y: number,
  angle: number,
  bodyWidth: number,
  bodyHeight: number,
): WorldShape {
  if (skill.executionMode !== "skill") {
    return { shape: "circle", x, y, radius: Math.max(4, Math.max(bodyWidth, bodyHeight) / 2) };
  }
  const { hitbox } = skill;
  const cosine = Math.cos(angle);
  const sine = Math.sin(angle);
  const centerX = x + hitbox.x * cosine - hitbox.y * sine;
  const centerY = y + hitbox.x * sine + hitbox.y * cosine;
  if (hitbox.shape === "circle") {
    return { shape: "circle", x: centerX, y: centerY, radius: hitbox.radius };
  }
  const width = Math.abs(cosine) * hitbox.width + Math.abs(sine) * hitbox.height;
  const height = Math.abs(sine) * hitbox.width + Math.abs(cosine) * hitbox.height;
  return { shape: "rectangle", x: centerX - width / 2, y: centerY - height / 2, width, height };
}

/** Whether the shape touches a blocked cell or leaves the map. */
export function projectileHitsTerrain(shape: WorldShape, map: GameMap): boolean {
  const { tileWidth, tileHeight } = map;
  const { left, top, right, bottom } = boundsOf(shape);
  const lastColumn = Math.floor(right / tileWidth);
  const lastRow = Math.floor(bottom / tileHeight);
  for (let row = Math.floor(top / tileHeight); row <= lastRow; row += 1) {
    for (let column = Math.floor(left / tileWidth); column <= lastColumn; column += 1) {
      if (row < 0 || column < 0 || row >= map.height || column >= map.width) return true;
      if (!map.collision[row * map.width + column]) continue;
      const cell: WorldShape = {
        shape: "rectangle",
        x: column * tileWidth,
        y: row * tileHeight,
        width: tileWidth,
        height: tileHeight,
      };
      if (shapesOverlap(shape, cell)) return true;
    }
  }
  return false;
}

function boundsOf(shape: WorldShape): { left: number; top: number; right: number; bottom: number } {
  const { x, y } = shape;
  if (shape.shape === "circle") {
    const { radius } = shape;
    return { left: x - radius, top: y - radius, right: x + radius, bottom: y + radius };
  }
  return { left: x, top: y, right: x + shape.width, bottom: y + shape.height };
}
