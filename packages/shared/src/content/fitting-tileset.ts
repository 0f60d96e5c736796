import type { GameMap } from "../model/maps";
import type { Tileset } from "../model/tilesets";
import { targetTilesetId } from "./migrations/legacy-palette";

type MapTemplate = GameMap["template"];

const ROOMS = ["fantasy-interior", "modern-flat", "sci-fi-habitat", "post-apoc-shelter"];
const DEPTHS = ["fantasy-crypt", "modern-backlot", "sci-fi-derelict", "post-apoc-deep"];
/** The genre packs' tilesets for a kind of map. */
const OF_PACKS: Partial<Record<MapTemplate, readonly string[]>> = {
  house: ROOMS,
  interior: ROOMS,
  dungeon: DEPTHS,
  cave: DEPTHS,
  forest: ["fantasy-forest"],
  town: ["fantasy-village", "modern-street", "sci-fi-deck", "post-apoc-commons"],
};

/**
 * Of a project's tilesets, the one for a new map of this kind, from the genre pack of the map before it if there is one.
 * Fields, and what no tileset is made for, take the first.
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
