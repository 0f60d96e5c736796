import type { AssetRole } from "@halvane/shared/model/assets";

const ROLE_LABELS: Record<AssetRole, string> = {
  "sprite-sheet": "Sprite sheet",
  tileset: "Tileset",
  portrait: "Portrait",
  icon: "Icon",
  effect: "Effect",
  projectile: "Projectile",
  object: "Object",
  background: "Background",
  gui: "GUI",
  shadow: "Shadow",
  audio: "Audio",
  font: "Font",
  "weapon-overlay": "Weapon overlay",
  "effect-overlay": "Effect overlay",
};

export const roleLabel = (role: AssetRole) => ROLE_LABELS[role];
