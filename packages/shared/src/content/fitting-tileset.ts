import type { GameMap } from "../model/maps";
import type { Tileset } from "../model/tilesets";
import { targetTilesetId } from "./migrations/legacy-palette";

type MapTemplate = GameMap["template"];

const ROOMS = ["fantasy-interior", "modern-flat", "sci-fi-habitat", "post-apoc-shelter"];
const DEPTHS = ["fantasy-crypt", "modern-backlot", "sci-fi-derelict", "post-apoc-deep"];
/** The genre packs' tilesets for each map template. */
const OF_PACKS: Partial<Record<MapTemplate, readonly string[]>> = {
  house: ROOMS,
  interior: ROOMS,
  dungeon: DEPTHS,
  cave: DEPTHS,
  forest: ["fantasy-forest"],
  town: ["fantasy-village", "modern-street", "sci-fi-deck", "post-apoc-commons"],
};

/**
 * Chooses the tileset for a new map of this template. Tilesets from the previous map's genre pack come first. Fields,
 * and templates without a matching tileset, use the project's first tileset.
 */
export function fittingTileset(
  template: MapTemplate,
  tilesets: readonly Tileset[],
  tilesetBefore = "",
): Tileset | undefined {
  if (template === "field") return tilesets[0];
  const ofPacks = (OF_PACKS[template] ?? []).map((word) => `tileset-${word}`);
  const ofSamePack = ofPacks.filter((id) => tilesetBefore.startsWith(id.slice(0, id.lastIndexOf("-") + 1)));
  const fitting = [...ofSamePack, targetTilesetId({ template, name: "" }), ...ofPacks];
  return fitting.flatMap((id) => tilesets.find((tileset) => tileset.id === id) ?? [])[0] ?? tilesets[0];
}
