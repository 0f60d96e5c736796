import { cellPosition, type SheetSize, spriteSheetGrid } from "@halvane/shared/animation/sheet-grid";
import { overlap } from "@halvane/shared/maps/map-points";
import type { AnimationClip, AnimationFrame } from "@halvane/shared/model/animations";
import type { Asset } from "@halvane/shared/model/assets";
import type { PixelRegion } from "@halvane/shared/pixels/pixel-buffer";
import { useEditorStore } from "../../store/editor-store";
import { chooseClip } from "../choose-clip";
import { positionIn, selectFrame, useStudio } from "../studio-state";

/**
 * After undo or redo, selects a frame that has changed. Does nothing if the current frame has changed, too, or if the
 * clip is playing.
 */
export function showChangedFrame(
  sheet: Asset,
  size: SheetSize,
  clip: AnimationClip,
  changed: readonly PixelRegion[],
): void {
  const grid = spriteSheetGrid(sheet, size);
  const hasChanged = ({ frame }: AnimationFrame) => {
    const { x, y } = cellPosition(grid, frame);
    const cell = { x, y, width: grid.frameWidth, height: grid.frameHeight };
    return changed.some((region) => overlap(region, cell));
  };
  const studio = useStudio.getState();
  if (studio.isPlaying || hasChanged(clip.frames[positionIn(clip, studio)]!)) return;
  const { animations } = useEditorStore.getState().openedProject!.bundle;
  const clips = animations.filter(({ assetId }) => assetId === sheet.id);
  const sameAction = clips.filter(({ action }) => action === clip.action);
  const found = [clip, ...sameAction, ...clips].find(({ frames }) => frames.some(hasChanged));
  if (!found) return;
  if (found !== clip) chooseClip(sheet.id, found);
  selectFrame(found, found.frames.findIndex(hasChanged));
}
