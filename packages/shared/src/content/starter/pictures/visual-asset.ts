/*
 * Turns a short picture description into a full asset record. The role sets the transparency and
 * uniform-colour defaults, extras may override them, and originalPicture builds the record.
 */
import type { Asset, AssetCategory, AssetMetadata, AssetRole } from "../../../model/assets";
import { originalPicture } from "../../original-picture";

/**
 * Roles missing here, such as "gui", "tileset" and "portrait", default to no expected
 * transparency.
 */
const TRANSPARENT_ROLES: readonly AssetRole[] = [
  "sprite-sheet",
  "icon",
  "effect",
  "projectile",
  "object",
  "shadow",
];

export interface FinishedPicture {
  readonly id: string;
  readonly name: string;
  readonly category: AssetCategory;
  readonly path: string;
  readonly width: number;
  readonly height: number;
  readonly role: AssetRole;
  readonly tags: readonly string[];
  /** The frame grid and other metadata. Replaces the role's defaults. */
  readonly extras?: Partial<AssetMetadata>;
}

/** Creates the asset record of a picture in the library. */
export function visualAsset(picture: FinishedPicture): Asset {
  const { id, name, category, path, width, height, role, tags, extras } = picture;
  const asset = originalPicture(
    { id, name, category, path, tags: ["starter-art", ...tags] },
    {
      width,
      height,
      transparentExpected: TRANSPARENT_ROLES.includes(role),
      uniformColorAllowed: role === "shadow",
      role,
      ...extras,
    },
  );
  // The "core" tag alone decides the favourite flag, which is set last and so replaces any earlier
  // value.
  return { ...asset, favorite: tags.includes("core") };
}
