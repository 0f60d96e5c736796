import { countColumns } from "@halvane/shared/animation/count-columns";
import { columnsOnPicture, spriteSheetGrid } from "@halvane/shared/animation/sheet-grid";
import { configureAsset, type SetupChange } from "@halvane/shared/assets/asset-setup";
import type { Asset } from "@halvane/shared/model/assets";
import { useEditorStore } from "../store/editor-store";

const withAllColumns = (sheet: Asset) => ({ ...spriteSheetGrid(sheet), columns: columnsOnPicture(sheet) });

/** Changes how a picture is used and cut. Frames of another width lie in other columns. */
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
    countColumns(bundle, draft, before, withAllColumns(asset));
  });
}

/** Also those that another program has added to the sheet. */
export function takeAllColumns(sheet: Asset): void {
  const { openedProject, mutateBundle } = useEditorStore.getState();
  mutateBundle("Use all columns", (draft) =>
    countColumns(openedProject!.bundle, draft, sheet, withAllColumns(sheet)),
  );
}
