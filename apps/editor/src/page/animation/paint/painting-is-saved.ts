import type { Asset } from "@halvane/shared/model/assets";
import { quotedNames } from "@halvane/shared/text/listed";
import type { OpenedProject } from "../../../bridge/operations";
import { tell } from "../../form/ask";
import { useEditorStore } from "../../store/editor-store";
import { paintedSheets } from "./paint-session";

/**
 * Checks sheets for unsaved pixels before they are removed from the project. Returns false if there are any, and
 * tells the author.
 */
export function paintingIsSaved(assets: readonly Asset[]): boolean {
  const painted = paintedSheets(useEditorStore.getState().openedProject!.rootPath);
  const sheet = assets.find(({ path }) => painted.has(path));
  if (!sheet) return true;
  tell(
    painted.get(sheet.path)!.progress.getState().isSaving
      ? `"${sheet.name}" is being saved. Try again in a moment.`
      : `Your painting on "${sheet.name}" isn't saved. Press "Save sheet" or "Revert" in the Sprite & Animation Studio first.`,
  );
  return false;
}

/** The quoted names of the sheets with unsaved pixels, such as '"Mira" and "Tobble"'. Empty if there are none. */
export function namesOfPaintedSheets({ rootPath, bundle }: OpenedProject): string {
  const sheetAt = (path: string) => bundle.assets.find((asset) => asset.path === path) ?? { name: path };
  return quotedNames([...paintedSheets(rootPath).keys()].map(sheetAt));
}
