/*
 * Gathers the sample game's places in one table and derives two things from it: the finished maps
 * and the recipes by map id.
 */
import type { GameMap } from "../../../model/maps";
import type { MapRecipes } from "../../new-project/verdant-map";
import { catacombs } from "./catacombs";
import { ending } from "./ending";
import { farmland } from "./farmland";
import { forest } from "./forest";
import { forge } from "./forge";
import { graveyard } from "./graveyard";
import { healer } from "./healer";
import { home } from "./home";
import { meetingHall } from "./meeting-hall";
import { createPlace, type SamplePlace } from "./sample-place";
import { shop } from "./shop";
import { village } from "./village";
import { wardenArena } from "./warden-arena";

/** The maps of the sample game, in the order of the story. */
const PLACES: Readonly<Record<string, SamplePlace>> = {
  "map-village": village,
  "map-home": home,
  "map-shop": shop,
  "map-healer": healer,
  "map-forge": forge,
  "map-meeting-hall": meetingHall,
  "map-farmland": farmland,
  "map-forest": forest,
  "map-graveyard": graveyard,
  "map-catacombs": catacombs,
  "map-warden-arena": wardenArena,
  "map-ending": ending,
};

/**
 * Each call builds the maps anew, in the order of the table. `map` also passes an index, which
 * `createPlace` ignores as long as it has one parameter.
 */
export const createSampleMaps = (): GameMap[] => Object.values(PLACES).map(createPlace);

/**
 * Recipes are filed under the table's key, but a map gets its id from its own `build`. The two
 * must be equal, or a recipe belongs to no map.
 */
export const SAMPLE_RECIPES: MapRecipes = Object.fromEntries(
  Object.entries(PLACES).map(([mapId, { recipe }]) => [mapId, recipe]),
);
