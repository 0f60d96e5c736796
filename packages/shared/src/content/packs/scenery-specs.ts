import type { Point } from "../../model/identifiers";
import type { CollisionKind } from "../../model/tilesets";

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
}
