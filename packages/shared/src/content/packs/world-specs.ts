import type { GameMap, MapEncounter } from "../../model/maps";
import type { CollisionKind, LayerRole } from "../../model/tilesets";

/** A surface, wall or object of a pack's tileset. The order of the materials determines all tile ids. */
export interface GenreMaterial {
  id: string;
  name: string;
  kind: "ground" | "floor" | "wall" | "structure" | "prop" | "hazard";
  color: string;
  /** The pattern of the surface. */
  texture?: string;
  autotile?: boolean;
  /** The material drawn beneath this one. */
  base?: string;
  /** The object that a piece of one-cell scenery shows. */
  shape?: string;
  collision?: boolean;
  collisionKind?: CollisionKind;
  terrain?: string;
  layer?: LayerRole;
  movementCost?: number;
  damage?: number;
  tags?: string[];
}

export interface GenreTilesetSpec {
  id: string;
  name: string;
  columns?: number;
  materials: GenreMaterial[];
}

/** An interactive object in a room. */
export interface GenreStampThing {
  id: string;
  name: string;
  role: "door" | "container" | "rest" | "switch" | "readable" | "decor" | "person";
  spriteAssetId?: string;
  action?: string;
  activeAction?: string;
  speaker?: string;
  portraitAssetId?: string;
  text?: string;
  gold?: number;
  /** The id of another object in the room that this switch turns on. */
  activates?: string;
  collision?: boolean;
  /** Interaction range of a person behind a counter. */
  reach?: number;
}

export interface MapPlace {
  mapId: string;
  x: number;
  y: number;
}

export interface GenreDoorSpec {
  id: string;
  name: string;
  spriteAssetId: string;
  to: MapPlace;
  action?: string;
  collision?: boolean;
  /** Interaction range of a gate that is wider than its cell. */
  reach?: number;
}

export interface GenreFoeSpec {
  id: string;
  name: string;
  spriteAssetId: string;
  enemyIds: string[];
  text?: string;
  portraitAssetId?: string;
  victoryAudioAssetId?: string;
  action?: string;
}

/** The meaning of one character in a drawing. Doors and enemies are only for maps. */
export interface GenreLegendEntry {
  ground?: string;
  over?: string;
  event?: GenreStampThing;
  collision?: boolean;
  /** Whether the material continues beyond the edge of the drawing. */
  continuesOutside?: boolean;
  door?: GenreDoorSpec | GenreFoeSpec;
  foe?: GenreFoeSpec | GenreDoorSpec;
}

export type GenreLegend = Readonly<Record<string, GenreLegendEntry>>;

/** A room drawn as text, one character per cell. */
export interface GenreStampSpec {
  id: string;
  name: string;
  category: string;
  tilesetId: string;
  layout: string[];
  legend: GenreLegend;
  tags?: string[];
  trim?: GenreRoomTrim;
}

/** Tiles in front of a room's cells. Each digit is a cell of a scenery piece, counted row by row from 1. */
export interface GenreRoomTrim {
  /** The scenery piece's id. */
  piece: string;
  layout: readonly string[];
}

export interface GenreRoomDoor {
  name?: string;
  to: MapPlace;
}

export interface GenreRoomPlacement {
  stampId: string;
  x: number;
  y: number;
  doors?: Readonly<Record<string, GenreRoomDoor>>;
}

/** A map drawn as text, with rooms placed on it. */
export interface GenreMapSpec {
  id: string;
  name: string;
  template: GameMap["template"];
  tilesetId: string;
  folder?: string;
  backgroundColor?: string;
  tags?: string[];
  music?: string;
  battleMusic?: string;
  /** The background of battles in a separate arena: the id of one of the pack's pictures. */
  battleBackground?: string;
  ambience?: string;
  ambienceVolume?: number;
  encounterSteps?: number;
  encounters?: MapEncounter[];
  layout: string[];
  legend: GenreLegend;
  rooms?: GenreRoomPlacement[];
}
