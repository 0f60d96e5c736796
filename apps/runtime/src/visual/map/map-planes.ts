import { layersFromBelow, roleOf } from "@halvane/shared/maps/layers";
import type { GameMap } from "@halvane/shared/model/maps";
import type { LayerRole } from "@halvane/shared/model/tilesets";
import { layerDepth } from "../figures/depths";
import type { PlaneContent } from "./tile-plane";

/** Keeps the order of layers with the same depth role. */
const DEPTH_PER_LAYER = 0.0001;

/**
 * Combines the map's layers where possible, because every drawn layer costs a full screen of pixels on a slow
 * machine.
 */
export function planesOf(map: Pick<GameMap, "layers" | "roofRegions">): PlaneContent[] {
  const layers = layersFromBelow(map);
  const withRole = (role: LayerRole) => layers.filter((layer) => roleOf(layer) === role);
  const below = [withRole("ground"), withRole("details")].filter((band) => band.length > 0);
  const roofRegions = new Set(map.roofRegions.map(({ regionId }) => regionId));
  return [
    ...(below.length > 0 ? [{ bands: below, depth: layerDepth(below[0]![0]!.role, 0) }] : []),
    ...withRole("foreground").map((layer, index) => ({
      bands: [[layer]],
      depth: layerDepth(layer.role, 0) + index * DEPTH_PER_LAYER,
      roofRegions,
    })),
  ];
}
