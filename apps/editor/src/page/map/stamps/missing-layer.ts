import type { MapStamp } from "@halvane/shared/model/map-stamps";
import type { GameMap } from "@halvane/shared/model/maps";
import { LAYER_ROLES, type LayerRole } from "@halvane/shared/model/tilesets";

/** The roles whose tiles a stamp can put on the map: the first layer of a role takes them, unless it is locked. */
export function writableRoles({ layers }: Pick<GameMap, "layers">): LayerRole[] {
  return LAYER_ROLES.filter((role) => layers.find((layer) => layer.role === role)?.locked === false);
}

/** The first role that the stamp has tiles for and the map has no layer of. */
export function missingRole(
  { cells }: Pick<MapStamp, "cells">,
  { layers }: Pick<GameMap, "layers">,
): LayerRole | undefined {
  return LAYER_ROLES.find(
    (role) => cells.some((cell) => cell.layer === role) && !layers.some((layer) => layer.role === role),
  );
}
