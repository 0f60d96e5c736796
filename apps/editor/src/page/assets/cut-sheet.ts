import { columnsOnShow, countColumns } from "@halvane/shared/animation/count-columns";
import { columnsOnPicture, spriteSheetGrid } from "@halvane/shared/animation/sheet-grid";
import { configureAsset, type SetupChange } from "@halvane/shared/assets/asset-setup";
import type { Asset } from "@halvane/shared/model/assets";
import { useEditorStore } from "../store/editor-store";

/**
 * Changes how a picture is used and cut. Whatever shows a frame shows the one in the same row and column afterwards: so
 * columns on show stay, and a width that was typed wrong can be put right.
 */
export function configurePicture(assetId: string, change: SetupChange): void {
  const { openedProject, mutateBundle } = useEditorStore.getState();
  const { bundle } = openedProject!;
  const position = bundle.assets.findIndex(({ id }) => id === assetId);
  const before = bundle.assets[position];
  if (!before) return;
  mutateBundle("Configure asset", (draft) => {
    const asset = draft.assets[position]!;
    configureAsset(asset, change);
    if (asset.metadata.frameWidth === before.metadata.frameWidth) return;
    const columns = Math.max(columnsOnPicture(asset), columnsOnShow(bundle, before));
    countColumns(bundle, draft, before, { ...spriteSheetGrid(asset), columns });
  });
}

/** Also those that another program has added to the sheet. */
export function takeAllColumns(sheet: Asset): void {
  const { openedProject, mutateBundle } = useEditorStore.getState();
  const grid = { ...spriteSheetGrid(sheet), columns: columnsOnPicture(sheet) };
  mutateBundle("Use all columns", (draft) => countColumns(openedProject!.bundle, draft, sheet, grid));
}
