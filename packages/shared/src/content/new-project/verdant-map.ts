import type { ProjectBundle } from "../../model/bundle";
import type { GameMap } from "../../model/maps";
import { type EdgeRules, MapPainter } from "./verdant/map-painter";
import { paintOpenCountry } from "./verdant/open-country";
import { paintArena, paintCatacombs, paintInterior } from "./verdant/rooms";
import { paintFarmland, paintForest, paintGraveyard, paintVillage } from "./verdant/sample-country";

type Recipe = (painter: MapPainter) => void;

const RECIPES: Readonly<Record<string, Recipe>> = {
  "map-village": paintVillage,
  "map-farmland": paintFarmland,
  "map-forest": paintForest,
  "map-graveyard": paintGraveyard,
  "map-catacombs": paintCatacombs,
  "map-warden-arena": paintArena,
};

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

/** Scenery never walls an event in: the cells beside it and below it stay free. */
function freeEventCells(painter: MapPainter): void {
  for (const event of painter.map.events) {
    for (let y = event.y; y <= event.y + 1; y++) {
      for (let x = event.x - 1; x <= event.x + 1; x++) {
        const inner = x > 0 && y > 0 && x < painter.width - 1 && y < painter.height - 1;
        if (inner) painter.block(x, y, false);
      }
    }
  }
}

function edgeRules(map: GameMap): EdgeRules {
  const dungeon = isDungeon(map);
  const graveyard = map.id === "map-graveyard";
  return {
    dirtStays: dungeon || graveyard,
    underneath(kind, besideDirt) {
      if (dungeon) return "floor";
      return kind === "stone" && (graveyard || besideDirt) ? "dirt" : "grass";
    },
  };
}

/**
 * Paints a map anew on a starter tileset: ground, roads, water, buildings and trees, with soft edges between the
 * materials. The same map always gives the same picture.
 */
export function composeVerdantMap(bundle: ProjectBundle, map: GameMap): void {
  const tileset = bundle.tilesets.find((candidate) => candidate.id === map.tilesetId);
  if (!tileset) return;
  const painter = new MapPainter(map, tileset, bundle);
  paintBase(painter);
  const recipe = Object.hasOwn(RECIPES, map.id) ? RECIPES[map.id] : undefined;
  if (isInterior(map)) paintInterior(painter);
  else if (recipe) recipe(painter);
  else paintOpenCountry(painter, isDungeon(map));

  freeEventCells(painter);
  const { startingMapId, startingPosition } = bundle.manifest.settings;
  if (map.id === startingMapId) painter.block(startingPosition.x, startingPosition.y, false);
  painter.shadeWalls();
  if (!isInterior(map)) painter.blendEdges(edgeRules(map));
}
