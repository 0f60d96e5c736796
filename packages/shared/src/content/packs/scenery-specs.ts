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

/** An object of several cells on a map, such as a house, a tree or a bed. Sizes are in cells. */
export interface SceneryObject {
  id: string;
  name: string;
  /** What the object shows on this tileset, if that differs from its name. */
  seenAs?: string;
  width: number;
  height: number;
  shape: SceneryShape;
  /** Whether the bottom row blocks. Not used if `collisionCells` is set. */
  collision: boolean;
  damage: number;
  collisionKind: CollisionKind;
  movementCost: number;
  collisionCells?: readonly Point[];
  /** Cells above the bottom row where characters are drawn in front of the object, such as a doorway. */
  detailCells?: readonly Point[];
  /**
   * The part that authors can place, if it differs from the whole object. One row per word, one character per cell:
   * "#" blocks, "^" is in front of characters, "_" is below them, "=" is a bridge, and "." is left out.
   */
  stamped?: string;
}

/** What an object shows on a tileset, and optionally the part that authors can place. */
type SceneryLook = string | readonly [seenAs: string, stamped: string];

/** Looks by tileset id, then by the object's id without the pack's prefix. */
export type SceneryNames = Readonly<Record<string, Readonly<Record<string, SceneryLook>>>>;

type Cell = readonly [x: number, y: number];

export interface SceneryPlacement {
  /** The scenery object's id without the pack's prefix. */
  name: string;
  /** The middle cell of the object's bottom row, or the right one of two middle cells. */
  footX: number;
  footY: number;
}

/** A patch of soft ground that blends into its base. In `rows`, "x" marks its cells, relative to `at`. */
export interface GroundPatch {
  terrain: string;
  base: string;
  at: Cell;
  rows: readonly string[];
}

/** Grounds and walls that replace those of the drawing. A space leaves the map unchanged. */
export interface GroundPlan {
  layout: readonly string[];
  legend: GenreLegend;
}

/** A row of adjoining houses that replaces the drawing. Doors and characters are in front of them. */
export interface Terrace {
  houses: readonly SceneryPlacement[];
  /** Cells of houses that are open, such as the steps to a door. All others are blocked. */
  steps: readonly Cell[];
}

export interface JoinedWalls {
  /** Unreachable cells behind a door, drawn as walls. */
  sealed: readonly Cell[];
  /** Whether walls continue beyond the map's edge; "beside" means only to the left and right. */
  continueOutside?: boolean | "beside";
  /** Whether windows are part of the wall, so that the wall's top continues behind them. */
  glazed?: boolean;
}

/** Grounds, scenery, light and weather that turn a map's text drawing into a landscape. */
export interface MapScene {
  groundPlan?: GroundPlan;
  terrace?: Terrace;
  scenery: readonly SceneryPlacement[];
  /** Wall cells that stay visible where a piece would overlap them. */
  uncovered?: readonly Cell[];
  /** Names of tall or hanging pieces that fade while a character is behind or below them. */
  fadingPieces?: readonly string[];
  /** Cells to block although their tiles don't: a chair, the head of a bed, the space behind a shelf or door. */
  closed?: readonly Cell[];
  /**
   * Pieces without their bottom row, such as a notice board on a wall instead of on its post. They don't block, and
   * characters are in front of them.
   */
  tops?: readonly SceneryPlacement[];
  /** Pieces that fill an exit beside its door. They don't block, and characters are in front of them. */
  doorLeaves?: readonly SceneryPlacement[];
  /** Pieces without their bottom row that hang above characters and furniture: awnings, strings of lights. */
  overhead?: readonly SceneryPlacement[];
  /** Connects the walls of rooms with those of the map, instead of drawing them side by side. */
  joinedWalls?: JoinedWalls;
  /** Pieces drawn in front of everything else, such as equipment on a wall. They don't block. */
  mounted?: readonly SceneryPlacement[];
  /** Pieces that characters walk through, such as ferns and rubble. */
  groundCover?: readonly SceneryPlacement[];
  patches?: readonly GroundPatch[];
  /** Floors on a separate layer above the ground, which stays unchanged. */
  laidFloors?: GroundPlan;
  /** Areas to clear and fill with plain ground, as building sites for houses. */
  clearings?: { terrain: string; width: number; height: number; at: readonly Cell[] };
  lighting?: Partial<MapLighting>;
  weather?: GameMap["weather"];
  /** Lights by event id. */
  lamps?: Readonly<Record<string, NonNullable<MapEvent["light"]>>>;
}
