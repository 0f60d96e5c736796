import { EMPTY_TILE } from "@halvane/shared/maps/cells";
import { layersFromBelow } from "@halvane/shared/maps/layers";
import type { CellRect } from "@halvane/shared/maps/map-points";
import type { GameMap } from "@halvane/shared/model/maps";
import { type CellPicture, type CellSize, cellSizeAt } from "./cell-pictures";
import { composeCells } from "./compose-cells";
import type { MarkPictures } from "./mark-pictures";
import { type Pixel, type PixelImage, pixelOfHex } from "./pixels";
import type { TilePictures } from "./tile-pictures";

/** Events are drawn between the two planes of tiles, and marks over everything. */
export const PLANE_NAMES = ["below", "above", "collision", "regions"] as const;
export type PlaneName = (typeof PLANE_NAMES)[number];

type CellValue = number | boolean;

interface PlaneLayer {
  cells: readonly CellValue[];
  /** From 0 to 255. */
  opacity: number;
  pictureOf(value: CellValue | undefined, level: number, tick: number): CellPicture | undefined;
}

/** Layers that are drawn into one picture. */
export interface Plane {
  /** Identifies everything that is drawn except the cells. If it changes, all chunks of the plane are redrawn. */
  key: string;
  background: Pixel;
  layers: PlaneLayer[];
}

export interface PlaneSource {
  map: GameMap;
  tiles: TilePictures;
  marks: MarkPictures;
  roofRegionIds: ReadonlySet<number>;
}

const TRANSPARENT = 0;

export function planeOf(name: PlaneName, source: PlaneSource): Plane {
  const { map, marks, roofRegionIds } = source;
  switch (name) {
    case "below":
      return tilePlane(source, false, pixelOfHex(map.backgroundColor));
    case "above":
      return tilePlane(source, true, TRANSPARENT);
    case "collision":
      return markPlane("", map.collision, (blocked, level) => (blocked ? marks.blocked(level) : undefined));
    case "regions":
      return markPlane([...roofRegionIds].join(), map.regions, (regionId, level) =>
        typeof regionId === "number" && regionId > 0
          ? marks.region(regionId, roofRegionIds.has(regionId), level)
          : undefined,
      );
  }
}

/** Draws an area of the plane. Returns false if nothing was drawn. */
export function composePlane(
  target: PixelImage,
  { background, layers }: Plane,
  area: CellRect,
  mapWidth: number,
  cell: CellSize,
  level: number,
  tick: number,
): boolean {
  const pictured = layers.map(({ cells, opacity, pictureOf }) => ({
    cells,
    opacity,
    pictureOf: (value: CellValue | undefined) => pictureOf(value, level, tick),
  }));
  return composeCells(target, area, mapWidth, cellSizeAt(cell, level), background, pictured);
}

function tilePlane({ map, tiles }: PlaneSource, foreground: boolean, background: Pixel): Plane {
  const layers = layersFromBelow(map).filter(
    (layer) => layer.visible && layer.opacity > 0 && (layer.role === "foreground") === foreground,
  );
  return {
    key: `${background} ${layers.map((layer) => `${layer.id} ${layer.opacity}`).join()}`,
    background,
    layers: layers.map((layer) => ({
      cells: layer.data,
      opacity: Math.round(layer.opacity * 255),
      pictureOf: (tileId, level, tick) =>
        tiles.pictureOf((tileId as number | undefined) ?? EMPTY_TILE, level, tick),
    })),
  };
}

function markPlane(key: string, cells: readonly CellValue[], pictureOf: PlaneLayer["pictureOf"]): Plane {
  return { key, background: TRANSPARENT, layers: [{ cells, opacity: 255, pictureOf }] };
}
