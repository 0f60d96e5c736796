/*
 * Describes the sprite sheets of villagers, objects and props as plain data: asset, file, frame
 * size, directions and actions. Small tables hold what differs between sheets, and a mapping or
 * helper for each family adds the rest. Villagers share one list of actions and have four
 * directions, while objects and props face south only. The three families are joined into one list
 * at the end.
 */
import {
  CARDINAL_DIRECTIONS,
  type CardinalDirection,
  HUMANOID_FRAME_HEIGHT,
  HUMANOID_FRAME_WIDTH,
} from "../pictures/starter-sizes";

/** Villagers of the starter set: id, name and role. */
const STARTER_VILLAGERS = [
  ["villager-1", "Villager Amara", "villager"],
  ["villager-2", "Villager Bren", "villager"],
  ["elder", "Elder Sumi", "elder"],
  ["merchant", "Merchant Niko", "merchant"],
  ["blacksmith", "Blacksmith Dain", "blacksmith"],
  ["healer", "Healer Aya", "healer"],
  ["guard", "Village Guard", "guard"],
  ["farmer", "Farmer Toma", "farmer"],
  ["explorer", "Explorer Ivo", "explorer"],
  ["child", "Young Villager", "child"],
  ["survivor", "Injured Survivor", "survivor"],
  ["traveler", "Mysterious Traveler", "traveler"],
] as const;

/**
 * Union of the ids in the table's first column. It relies on `as const`, without which it would be
 * just `string`.
 */
export type VillagerId = (typeof STARTER_VILLAGERS)[number][0];

/** One animation of a sheet, with a row for each direction. */
export interface SheetAction {
  readonly id: string;
  readonly name: string;
  readonly frames: number;
  readonly frameDurationMs: number;
  readonly loop?: boolean;
  readonly holdFinalFrame?: boolean;
  readonly movementLock?: boolean;
  readonly interruptible?: boolean;
  readonly endBehavior?: "idle" | "hold" | "remove";
  /**
   * Indexes of the frames where a foot lands, counted from 0.
   */
  readonly footstepFrames?: readonly number[];
}

export interface SpriteSheetSpec {
  readonly id: string;
  readonly assetId: string;
  readonly name: string;
  /**
   * Built from the id in all three families, so two sheets with the same id would also claim the
   * same file.
   */
  readonly fileName: string;
  readonly kind: "npc" | "object";
  readonly frameWidth: number;
  readonly frameHeight: number;
  readonly directions: readonly CardinalDirection[];
  readonly actions: readonly SheetAction[];
  readonly tags: readonly string[];
}

/**
 * All villagers refer to this same array, so a change here affects every one of them. The
 * footsteps in frames 1 and 4 lie half of the six-frame loop apart.
 */
export const npcActions: readonly SheetAction[] = [
  { id: "idle", name: "Idle", frames: 4, frameDurationMs: 180, loop: true },
  { id: "walk", name: "Walk", frames: 6, frameDurationMs: 105, loop: true, footstepFrames: [1, 4] },
  { id: "interact", name: "Interact", frames: 4, frameDurationMs: 120, movementLock: true },
];

/** Actions of an object with a still frame and an animation, such as a chest or a lamp. */
export function objectActions(
  closed: string,
  active: string,
  activeFrames: number,
  loop = false,
): readonly SheetAction[] {
  // An animation that doesn't loop stops on its last frame, so a chest stays open: 5 frames of 120
  // ms take 600 ms, and then the last one holds. With `loop`, both end settings switch to their
  // opposites.
  return [
    { id: closed, name: closed.replaceAll("-", " "), frames: 1, frameDurationMs: 250, loop: true },
    {
      id: active,
      name: active.replaceAll("-", " "),
      frames: activeFrames,
      frameDurationMs: 120,
      loop,
      holdFinalFrame: !loop,
      endBehavior: loop ? "idle" : "hold",
    },
  ];
}

