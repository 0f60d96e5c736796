import type { GameMap, TileLayer } from "@halvane/shared/model/maps";
import { layerDepth } from "../figures/depths";
import type { PlaneContent } from "./tile-plane";

/** Keeps layers of one depth in their order. */
const DEPTH_PER_LAYER = 0.0001;

/** The map's layers, those together that can be drawn as one: on a slow machine every layer costs a screen. */
export function planesOf(map: Pick<GameMap, "layers" | "events" | "roofRegions">): PlaneContent[] {
  const withRole = (...roles: TileLayer["role"][]) => map.layers.filter(({ role }) => roles.includes(role));
  const ground = withRole("ground", undefined);
  const details = withRole("details");
  const below = hasFiguresBelow(map) ? [[ground], [details]] : [[ground, details]];
  const roofRegions = new Set(map.roofRegions.map(({ regionId }) => regionId));
  return [
    ...below
      .filter((bands) => bands.flat().length > 0)
      .map((bands) => ({ bands, depth: layerDepth(bands[0]?.[0]?.role, 0) })),
    ...withRole("foreground").map((layer, index) => ({
      bands: [[layer]],
      depth: layerDepth(layer.role, 0) + index * DEPTH_PER_LAYER,
      roofRegions,
    })),
  ];
}

/** Pictures that lie on the ground and under its details. */
function hasFiguresBelow({ events }: Pick<GameMap, "events">): boolean {
  return events.some(({ spriteAssetId, pages }) => {
    const shown = spriteAssetId || pages.some((page) => page.spriteAssetId);
    return shown && pages.some(({ priority }) => priority === "below");
  });
}
