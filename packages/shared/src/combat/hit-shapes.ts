import { overlap } from "../maps/map-points";
import type { AnimationBox } from "../model/animations";

interface WorldRectangle {
  shape: "rectangle";
  /** The top-left corner. */
  x: number;
  y: number;
  width: number;
  height: number;
}

export interface WorldCircle {
  shape: "circle";
  /** The center. */
  x: number;
  y: number;
  radius: number;
}

/** A shape in map pixels. */
export type WorldShape = WorldRectangle | WorldCircle;

/** Whether two shapes overlap. Circles that only touch count as overlapping, but rectangles don't. */
export function shapesOverlap(left: WorldShape, right: WorldShape): boolean {
  if (left.shape === "rectangle") {
    return right.shape === "rectangle" ? overlap(left, right) : circleMeetsRectangle(right, left);
  }
  if (right.shape === "rectangle") return circleMeetsRectangle(left, right);
  return squaredDistance(left, right) <= (left.radius + right.radius) ** 2;
}

/** Converts a box relative to the feet into map pixels. */
export function boxToWorldShape(
  { shape }: Pick<AnimationBox, "shape">,
  originX: number,
  originY: number,
  scale = 1,
): WorldShape {
  if (shape.shape === "circle") {
    return {
      shape: "circle",
      x: originX + shape.x * scale,
      y: originY + shape.y * scale,
      radius: shape.radius * scale,
    };
  }
  return {
    shape: "rectangle",
    x: originX + (shape.x - shape.width / 2) * scale,
    y: originY + (shape.y - shape.height / 2) * scale,
    width: shape.width * scale,
    height: shape.height * scale,
  };
}

/** Returns the first box that the shape overlaps. */
export function shapeOverlapsBoxes(
  shape: WorldShape,
  boxes: readonly AnimationBox[],
  originX: number,
  originY: number,
  scale = 1,
): AnimationBox | undefined {
  return boxes.find((box) => shapesOverlap(shape, boxToWorldShape(box, originX, originY, scale)));
}

/** Returns the first attack box that overlaps any of the defender's boxes. */
export function boxesOverlap(
  attackBoxes: readonly AnimationBox[],
  attackerX: number,
  attackerY: number,
  defenderBoxes: readonly AnimationBox[],
  defenderX: number,
  defenderY: number,
  attackerScale = 1,
  defenderScale = 1,
): AnimationBox | undefined {
  return attackBoxes.find((box) => {
    const shape = boxToWorldShape(box, attackerX, attackerY, attackerScale);
    return shapeOverlapsBoxes(shape, defenderBoxes, defenderX, defenderY, defenderScale) !== undefined;
  });
}

function circleMeetsRectangle(circle: WorldCircle, rectangle: WorldRectangle): boolean {
  const nearest = {
    x: Math.min(rectangle.x + rectangle.width, Math.max(rectangle.x, circle.x)),
    y: Math.min(rectangle.y + rectangle.height, Math.max(rectangle.y, circle.y)),
  };
  return squaredDistance(circle, nearest) <= circle.radius ** 2;
}

function squaredDistance(a: { x: number; y: number }, b: { x: number; y: number }): number {
  return (a.x - b.x) ** 2 + (a.y - b.y) ** 2;
}
