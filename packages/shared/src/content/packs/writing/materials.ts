import type { GenreMaterial } from "../world-specs";

type Extra = Partial<GenreMaterial>;

/** A ground to walk on. */
export const surface = (
  id: string,
  name: string,
  color: string,
  texture: string,
  extra: Extra = {},
): GenreMaterial => ({ id, name, kind: "ground", color, texture, ...extra });

/** A thing that stands on its base and blocks the way, if it is no door. */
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

/** A wall that joins its neighbours. */
export const wall = (
  id: string,
  name: string,
  color: string,
  texture: string,
  base: string,
  extra: Extra = {},
): GenreMaterial => ({ id, name, kind: "wall", color, texture, autotile: true, base, ...extra });

/** What is built into walls, such as a window. */
export const structure = (
  id: string,
  name: string,
  color: string,
  texture: string,
  extra: Extra = {},
): GenreMaterial => ({ id, name, kind: "structure", color, texture, collision: true, ...extra });

/** Damages characters who walk over it. */
export const hazard = (
  id: string,
  name: string,
  color: string,
  base: string,
  damage: number,
  extra: Extra,
): GenreMaterial => ({ id, name, kind: "hazard", color, base, damage, terrain: "hazard", ...extra });
