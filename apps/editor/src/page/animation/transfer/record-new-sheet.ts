import { type SheetSize, type SpriteSheetGrid, spriteSheetGrid } from "@halvane/shared/animation/sheet-grid";
import { renumberedCells } from "@halvane/shared/animation/sheet-replacement";
import { isFramedRole } from "@halvane/shared/assets/asset-setup";
import type { AnimationClip, AnimationFrame } from "@halvane/shared/model/animations";
import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { Point } from "@halvane/shared/model/identifiers";

export interface NewSheet {
  path: string;
  /** Of the picture that was there. */
  before: SheetSize;
  after: SheetSize;
  /** How a sheet that was cut like this is cut now. */
  cut: (grid: SpriteSheetGrid, clips: readonly AnimationClip[], asset: Asset) => SpriteSheetGrid;
}

export const isCutAlike = ({ metadata: one }: Asset, { metadata: other }: Asset) =>
  one.frameWidth === other.frameWidth && one.frameHeight === other.frameHeight;

/** Two records can share a file. Their clips show the same cells as long as both are cut alike. */
export function clipsOfFile({ assets, animations }: ProjectBundle, asset: Asset): AnimationClip[] {
  const records = assets.filter((other) => other.path === asset.path && isCutAlike(other, asset));
  return animations.filter(({ assetId }) => records.some(({ id }) => id === assetId));
}

/** Fits every record of a file to its new picture, with the clips that were cut from it, in a draft of the project. */
export function recordNewSheet(draft: ProjectBundle, project: ProjectBundle, sheet: NewSheet): void {
  const { path, before: sizeBefore, after: size } = sheet;
  for (const [position, asset] of project.assets.entries()) {
    if (asset.path !== path) continue;
    const { metadata } = draft.assets[position]!;
    Object.assign(metadata, { width: size.width, height: size.height });
    // What was measured of the old picture.
    delete metadata.sha256;
    delete metadata.colorCount;
    delete metadata.opaquePixelCount;
    delete metadata.transparentPixelCount;
    // What was imported as a sheet of one frame keeps that when it is used as tiles or as a portrait.
    if (!isFramedRole(asset.metadata.role) && !asset.metadata.frameWidth) continue;
    const clips = clipsOfFile(project, asset);
    const before = spriteSheetGrid(asset, sizeBefore);
    const after = sheet.cut(before, clips, asset);
    Object.assign(metadata, after);
    const growth = { x: after.frameWidth / before.frameWidth, y: after.frameHeight / before.frameHeight };
    if (metadata.originX !== undefined) metadata.originX *= growth.x;
    if (metadata.originY !== undefined) metadata.originY *= growth.y;
    const renumbered = renumberedCells(clips, before, after);
    for (const [index, { assetId, overlays = [] }] of project.animations.entries()) {
      for (const [layer, overlay] of overlays.entries()) {
        if (overlay.assetId !== asset.id || (growth.x === 1 && growth.y === 1)) continue;
        const { originX, originY } = overlay;
        const { frameWidth, frameHeight } = after;
        const grown = { frameWidth, frameHeight, originX: originX * growth.x, originY: originY * growth.y };
        Object.assign(draft.animations[index]!.overlays![layer]!, grown);
      }
      if (assetId !== asset.id) continue;
      for (const frame of draft.animations[index]!.frames) {
        frame.frame = renumbered(frame.frame);
        if (growth.x !== 1 || growth.y !== 1) grow(frame, growth);
      }
    }
  }
}

/** The figure in the cell has grown along, with all that can be hit or holds something. */
function grow({ boxes, attachments }: AnimationFrame, { x, y }: Point): void {
  for (const place of [...attachments, ...boxes.map(({ shape }) => shape)]) {
    place.x *= x;
    place.y *= y;
    if ("radius" in place) place.radius *= Math.sqrt(x * y);
    if ("width" in place) {
      place.width *= x;
      place.height *= y;
    }
  }
}
