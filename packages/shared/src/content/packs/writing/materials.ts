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

/** A thing that stands on its base and blocks the way. */
export const prop = (
  id: string,
  name: string,
  color: string,
  shape: string,
  base: string,
  extra: Extra = {},
): GenreMaterial => ({ id, name, kind: "prop", color, shape, base, collision: true, ...extra });

/** A wall that joins its neighbours. */
export const wall = (
  id: string,
  name: string,
  color: string,
  texture: string,
  base: string,
  extra: Extra = {},
): GenreMaterial => ({ id, name, kind: "wall", color, texture, autotile: true, base, ...extra });
