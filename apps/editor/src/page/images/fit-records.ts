import type { SheetSize } from "@halvane/shared/animation/sheet-grid";
import { withPlainTiles } from "@halvane/shared/maps/plain-tiles";
import { sheetCapacity } from "@halvane/shared/maps/sheet-geometry";
import type { AnimationClip } from "@halvane/shared/model/animations";
import type { Asset, AssetMetadata } from "@halvane/shared/model/assets";
import type { Tileset } from "@halvane/shared/model/tilesets";
import { checkProject } from "../store/check-project";
import { useEditorStore } from "../store/editor-store";

/**
 * Updates an asset's record when another program has changed its picture's size. This isn't an undo step, because
 * Ctrl+Z can't restore the picture. The new size doesn't need to be saved, because it is read again when the project
 * opens. Frame numbers stay the same, so restoring the old picture restores the old record.
 */
export function fitRecords(asset: Asset, { naturalWidth, naturalHeight }: HTMLImageElement): void {
  const { width, height } = asset.metadata;
  if (!width || !height || (width === naturalWidth && height === naturalHeight)) return;
  const { openedProject } = useEditorStore.getState();
  if (!openedProject?.bundle.assets.includes(asset)) return;
  const { assets, animations, tilesets } = openedProject.bundle;
  const isCut = animations.some((clip) => shows(clip, asset));
  const size = { width: naturalWidth, height: naturalHeight };
  const metadata = { ...asset.metadata, ...size, ...(!isCut && wholeFrame(asset.metadata, size)) };
  const bundle = {
    ...openedProject.bundle,
    assets: assets.map((other) => (other === asset ? { ...asset, metadata } : other)),
    tilesets: tilesets.map((tileset) =>
      tileset.assetId === asset.id ? withNewRows(tileset, size) : tileset,
    ),
  };
  useEditorStore.setState({
    openedProject: { ...openedProject, bundle },
    validationIssues: checkProject(bundle),
  });
}

/** Makes tiles that were drawn below the others available for painting at once. */
function withNewRows(tileset: Tileset, { width, height }: SheetSize): Tileset {
  const { rows } = sheetCapacity(tileset, width, height);
  return { ...tileset, tiles: withPlainTiles(tileset.tiles, rows * tileset.columns) };
}

const shows = ({ assetId, overlays = [] }: AnimationClip, { id }: Asset) =>
  assetId === id || overlays.some((overlay) => overlay.assetId === id);

/**
 * Returns the frame of a picture that has only one: the whole new picture. The feet keep their distance from the
 * middle of the lower edge.
 */
function wholeFrame(before: AssetMetadata, { width, height }: SheetSize): AssetMetadata {
  const { frameWidth, frameHeight, columns, rows, originX, originY } = before;
  const isWhole = frameWidth === before.width && frameHeight === before.height && columns === 1 && rows === 1;
  if (!isWhole || !frameWidth || !frameHeight) return {};
  return {
    frameWidth: width,
    frameHeight: height,
    ...(originX !== undefined && { originX: originX + (width - frameWidth) / 2 }),
    ...(originY !== undefined && { originY: originY + height - frameHeight }),
  };
}
