import type { LayerRole } from "@halvane/shared/model/tilesets";

/** The drawing order of all layers in the game, from bottom to top. */
export const DEPTH = {
  battleBackground: -20,
  /** Each layer adds its position in the list, at most 7. */
  parallax: -10,
  ground: 0,
  bodyWithoutSprite: 40,
  details: 60,
  /** Above the map's tiles, so that an open door covers the painted one. */
  eventBelow: 80,
  /** Marks on the ground, below all characters. */
  onGround: 90,
  entities: 100,
  projectiles: 180,
  particles: 190,
  effects: 220,
  battleAnimations: 225,
  numbers: 320,
  foreground: 600,
  eventAbove: 720,
  weather: 900,
  darkness: 929,
  light: 930,
  debug: 950,
  tint: 960,
  pictures: 975,
  flash: 990,
  hudPanel: 999,
  hudText: 1000,
  transition: 2000,
} as const;

/** Draws objects further down the map over those further up, without leaving the range of their depth. */
const DEPTH_PER_PIXEL = 1 / 10_000;
const SHADOW_BELOW_ENTITY = 0.01;
const SHADOW_ABOVE_FEET_PIXELS = 2;
export const SHADOW_OPACITY = 0.82;

interface Placed {
  x: number;
  y: number;
  setDepth(depth: number): unknown;
}

interface Shadow extends Placed {
  setPosition(x: number, y: number): unknown;
}

export function depthAt(base: number, y: number): number {
  return base + y * DEPTH_PER_PIXEL;
}

/** Sets a character's depth, and places its shadow under its feet. The shadow's depth is lower by `shadowBelow`. */
export function setFigureDepth(
  sprite: Placed,
  shadow: Shadow | undefined,
  depth: number,
  shadowBelow: number,
): void {
  sprite.setDepth(depth);
  shadow?.setPosition(sprite.x, sprite.y - SHADOW_ABOVE_FEET_PIXELS);
  shadow?.setDepth(depth - shadowBelow);
}

/** Sorts a character on the ground by its feet, and moves its shadow along. */
export function updateYDepth(sprite: Placed, shadow?: Shadow): void {
  setFigureDepth(sprite, shadow, depthAt(DEPTH.entities, sprite.y), SHADOW_BELOW_ENTITY);
}

/** The depth of a tile whose cell ends at `y`. */
export function layerDepth(role: LayerRole | undefined, y: number): number {
  if (role === "foreground") return depthAt(DEPTH.foreground, y);
  if (role === "details") return depthAt(DEPTH.details, y);
  return DEPTH.ground;
}
