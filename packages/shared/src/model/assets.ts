import { z } from "zod";
import { IdentifierSchema } from "./identifiers";
import { RecordNameSchema } from "./record-names";

const ASSET_TYPES = ["image", "audio", "font"] as const;

export const ASSET_CATEGORIES = [
  "sprites",
  "tilesets",
  "portraits",
  "backgrounds",
  "icons",
  "animations",
  "music",
  "ambience",
  "sounds",
  "fonts",
] as const;

const ASSET_ROLES = [
  "sprite-sheet",
  "tileset",
  "portrait",
  "icon",
  "effect",
  "projectile",
  "object",
  "background",
  "gui",
  "shadow",
  "audio",
  "font",
  "weapon-overlay",
  "effect-overlay",
] as const;

const AssetTypeSchema = z.enum(ASSET_TYPES);
export type AssetType = z.infer<typeof AssetTypeSchema>;
export const AssetCategorySchema = z.enum(ASSET_CATEGORIES);
export type AssetCategory = z.infer<typeof AssetCategorySchema>;
const AssetRoleSchema = z.enum(ASSET_ROLES);
export type AssetRole = z.infer<typeof AssetRoleSchema>;

/** The file type and the default role of the assets in each section of the library. */
export const ASSET_CATEGORY_DEFAULTS: Readonly<Record<AssetCategory, { type: AssetType; role: AssetRole }>> =
  {
    sprites: { type: "image", role: "sprite-sheet" },
    tilesets: { type: "image", role: "tileset" },
    portraits: { type: "image", role: "portrait" },
    backgrounds: { type: "image", role: "background" },
    icons: { type: "image", role: "icon" },
    animations: { type: "image", role: "effect" },
    music: { type: "audio", role: "audio" },
    ambience: { type: "audio", role: "audio" },
    sounds: { type: "audio", role: "audio" },
    fonts: { type: "font", role: "font" },
  };

const positiveInteger = z.int().min(1);
const count = z.int().min(0);

/** Measurements of the file, and how the game uses it. */
const AssetMetadataSchema = z.object({
  width: positiveInteger.optional(),
  height: positiveInteger.optional(),
  durationSeconds: z.number().positive().optional(),
  mimeType: z.string().optional(),
  sha256: z
    .string()
    .regex(/^[0-9a-fA-F]{64}$/)
    .optional(),
  colorCount: count.optional(),
  opaquePixelCount: count.optional(),
  transparentPixelCount: count.optional(),
  frameWidth: positiveInteger.optional(),
  frameHeight: positiveInteger.optional(),
  columns: positiveInteger.optional(),
  rows: positiveInteger.optional(),
  originX: z.number().optional(),
  originY: z.number().optional(),
  gaugeFillBounds: z
    .object({ x: count, y: count, width: positiveInteger, height: positiveInteger })
    .optional(),
  pixelArt: z.boolean().optional(),
  transparentExpected: z.boolean().optional(),
  uniformColorAllowed: z.boolean().optional(),
  licenseId: z.string().min(1).max(120).optional(),
  role: AssetRoleSchema.optional(),
});
export type AssetMetadata = z.infer<typeof AssetMetadataSchema>;

export const AssetSchema = z.object({
  id: IdentifierSchema,
  name: RecordNameSchema,
  type: AssetTypeSchema,
  category: AssetCategorySchema,
  // Any text is valid, so that old projects load. Code that opens the file must check that it's inside the project
  // folder.
  path: z.string().min(1),
  tags: z.array(z.string()).default([]),
  favorite: z.boolean().default(false),
  source: z.enum(["original", "imported", "third-party"]).default("imported"),
  metadata: AssetMetadataSchema.default({}),
});
export type Asset = z.infer<typeof AssetSchema>;
