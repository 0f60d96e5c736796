import type { ProjectBundle } from "../../model/bundle";
import type { MapEvent } from "../../model/map-events";
import type { GameMap } from "../../model/maps";
import { paintInterior } from "./verdant/interior";
import { type EdgeRules, MapPainter, type Point } from "./verdant/map-painter";
import { paintOpenCountry } from "./verdant/open-country";

/** How to paint one particular map, instead of with the default roads and trees. */
export interface MapRecipe {
  paint(painter: MapPainter): void;
  /** Replaces the default rules for the ground around roads and paving. */
  edges?: EdgeRules;
  /** Cells that stay blocked although they belong to an event, such as a bed. */
  closed?: readonly Point[];
}
/** Recipes by map id. */
export type MapRecipes = Readonly<Record<string, MapRecipe>>;

const isInterior = (map: GameMap) => map.tilesetId === "tileset-interior";
const isDungeon = (map: GameMap) => /dungeon|arena/.test(map.tilesetId);

function paintBase(painter: MapPainter): void {
  const { map, width, height } = painter;
  painter.rect(0, 0, width, height, isInterior(map) ? "wood" : isDungeon(map) ? "floor" : "grass");
  painter.blockRect(0, 0, width, 1);
  painter.blockRect(0, height - 1, width, 1);
  painter.blockRect(0, 0, 1, height);
  painter.blockRect(width - 1, 0, 1, height);
}

/** Whether players interact with the event. Furniture has no commands, and "map-enter" pages start by themselves. */
const isInteractive = ({ pages }: MapEvent) =>
  pages.some(({ trigger, commands }) => trigger !== "map-enter" && commands.length > 0);

/**
 * Keeps the cells beside and below each event open, so that no scenery blocks access to it. Only the house around a
 * door stays blocked.
 */
function freeEventCells(painter: MapPainter): void {
  for (const event of painter.map.events.filter(isInteractive)) {
    for (let y = event.y; y <= event.y + 1; y++) {
      for (let x = event.x - 1; x <= event.x + 1; x++) {
        const inner = x > 0 && y > 0 && x < painter.width - 1 && y < painter.height - 1;
        if (inner && !painter.buildings.has(y * painter.width + x)) painter.block(x, y, false);
      }
    }
  }
}

/** Sprites that are three cells wide, like a market stall. Their event is in the middle cell. */
const WIDE_OBJECTS = new Set([
  "asset-prop-community-armory",
  "asset-prop-community-soup-table",
  "asset-prop-defense-barricade",
  "asset-prop-memorial-wall",
  "asset-prop-mutual-aid-station",
  "asset-prop-public-rations",
]);

/** Blocks the outer cells of wide objects, unless another event is there. */
function blockSidesOfWideObjects(painter: MapPainter): void {
  const { events } = painter.map;
  for (const { spriteAssetId, x: middle, y } of events) {
    if (!spriteAssetId || !WIDE_OBJECTS.has(spriteAssetId)) continue;
    for (const x of [middle - 1, middle + 1]) {
      if (!events.some((event) => event.x === x && event.y === y)) painter.block(x, y);
    }
  }
}

function edgeRules(map: GameMap): EdgeRules {
  const dungeon = isDungeon(map);
  return {
    dirtStays: dungeon,
    underneath(kind, besideDirt) {
      if (dungeon) return "floor";
      return kind === "stone" && besideDirt ? "dirt" : "grass";
    },
  };
}

/**
 * Repaints a map with a starter tileset: ground, roads, water, buildings and trees, with soft edges between
 * materials. The result is always the same for the same map.
 */
export function composeVerdantMap(bundle: ProjectBundle, map: GameMap, recipe?: MapRecipe): void {
  const tileset = bundle.tilesets.find((candidate) => candidate.id === map.tilesetId);
  if (!tileset) return;
  const painter = new MapPainter(map, tileset, bundle);
  paintBase(painter);
  if (recipe) recipe.paint(painter);
  else if (isInterior(map)) paintInterior(painter);
  else paintOpenCountry(painter, isDungeon(map));

  freeEventCells(painter);
  blockSidesOfWideObjects(painter);
  for (const [x, y] of recipe?.closed ?? []) painter.block(x, y);
  const { startingMapId, startingPosition } = bundle.manifest.settings;
  if (map.id === startingMapId) painter.block(startingPosition.x, startingPosition.y, false);
  painter.shadeWalls();
  if (!isInterior(map)) painter.blendEdges(recipe?.edges ?? edgeRules(map));
}
