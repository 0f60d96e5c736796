import type { Point } from "@halvane/shared/model/identifiers";
import { type Box, boxesMeet } from "./action-motion";

/** Bodies that rest against each other may overlap by less than any picture shows. */
const NOISE_PIXELS = 0.01;

/**
 * How far somebody whom something holds has to step aside to get on along one axis: to the right or down, or below 0 to
 * the left or up. 0 where nothing holds him, or no way on is open so near.
 */
export function pastCorner(
  body: Readonly<Box>,
  way: Readonly<Point>,
  obstacles: readonly Readonly<Box>[],
  longest: number,
  bounds: Readonly<Box>,
): number {
  if (way.x === 0) {
    return pastCorner(turned(body), { x: way.y, y: way.x }, obstacles.map(turned), longest, turned(bounds));
  }
  const { x, y, width, height } = body;
  const ahead = { x: way.x > 0 ? x + width : x - longest, y, width: longest, height };
  const isOpen = (aside: number) => {
    const beside = { x, y: y + Math.min(0, aside), width, height: height + Math.abs(aside) };
    const onward = { ...ahead, y: y + aside };
    return [beside, onward]
      .map(inner)
      .every((area) => isWithin(area, bounds) && !obstacles.some((obstacle) => boxesMeet(area, obstacle)));
  };
  return (
    obstacles
      .filter((obstacle) => boxesMeet(ahead, obstacle))
      .flatMap((obstacle) => [obstacle.y - y - height, obstacle.y + obstacle.height - y])
      .filter((aside) => Math.abs(aside) <= longest)
      .sort((one, other) => Math.abs(one) - Math.abs(other))
      .find(isOpen) ?? 0
  );
}

/** With its axes exchanged. */
function turned({ x, y, width, height }: Readonly<Box>): Box {
  return { x: y, y: x, width: height, height: width };
}

function inner({ x, y, width, height }: Readonly<Box>): Box {
  return {
    x: x + NOISE_PIXELS,
    y: y + NOISE_PIXELS,
    width: width - 2 * NOISE_PIXELS,
    height: height - 2 * NOISE_PIXELS,
  };
}

function isWithin({ x, y, width, height }: Readonly<Box>, bounds: Readonly<Box>): boolean {
  return (
    x >= bounds.x &&
    y >= bounds.y &&
    x + width <= bounds.x + bounds.width &&
    y + height <= bounds.y + bounds.height
  );
}
