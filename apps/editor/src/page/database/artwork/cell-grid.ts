import { type SpriteSheetGrid, spriteSheetGrid } from "@halvane/shared/animation/sheet-grid";
import type { Asset } from "@halvane/shared/model/assets";

const ROLES_WITH_FRAMES = new Set(["sprite-sheet", "effect", "projectile"]);

/** The grid of a sprite sheet; undefined for a picture that is shown whole. */
export function gridOf(asset: Asset): SpriteSheetGrid | undefined {
  const { role, frameWidth, frameHeight, width, height } = asset.metadata;
  if (!(frameWidth ?? width) || !(frameHeight ?? height) || !ROLES_WITH_FRAMES.has(role ?? "")) return;
  return spriteSheetGrid(asset);
}
