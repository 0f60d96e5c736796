/*
 * Builds the asset records of the starter library from the spec lists for sprites, portraits,
 * icons, effects, tilesets, interface pieces and backdrops. Each group has a function that derives
 * ids, paths, sizes and tags and passes them to visualAsset. VISUAL_CATALOGUE joins the groups
 * once on import. The art module uses it as the base for the current drawings and keeps its order,
 * so moving entries also changes the order there.
 */
import type { Asset } from "../../../model/assets";
import { SPRITE_SHEET_SPECS } from "../figures/sprite-sheet-specs";
import { TILESET_SPECS } from "../tilesets/tileset-specs";
import { EFFECT_SPECS } from "./effect-specs";
import { ICON_SPECS, STARTER_ICON_PLANS } from "./starter-icons";
import {
  HUMANOID_ORIGIN_Y,
  SPRITE_SHEET_COLUMNS,
  STARTER_ICON_SIZE,
  STARTER_PORTRAIT_SIZE,
  STARTER_TILE_SIZE,
} from "./starter-sizes";
import { visualAsset } from "./visual-asset";

const spriteAssets = (): Asset[] =>
  SPRITE_SHEET_SPECS.map((sheet) => {
    // One row per action and direction, the same layout that the clip builder uses for its row
    // numbers. Three actions in four directions need 12 rows, so frames of 48 × 48 give a sheet of
    // 384 × 576 pixels.
    const rows = sheet.actions.length * sheet.directions.length;
    const { frameWidth, frameHeight } = sheet;
    return visualAsset({
      id: sheet.assetId,
      name: `${sheet.name} Sprite Sheet`,
      category: "sprites",
      path: `assets/sprites/${sheet.fileName}`,
      width: frameWidth * SPRITE_SHEET_COLUMNS,
      height: frameHeight * rows,
      role: "sprite-sheet",
      tags: sheet.tags,
      extras: {
        frameWidth,
        frameHeight,
        columns: SPRITE_SHEET_COLUMNS,
        rows,
        originX: Math.round(frameWidth / 2),
        originY: HUMANOID_ORIGIN_Y,
      },
    });
  });

/**
 * The first item serves as id suffix, file name and tag, the second as the start of the display
 * name.
 */
export const PORTRAIT_SPECS = [
  ["merchant", "Merchant Niko"],
  ["healer", "Healer Aya"],
  ["elder", "Elder Sumi"],
] as const;

const portraitAssets = (): Asset[] =>
  PORTRAIT_SPECS.map(([id, name]) =>
    visualAsset({
      id: `asset-portrait-${id}`,
      name: `${name} Portrait`,
      category: "portraits",
      path: `assets/portraits/${id}.png`,
      width: STARTER_PORTRAIT_SIZE,
      height: STARTER_PORTRAIT_SIZE,
      role: "portrait",
      tags: ["portrait", id],
    }),
  );

/**
 * Both icon lists share one id space. The default for tags covers icons without an element tag,
 * since spreading undefined into a list would throw.
 */
const iconAssets = (): Asset[] =>
  [...ICON_SPECS, ...STARTER_ICON_PLANS].map(({ id, name, group, tags = [] }) =>
    visualAsset({
      id: `asset-icon-${id}`,
      name: `${name} Icon`,
      category: "icons",
      path: `assets/icons/${id}.png`,
      width: STARTER_ICON_SIZE,
      height: STARTER_ICON_SIZE,
      role: "icon",
      tags: ["icon", group, id, ...tags],
    }),
  );

const effectAssets = (): Asset[] =>
  EFFECT_SPECS.map(({ id, name, role, width, height }) => {
    // Frames are square and as high as the picture, given heights of 32 or 64. A 192 × 32 picture
    // has 6 frames and a 256 × 64 picture has 4. Pictures up to 64 pixels wide, such as
    // projectiles and the area marker, are single images and get no grid.
    const side = height === 32 ? 32 : 64;
    const grid = { frameWidth: side, frameHeight: side, columns: width / side, rows: 1 };
    return visualAsset({
      id: `asset-${id}`,
      name,
      category: "animations",
      path: `assets/animations/${id}.png`,
      width,
      height,
      role,
      tags: [role, id],
      extras: width > 64 ? grid : {},
    });
  });

