/*
 * Turns tables of picture specs into one flat list of asset records. Each group of pictures has a
 * function that maps its rows to visualAsset calls, and VISUAL_CATALOGUE calls these functions
 * once, when the module loads. The functions are constants, so they and the tables they read must
 * be defined before the catalogue. The tileset specs feed two groups, the tile pictures and the
 * battle backgrounds, so a new row there adds two assets.
 */
import type { Asset } from "../model/assets";
import { EFFECT_SPECS } from "./effect-specs";
import { SPRITE_SHEET_SPECS } from "./sprite-sheet-specs";
import { ICON_SPECS, STARTER_ICON_PLANS } from "./starter-icons";
import {
  HUMANOID_ORIGIN_Y,
  SPRITE_SHEET_COLUMNS,
  STARTER_ICON_SIZE,
  STARTER_PORTRAIT_SIZE,
  STARTER_TILE_SIZE,
} from "./starter-sizes";
import { TILESET_SPECS } from "./tileset-specs";
import { visualAsset } from "./visual-asset";

const spriteAssets = (): Asset[] =>
  SPRITE_SHEET_SPECS.map((sheet) => {
    // Each pair of action and direction has its own row: 3 actions in 4 directions give 12 rows,
    // so the picture is 12 frames high.
    const rows = sheet.actions.length * sheet.directions.length;
    const { frameWidth, frameHeight } = sheet;
    // The horizontal origin is the middle of a frame, rounded up for odd widths: 33 gives 17. The
    // vertical origin is a constant, independent of the frame height.
    return visualAsset(
      sheet.assetId,
      `${sheet.name} Sprite Sheet`,
      "sprites",
      `assets/sprites/${sheet.fileName}`,
      frameWidth * SPRITE_SHEET_COLUMNS,
      frameHeight * rows,
      "sprite-sheet",
      sheet.tags,
      {
        frameWidth,
        frameHeight,
        columns: SPRITE_SHEET_COLUMNS,
        rows,
        originX: Math.round(frameWidth / 2),
        originY: HUMANOID_ORIGIN_Y,
      },
    );
  });

/**
 * An id becomes part of the asset id, the file name and a tag, so changing it here also changes
 * the path where the picture is expected.
 */
export const PORTRAIT_SPECS = [
  ["merchant", "Merchant Niko"],
  ["healer", "Healer Aya"],
  ["elder", "Elder Sumi"],
] as const;

const portraitAssets = (): Asset[] =>
  PORTRAIT_SPECS.map(([id, name]) =>
    visualAsset(
      `asset-portrait-${id}`,
      `${name} Portrait`,
      "portraits",
      `assets/portraits/${id}.png`,
      STARTER_PORTRAIT_SIZE,
      STARTER_PORTRAIT_SIZE,
      "portrait",
      ["portrait", id],
    ),
  );

/**
 * The default for tags lets rows without any share this mapping. An id that occurs in both lists
 * would give two assets with the same asset id.
 */
const iconAssets = (): Asset[] =>
  [...ICON_SPECS, ...STARTER_ICON_PLANS].map(({ id, name, group, tags = [] }) =>
    visualAsset(
      `asset-icon-${id}`,
      `${name} Icon`,
      "icons",
      `assets/icons/${id}.png`,
      STARTER_ICON_SIZE,
      STARTER_ICON_SIZE,
      "icon",
      ["icon", group, id, ...tags],
    ),
  );

const effectAssets = (): Asset[] =>
  EFFECT_SPECS.map(({ id, name, role, width, height }) => {
    // Frames are square. A height of exactly 32 gives frames of 32 pixels, and other heights give
    // 64.
    const side = height === 32 ? 32 : 64;
    // The frames lie side by side in one row, so 256 by 64 pixels give 4 columns. The width must
    // be a multiple of the side, or the column count is a fraction. The grid is recorded just for
    // pictures wider than 64 pixels.
    const grid = { frameWidth: side, frameHeight: side, columns: width / side, rows: 1 };
    return visualAsset(
      `asset-${id}`,
      name,
      "animations",
      `assets/animations/${id}.png`,
      width,
      height,
      role,
      [role, id],
      width > 64 ? grid : {},
    );
  });

