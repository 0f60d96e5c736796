import type { Cell } from "@halvane/shared/maps/cells";
import { mapIndex } from "@halvane/shared/maps/cells";
import { addMapLayer, reorderMapLayer, roleOf } from "@halvane/shared/maps/layers";
import type { MapStamp } from "@halvane/shared/model/map-stamps";
import type { GameMap } from "@halvane/shared/model/maps";
import { createId } from "@halvane/shared/model/record-ids";
import { LAYER_ROLES, type LayerRole } from "@halvane/shared/model/tilesets";
import { humanize } from "@halvane/shared/text/humanize";

/**
 * The layer roles that the map accepts from a stamp. The tiles go to the first layer with the role, unless it is
 * locked.
 */
export function writableRoles({ layers }: Pick<GameMap, "layers">): LayerRole[] {
  return LAYER_ROLES.filter((role) => !layers.find((layer) => layer.role === role)?.locked);
}

/**
 * Adds the layers that the stamp needs and the map lacks. New maps have no foreground layer, so a tree would lose its
 * top.
 */
export function withLayersFor(stamp: Pick<MapStamp, "cells">, map: GameMap, { x, y }: Cell): GameMap {
  return LAYER_ROLES.filter((role) =>
    stamp.cells.some((cell) => cell.layer === role && mapIndex(map, x + cell.x, y + cell.y) >= 0),
  ).reduce(addRole, map);
}

/** Adds a layer with this role if the map has none, below the layers whose roles are drawn in front of it. */
function addRole(map: GameMap, role: LayerRole): GameMap {
  if (map.layers.some((layer) => layer.role === role)) return map;
  const id = createId("layer");
  const depth = LAYER_ROLES.indexOf(role);
  const above = map.layers.findIndex((layer) => LAYER_ROLES.indexOf(roleOf(layer)) > depth);
  const extended = addMapLayer(map, { id, name: humanize(role), role });
  return above < 0 ? extended : reorderMapLayer(extended, id, above);
}
