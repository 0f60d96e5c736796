import type { SpriteSheetGrid } from "@halvane/shared/animation/sheet-grid";
import { gridDrawnOn } from "@halvane/shared/animation/sheet-replacement";
import type { Asset } from "@halvane/shared/model/assets";
import { produce } from "immer";
import { recordNewSheet } from "../animation/transfer/record-new-sheet";
import { tileSheet } from "../map/drawing/tile-sheet";
import { checkProject } from "../store/check-project";
import { useEditorStore } from "../store/editor-store";
import { cutsFigures } from "./cuts-figures";

/**
 * Who draws on in another program can give a picture another size: its records follow once it has been read. That is
 * no step for Ctrl+Z, since the picture wouldn't go back along.
 */
export function fitRecords(asset: Asset, image: HTMLImageElement): void {
  const { width, height } = asset.metadata;
  const after = { width: image.naturalWidth, height: image.naturalHeight };
  if (!width || !height || (width === after.width && height === after.height)) return;
  const { openedProject } = useEditorStore.getState();
  if (!openedProject?.bundle.assets.includes(asset)) return;
  const before = { width, height };
  const partsFigures = (cells: SpriteSheetGrid) =>
    cutsFigures(tileSheet(image).cut({ x: 0, y: 0, ...after }), cells);
  // Body and weapon show cells of the same number: one of them can't get longer rows by itself.
  const layered = new Set(
    openedProject.bundle.animations.flatMap(({ assetId, overlays = [] }) =>
      overlays.flatMap((overlay) => [assetId, overlay.assetId]),
    ),
  );
  const bundle = produce(openedProject.bundle, (draft) => {
    recordNewSheet(draft, openedProject.bundle, {
      path: asset.path,
      before,
      after,
      cut(grid, clips, { id }) {
        const drawnOn = gridDrawnOn(grid, before, after, clips, partsFigures);
        return layered.has(id) ? { ...drawnOn, columns: grid.columns } : drawnOn;
      },
    });
  });
  useEditorStore.setState({
    openedProject: { ...openedProject, bundle },
    dirty: true,
    validationIssues: checkProject(bundle),
  });
}