/**
 * The 256 pixels and the 8 columns and rows are written out and belong together: 256 / 8 is 32
 * pixels for each tile. If one of them or the tile size changes, the others must follow.
 */
const tilesetAssets = (): Asset[] =>
  TILESET_SPECS.map(([id, name]) =>
    visualAsset(
      `asset-tileset-${id}`,
      `${name} Tiles`,
      "tilesets",
      `assets/tilesets/${id}.png`,
      256,
      256,
      "tileset",
      ["tileset", id, "32px-grid", ...(id === "solidarity-props" ? ["themed-solidarity"] : [])],
      {
        frameWidth: STARTER_TILE_SIZE,
        frameHeight: STARTER_TILE_SIZE,
        columns: 8,
        rows: 8,
        transparentExpected: false,
      },
    ),
  );

const GUI_PIECES = [
  ["panel", "People’s Defense Panel", 96, 96],
  ["dialogue", "Dialogue Panel", 96, 96],
  ["button", "Button", 192, 40],
  ["button-selected", "Selected Button", 192, 40],
  ["button-disabled", "Disabled Button", 192, 40],
  ["cursor", "Selection Cursor", 24, 24],
  ["hp-bar", "HP Bar", 192, 16],
  ["mp-bar", "MP Bar", 192, 16],
  ["exp-bar", "Experience Bar", 192, 16],
  ["boss-bar", "Boss Health Bar", 320, 24],
  ["slot", "Inventory Slot", 40, 40],
] as const;

/**
 * The pieces share the "backgrounds" category with the backdrops, so the category alone doesn't
 * select them.
 */
const guiAssets = (): Asset[] =>
  GUI_PIECES.map(([id, name, width, height]) =>
    visualAsset(`asset-gui-${id}`, name, "backgrounds", `assets/gui/${id}.png`, width, height, "gui", [
      "gui",
      `gui-${id}`,
    ]),
  );

const opaque = { transparentExpected: false };

/**
 * The "core" tag on the two title pictures makes visualAsset mark them as favorites. The shadows
 * are filed under animations, and their role allows a picture of one uniform color.
 */
const backdropAssets = (): Asset[] => [
  visualAsset(
    "asset-title-background",
    "Tobble vs. Zombies Title Background",
    "backgrounds",
    "assets/backgrounds/title.png",
    640,
    360,
    "background",
    ["core", "title"],
    opaque,
  ),
  visualAsset(
    "asset-title-logo",
    "Tobble vs. Zombies Logo",
    "backgrounds",
    "assets/backgrounds/logo.png",
    480,
    112,
    "gui",
    ["core", "title", "logo"],
  ),
  ...TILESET_SPECS.map(([id, name]) =>
    visualAsset(
      `asset-background-${id}`,
      `${name} Battle Background`,
      "backgrounds",
      `assets/backgrounds/battle-${id}.png`,
      640,
      360,
      "background",
      ["battle-background", id],
      opaque,
    ),
  ),
  ...(
    [
      ["character", "Character Shadow", 48, 24],
      ["boss", "Boss Shadow", 96, 40],
    ] as const
  ).map(([id, name, width, height]) =>
    visualAsset(
      `asset-shadow-${id}`,
      name,
      "animations",
      `assets/animations/shadow-${id}.png`,
      width,
      height,
      "shadow",
      ["shadow", id],
    ),
  ),
];

/** Every picture the starter library has ever had, as it was first drawn. */
export const VISUAL_CATALOGUE: readonly Asset[] = [
  ...spriteAssets(),
  ...portraitAssets(),
  ...iconAssets(),
  ...effectAssets(),
  ...tilesetAssets(),
  ...guiAssets(),
  ...backdropAssets(),
];
