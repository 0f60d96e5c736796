/*
 * Builds the record of one PNG image from a few values, deriving the favorite flag from its tags
 * and the transparency and color rules from its role.
 */
import type { Asset, AssetCategory, AssetMetadata, AssetRole } from "../model/assets";

const SEE_THROUGH_ROLES: readonly AssetRole[] = [
  "sprite-sheet",
  "icon",
  "effect",
  "projectile",
  "object",
  "shadow",
];

/** The record of one finished picture of the library. */
export function visualAsset(
  id: string,
  name: string,
  category: AssetCategory,
  path: string,
  width: number,
  height: number,
  role: AssetRole,
  tags: readonly string[],
  extras: Partial<AssetMetadata> = {},
): Asset {
  // The extras are spread last in the metadata, so a key given there replaces the derived value,
  // even the width or the role.
  return {
    id,
    name,
    type: "image",
    category,
    path,
    tags: ["starter-art", ...tags],
    favorite: tags.includes("core"),
    source: "original",
    metadata: {
      width,
      height,
      mimeType: "image/png",
      pixelArt: true,
      transparentExpected: SEE_THROUGH_ROLES.includes(role),
      uniformColorAllowed: role === "shadow",
      licenseId: "halvane-original-assets",
      role,
      ...extras,
    },
  };
}
