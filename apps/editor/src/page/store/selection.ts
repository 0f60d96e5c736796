/** A database record, by the kind that the database editor gives it. */
export type RecordKind =
  | "actor"
  | "enemy"
  | "troop"
  | "skill"
  | "item"
  | "status"
  | "battleAnimation"
  | "element"
  | "formation"
  | "quest"
  | "switch"
  | "variable";

/** What the inspector shows. */
export type InspectorSelection =
  | { type: "map"; id: string }
  | { type: "event"; mapId: string; id: string }
  | { type: "tile"; mapId: string; x: number; y: number }
  | { type: "asset" | "gui-widget" | RecordKind; id: string };
