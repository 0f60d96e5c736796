import type { Point } from "../../model/identifiers";
import type { MapEvent } from "../../model/map-events";
import type { GameMap, MapLighting } from "../../model/maps";
import type { CollisionKind } from "../../model/tilesets";
import type { GenreLegend } from "./world-specs";

type SceneryShape =
  | "barrel"
  | "bed"
  | "brazier"
  | "building"
  | "bush"
  | "chest"
  | "crate"
  | "door"
  | "fence"
  | "grave"
  | "pillar"
  | "rock"
  | "rubble-pile"
  | "shelf"
  | "sign"
  | "spikes"
  | "stairs"
  | "statue"
  | "stump"
  | "table"
  | "tree";

/** A thing of several cells that stands on maps: a house, a tree, a bed. Sizes are in cells. */
export interface SceneryObject {
  id: string;
  name: string;
  /** What it pictures on the tileset that it is planned for, where that is something else. */
  seenAs?: string;
  width: number;
  height: number;
  shape: SceneryShape;
  /** Without a list of blocking cells: whether its foot blocks the way. */
  collision: boolean;
  damage: number;
  collisionKind: CollisionKind;
  movementCost: number;
  collisionCells?: readonly Point[];
  /** Cells above the bottom row that people walk in front of, such as a doorway. */
  detailCells?: readonly Point[];
  /**
   * What authors place, where that isn't the piece as maps have it: rows with a blank between them, and in them "#" for
   * what stands and blocks, "^" for what is in front of people, "_" for what lies under their feet, "=" for a bridge,
   * and "." for cells that belong to something else.
   */
  stamped?: string;
}

/** What is seen, and what of it authors place. */
type SceneryLook = string | readonly [seenAs: string, stamped: string];

/** By the tileset's id, then by the piece's id without its pack's. */
export type SceneryNames = Readonly<Record<string, Readonly<Record<string, SceneryLook>>>>;

type Cell = readonly [x: number, y: number];

export interface SceneryPlacement {
  /** The scenery object's id without its pack's. */
  name: string;
  /** The middle cell of the object's bottom row; of an even row, the right one of the two. */
  footX: number;
  footY: number;
}

/** A patch of soft ground on the ground it blends into: "x" marks its cells, counted from `at`. */
export interface GroundPatch {
  terrain: string;
  base: string;
  at: Cell;
  rows: readonly string[];
}

/** Grounds and walls as the finished map has them. Where the drawing has a space, the map stays as it is. */
export interface GroundPlan {
  layout: readonly string[];
  legend: GenreLegend;
}

/** Houses wall to wall, in the place of what is drawn there. Doors and people show in front of them. */
export interface Terrace {
  houses: readonly SceneryPlacement[];
  /** The open cells of houses, which are blocked otherwise: the steps that lead up to a door. */
  steps: readonly Cell[];
}

export interface JoinedWalls {
  /** Unreachable cells behind a door: a wall is drawn over them. */
  sealed: readonly Cell[];
  /** The walls do not end at the map's edge: it lies under the ground. "beside": only to the left and right. */
  goOn?: boolean | "beside";
  /** Windows are a part of the wall, whose top runs on behind them. */
  glazed?: boolean;
}

/** What turns the drawing of one map into a landscape. */
export interface MapScene {
  groundPlan?: GroundPlan;
  terrace?: Terrace;
  scenery: readonly SceneryPlacement[];
  /** Cells of walls into which pieces reach: the wall shows there, and the piece ends at it. */
  uncovered?: readonly Cell[];
  /** Names of tall or hung pieces that fade while a character stands behind or below them. */
  seenThrough?: readonly string[];
  /** Blocked cells whose tiles wouldn't block by themselves: a chair, the head of a bed, the place behind a shelf or door. */
  closed?: readonly Cell[];
  /**
   * Pieces without their lowest row: a board on a wall instead of on its post, the scraps around a heap. They close no
   * cell, and people walk in front of them.
   */
  tops?: readonly SceneryPlacement[];
  /** What fills a way out beside its door: people stand in front of it, and it closes no cell. */
  doorLeaves?: readonly SceneryPlacement[];
  /** Like tops, but hung above people and furniture: awnings, strings of lights. */
  overhead?: readonly SceneryPlacement[];
  /** The walls of rooms and of the map run into each other instead of standing side by side. */
  joinedWalls?: JoinedWalls;
  /** Things on walls, or beyond them: they show in front of all else, and close no cell. */
  mounted?: readonly SceneryPlacement[];
  /** Ferns, rubble: what people walk through. */
  groundCover?: readonly SceneryPlacement[];
  patches?: readonly GroundPatch[];
  /** What people or accidents have laid over the ground. It has a layer of its own, and what is below it stays. */
  laidFloors?: GroundPlan;
  /** Areas that lose what is drawn there and get plain ground, for houses to stand on. */
  clearings?: { terrain: string; width: number; height: number; at: readonly Cell[] };
  lighting?: Partial<MapLighting>;
  weather?: GameMap["weather"];
  /** What shines where it is dark, by the id of the map's event. */
  lamps?: Readonly<Record<string, NonNullable<MapEvent["light"]>>>;
}
