import type { CheckedProject } from "../checked-project";
import { hint, type Issues } from "../issue";
import { referencedAssetIds } from "./asset-usage";

/**
 * Assets with these tags or roles get no hint if they are unused: they ship with the editor, or authors choose them
 * by eye.
 */
const LIBRARY_STOCK_TAGS = ["starter-art", "starter-audio", "production-pack"];
const LIBRARY_STOCK_ROLES: readonly (string | undefined)[] = ["tileset", "gui", "background"];

export function* checkUnusedAssets(project: CheckedProject): Issues {
  const used = referencedAssetIds(project);
  for (const { id, name, type, tags, metadata } of project.assets) {
    if (used.has(id) || type === "font") continue;
    if (LIBRARY_STOCK_ROLES.includes(metadata.role)) continue;
    if (tags.some((tag) => LIBRARY_STOCK_TAGS.includes(tag))) continue;
    yield hint(
      `unused-asset:${id}`,
      `Assets / ${name}`,
      "This asset is not referenced by any database record, map, event, GUI theme, animation, or overlay.",
      "Reference it from the project or remove it from the asset library.",
    );
  }
}
