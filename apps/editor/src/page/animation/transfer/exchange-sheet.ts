import {
  recut,
  type SheetSize,
  type SpriteSheetGrid,
  spriteSheetGrid,
} from "@halvane/shared/animation/sheet-grid";
import {
  buildSheetManifest,
  parseSheetManifest,
  serializeSheetManifest,
} from "@halvane/shared/animation/sheet-manifest";
import {
  type CutSheet,
  planSheetImport,
  type SheetImportPlan,
} from "@halvane/shared/animation/sheet-replacement";
import type { Asset } from "@halvane/shared/model/assets";
import type { ExternalSheet } from "../../../bridge/operations";
import { assetImage, loadImage, pictureWritten } from "../../images/asset-image";
import { useEditorStore } from "../../store/editor-store";
import { hasUnsavedPixels, paintingKey } from "../paint/paint-session";
import { sheetSavesEnded } from "../paint/write-sheet";
import { type DecodedSheet, measureSheet } from "./decode-sheet";
import { clipsOfFile, isCutAlike, recordNewSheet } from "./record-new-sheet";

export interface Replacement {
  file: ExternalSheet;
  size: DecodedSheet;
  /** Of the picture that is replaced. */
  current: SheetSize;
  plan: SheetImportPlan;
}

const openedBundle = () => useEditorStore.getState().openedProject!.bundle;

function otherCuts(asset: Asset, current: SheetSize): CutSheet[] {
  const { assets, animations } = openedBundle();
  return assets
    .filter((other) => other.path === asset.path && !isCutAlike(other, asset))
    .map((other) => ({
      grid: spriteSheetGrid(other, current),
      clips: animations.filter(({ assetId }) => assetId === other.id),
    }));
}

/** Copies the sheet with a description of its cells into a folder; answers the picture's place. */
export async function exportSheet(asset: Asset, image: HTMLImageElement, folder: string): Promise<string> {
  const manifest = buildSheetManifest({
    asset,
    clips: clipsOfFile(openedBundle(), asset),
    sheetSize: { width: image.naturalWidth, height: image.naturalHeight },
    exportedAt: new Date().toISOString(),
  });
  const written = await window.halvane.exportSpriteSheet(
    asset.path,
    folder,
    serializeSheetManifest(manifest),
  );
  return written.imagePath;
}

/** What taking an edited file in would do. Nothing is changed yet. */
export async function reviewReplacement(
  asset: Asset,
  image: HTMLImageElement,
  file: ExternalSheet,
): Promise<Replacement> {
  const size = measureSheet(await loadImage(file.dataUrl));
  const current = measureSheet(image);
  const plan = planSheetImport({
    assetId: asset.id,
    grid: spriteSheetGrid(asset, current),
    current,
    incoming: size,
    clips: clipsOfFile(openedBundle(), asset),
    otherCuts: otherCuts(asset, current),
    manifest: file.manifestJson ? parseSheetManifest(file.manifestJson) : undefined,
    alpha: size.alpha && current.alpha && { incoming: size.alpha, current: current.alpha },
  });
  return { file, size, current, plan };
}

/** Puts the file in the sheet's place, byte for byte, and waits until it is shown. */
export async function replaceSheet(asset: Asset, { file, size, current }: Replacement): Promise<void> {
  await sheetSavesEnded();
  if (hasUnsavedPixels(paintingKey(useEditorStore.getState().openedProject?.rootPath, asset.path))) {
    throw new Error(
      'What you painted on this sheet is not saved yet. Press "Paint pixels", then save or revert it, and replace the sheet after that.',
    );
  }
  const base64 = file.dataUrl.slice(file.dataUrl.indexOf(",") + 1);
  await window.halvane.writeAssetPng(asset.path, base64);
  const project = openedBundle();
  const sheet = {
    path: asset.path,
    before: current,
    after: size,
    cut: (grid: SpriteSheetGrid) => recut(grid, size),
  };
  const { mutateBundle } = useEditorStore.getState();
  mutateBundle("Replace sprite sheet", (draft) => recordNewSheet(draft, project, sheet));
  pictureWritten(asset);
  await assetImage(asset);
}
