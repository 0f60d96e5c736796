import type { GenreMaterial } from "../world-specs";

type Extra = Partial<GenreMaterial>;

/** A walkable ground. */
export const surface = (
  id: string,
  name: string,
  color: string,
  texture: string,
  extra: Extra = {},
): GenreMaterial => ({ id, name, kind: "ground", color, texture, ...extra });

/** An object on its base. It blocks unless it is a door. */
export const prop = (
  id: string,
  name: string,
  color: string,
  shape: string,
  base: string,
  extra: Extra = {},
): GenreMaterial => ({
  id,
  name,
  kind: "prop",
  color,
  shape,
  base,
  collision: true,
  ...(shape === "door" && { collisionKind: "door" }),
  ...extra,
});

/** A wall that connects to its neighbors. */
export const wall = (
  id: string,
  name: string,
  color: string,
  texture: string,
  base: string,
  extra: Extra = {},
): GenreMaterial => ({ id, name, kind: "wall", color, texture, autotile: true, base, ...extra });

/** A part of a wall, such as a window. */
export const structure = (
  id: string,
  name: string,
  color: string,
  texture: string,
  extra: Extra = {},
): GenreMaterial => ({ id, name, kind: "structure", color, texture, collision: true, ...extra });

/** A ground that damages characters who walk over it. */
export const hazard = (
  id: string,
  name: string,
  color: string,
  base: string,
  damage: number,
  extra: Extra,
): GenreMaterial => ({ id, name, kind: "hazard", color, base, damage, terrain: "hazard", ...extra });