/**
 * The picture of 256 × 256 holds 8 × 8 tiles of 32 pixels. The column and row counts are written
 * out, so they must be changed together with the tile size.
 */
const tilesetAssets = (): Asset[] =>
  TILESET_SPECS.map(([id, name]) =>
    visualAsset({
      id: `asset-tileset-${id}`,
      name: `${name} Tiles`,
      category: "tilesets",
      path: `assets/tilesets/${id}.png`,
      width: 256,
      height: 256,
      role: "tileset",
      tags: ["tileset", id, "32px-grid", ...(id === "solidarity-props" ? ["themed-solidarity"] : [])],
      extras: {
        frameWidth: STARTER_TILE_SIZE,
        frameHeight: STARTER_TILE_SIZE,
        columns: 8,
        rows: 8,
        transparentExpected: false,
      },
    }),
  );

/**
 * Each entry holds the id suffix, name, width and height. The constant assertion keeps the entries
 * as fixed tuples, so the sizes stay numbers when they are unpacked.
 */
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
 * These share the category "backgrounds" with the real backdrops; the role "gui" tells them apart.
 */
const guiAssets = (): Asset[] =>
  GUI_PIECES.map(([id, name, width, height]) =>
    visualAsset({
      id: `asset-gui-${id}`,
      name,
      category: "backgrounds",
      path: `assets/gui/${id}.png`,
      width,
      height,
      role: "gui",
      tags: ["gui", `gui-${id}`],
    }),
  );

/**
 * Shared by the title and battle backgrounds. Extras are applied after the role's defaults, so
 * this value is final.
 */
const opaque = { transparentExpected: false };

/**
 * The title pictures carry the "core" tag, which visualAsset turns into the favourite flag. The
 * tileset list is used a second time here, so a new tileset also adds a battle background. The two
 * shadows have their own role, which allows a single uniform colour.
 */
const backdropAssets = (): Asset[] => [
  visualAsset({
    id: "asset-title-background",
    name: "Tobble vs. Zombies Title Background",
    category: "backgrounds",
    path: "assets/backgrounds/title.png",
    width: 640,
    height: 360,
    role: "background",
    tags: ["core", "title"],
    extras: opaque,
  }),
  visualAsset({
    id: "asset-title-logo",
    name: "Tobble vs. Zombies Logo",
    category: "backgrounds",
    path: "assets/backgrounds/logo.png",
    width: 480,
    height: 112,
    role: "gui",
    tags: ["core", "title", "logo"],
  }),
  ...TILESET_SPECS.map(([id, name]) =>
    visualAsset({
      id: `asset-background-${id}`,
      name: `${name} Battle Background`,
      category: "backgrounds",
      path: `assets/backgrounds/battle-${id}.png`,
      width: 640,
      height: 360,
      role: "background",
      tags: ["battle-background", id],
      extras: opaque,
    }),
  ),
  ...(
    [
      ["character", "Character Shadow", 48, 24],
      ["boss", "Boss Shadow", 96, 40],
    ] as const
  ).map(([id, name, width, height]) =>
    visualAsset({
      id: `asset-shadow-${id}`,
      name,
      category: "animations",
      path: `assets/animations/shadow-${id}.png`,
      width,
      height,
      role: "shadow",
      tags: ["shadow", id],
    }),
  ),
];

/** Every picture that the starter library has ever had, with its original metadata. */
export const VISUAL_CATALOGUE: readonly Asset[] = [
  ...spriteAssets(),
  ...portraitAssets(),
  ...iconAssets(),
  ...effectAssets(),
  ...tilesetAssets(),
  ...guiAssets(),
  ...backdropAssets(),
];