const VILLAGER_SHEETS = STARTER_VILLAGERS.map(
  ([id, name, role]): SpriteSheetSpec => ({
    id,
    assetId: `asset-sprite-${id}`,
    name,
    fileName: `${id}.png`,
    kind: "npc",
    frameWidth: HUMANOID_FRAME_WIDTH,
    frameHeight: HUMANOID_FRAME_HEIGHT,
    directions: CARDINAL_DIRECTIONS,
    actions: npcActions,
    tags: ["npc", "four-direction", role],
  }),
);

/**
 * Adds the shared tags before the given ones and the prefix to the asset id: "chest" gives
 * "asset-object-chest" and "chest.png".
 */
const objectSheet = (
  id: string,
  name: string,
  [frameWidth, frameHeight]: readonly [number, number],
  actions: readonly SheetAction[],
  tags: readonly string[],
): SpriteSheetSpec => ({
  id,
  assetId: `asset-object-${id}`,
  name,
  fileName: `${id}.png`,
  kind: "object",
  frameWidth,
  frameHeight,
  directions: ["south"],
  actions,
  tags: ["object", "event", ...tags],
});

/**
 * Loops even with a single frame, so the still "unlit" state and the moving "lit" state are both
 * described with it.
 */
const burning = (id: string, name: string, frames: number, frameDurationMs: number): SheetAction => ({
  id,
  name,
  frames,
  frameDurationMs,
  loop: true,
});

const OBJECT_SHEETS = [
  objectSheet("chest", "Treasure Chest", [48, 48], objectActions("closed", "opening", 5), ["stateful"]),
  objectSheet("door", "Village Door", [48, 64], objectActions("closed", "opening", 5), ["door", "stateful"]),
  objectSheet(
    "save-point",
    "Save Point",
    [48, 64],
    [burning("inactive", "Inactive", 1, 250), burning("active", "Active", 6, 120)],
    ["animated"],
  ),
  objectSheet(
    "torch",
    "Wall Torch",
    [32, 48],
    [burning("unlit", "Unlit", 1, 250), burning("lit", "Lit", 6, 90)],
    ["animated", "light"],
  ),
];

/**
 * Each key goes into the id, the asset id, the file name and the last tag of its sheet, so
 * renaming one changes all four.
 */
const PROPS = {
  "red-banner": "Red Solidarity Banner",
  "community-notice-board": "Community Notice Board",
  "worker-poster": "Workers Defend the Dawn Poster",
  "mutual-aid-station": "Mutual-aid Supply Station",
  "coop-crates": "Co-op Storage Crates",
  "community-soup-table": "Community Soup Station",
  "militia-dummy": "Militia Training Dummy",
  "defense-barricade": "Community Defense Barricade",
  "workshop-rack": "Community Workshop Tool Rack",
  "public-rations": "Public Food Distribution Table",
  "memorial-wall": "Defenders’ Memorial Wall",
  "community-armory": "Community Armory Rack",
};

/**
 * Only the banner moves, with 4 frames of 180 ms, or 720 ms per loop. It is recognized by its key,
 * so a renamed banner would become a still picture with 1 frame.
 */
const PROP_SHEETS = Object.entries(PROPS).map(
  ([word, name]): SpriteSheetSpec => ({
    id: `prop-${word}`,
    assetId: `asset-prop-${word}`,
    name,
    fileName: `prop-${word}.png`,
    kind: "object",
    frameWidth: 48,
    frameHeight: 64,
    directions: ["south"],
    actions: [
      { id: "idle", name: "Idle", frames: word === "red-banner" ? 4 : 1, frameDurationMs: 180, loop: true },
    ],
    tags: ["object", "event", "themed-solidarity", "worker-prop", word],
  }),
);

/**
 * 28 sheets in a fixed order: 12 villagers, 4 objects and 12 props.
 */
export const SPRITE_SHEET_SPECS: readonly SpriteSheetSpec[] = [
  ...VILLAGER_SHEETS,
  ...OBJECT_SHEETS,
  ...PROP_SHEETS,
];
