import type { GameMap, MapEncounter } from "../../model/maps";
import type { CollisionKind, LayerRole } from "../../model/tilesets";

/** One surface, wall or thing of a pack's tileset; the order of the materials fixes every tile id. */
export interface GenreMaterial {
  id: string;
  name: string;
  kind: "ground" | "floor" | "wall" | "structure" | "prop" | "hazard";
  color: string;
  /** Surface pattern of the art. */
  texture?: string;
  autotile?: boolean;
  /** The material drawn beneath this one. */
  base?: string;
  /** Set on compact scenery: what it pictures. */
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

/** An interactive thing that stands in a room. */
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
  /** The thing of the same room that a switch turns on. */
  activates?: string;
  collision?: boolean;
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
  /** Of a gate that is wider than its cell. */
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

/** What one character of a drawing stands for. Doors and foes stand on maps only. */
export interface GenreLegendEntry {
  ground?: string;
  over?: string;
  event?: GenreStampThing;
  collision?: boolean;
  /** The material goes on beyond the edge of the drawing. */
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

/** What shows in front of a room's cells: a digit is that cell of a piece of scenery, counted row by row from 1. */
export interface GenreRoomTrim {
  /** The piece's id. */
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

/** A whole map drawn as text, with rooms pasted onto it. */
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
  /** What fights in an arena of their own are painted on: a picture of the pack. */
  battleBackground?: string;
  ambience?: string;
  ambienceVolume?: number;
  encounterSteps?: number;
  encounters?: MapEncounter[];
  layout: string[];
  legend: GenreLegend;
  rooms?: GenreRoomPlacement[];
}
