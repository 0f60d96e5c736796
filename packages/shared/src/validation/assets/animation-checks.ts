/*
 * Reports problems in animation clips: missing assets, frames outside the sheet, badly placed or
 * oversized boxes, unsuitable overlays, wrong cancel windows, undefined attachments and wrong
 * endings. The work passes through memory.getOrCompute twice, for the whole list and for each
 * clip, and checkClip then gathers the issues of the separate checks into one array. Those checks
 * share no state and read only the clip, the asset table and constants, so they can run in any
 * order; the order sets only the sequence of the issues.
 */
import { hasCell } from "../../animation/sheet-grid";
import type { AnimationBox, AnimationClip, AnimationFrame } from "../../model/animations";
import { CANONICAL_ATTACHMENT_IDS } from "../../model/animations";
import type { Asset } from "../../model/assets";
import type { CheckedProject } from "../checked-project";
import { error, type Issues, warning } from "../issue";
import type { ValidationMemory } from "../memory";
import type { ValidationIssue } from "../validate-project";
import { type AssetTable, checkAssetReference } from "./asset-reference";

/** The largest shares of a frame's area and width that a body box may cover. */
const BODY_BOX_MAX_AREA_RATIO = 0.45;
const BODY_BOX_MAX_WIDTH_RATIO = 0.7;
/**
 * Clips with these actions must have loop set; checkEnding reports an error otherwise.
 */
const LOOPING_ACTIONS: readonly string[] = ["idle", "walk", "run"];
const canonicalAttachmentIds: ReadonlySet<string> = new Set(CANONICAL_ATTACHMENT_IDS);

interface FrameSize {
  frameWidth: number;
  frameHeight: number;
}

export function* checkAnimations({ animations, records, memory }: CheckedProject): Issues {
  yield* memory.getOrCompute(checkClips, animations, records.assets, memory);
}

/**
 * Takes memory as an argument so that each clip gets its own getOrCompute call. Clips without
 * issues return an empty array, which flatMap removes.
 */
function checkClips(
  clips: readonly AnimationClip[],
  assets: AssetTable,
  memory: ValidationMemory,
): ValidationIssue[] {
  return clips.flatMap((clip) => memory.getOrCompute(checkClip, clip, assets));
}

/**
 * Whatever a check needs has to arrive as an argument, so that the same clip and assets give the
 * same issues. The spreads run the generators to their end, because a generator can be read only
 * once while an array can be read again.
 */
function checkClip(clip: AnimationClip, assets: AssetTable): ValidationIssue[] {
  return [
    ...checkAssetReference(assets, clip.assetId, `Animations / ${clip.name}`, "Sprite sheet"),
    ...checkFrames(clip, assets),
    ...checkOverlays(clip, assets),
    ...checkCancelWindows(clip),
    ...checkEventAttachments(clip),
    ...checkEnding(clip),
  ];
}

function* checkFrames(clip: AnimationClip, assets: AssetTable): Issues {
  const sheet = assets.get(clip.assetId);
  // Falsy when the asset is missing or its columns or rows are absent or 0; the range test is then
  // skipped, as there is no grid to compare with. As a const condition it also narrows sheet to a
  // defined asset for hasCell.
  const isCut = sheet?.metadata.columns && sheet.metadata.rows;
  const size = frameSizeOf(sheet?.metadata);
  for (const frame of clip.frames) {
    if (isCut && !hasCell(sheet, frame.frame)) {
      yield error(
        `animation-frame-range:${clip.id}:${frame.frame}`,
        `Animations / ${clip.name}`,
        `Atlas frame ${frame.frame} is outside the sprite sheet.`,
        "Correct the frame index or sprite-sheet grid.",
      );
    }
    // frame.frame is the cell number in the sheet, not the position in clip.frames, so scope and
    // location name the cell.
    const place = { scope: `${clip.id}:${frame.frame}`, location: frameLocation(clip, frame) };
    // Without a known frame size the geometry can't be judged, but attachment names and event
    // assets are still checked.
    if (size) yield* checkGeometry(frame, size, place);
    for (const { id } of frame.attachments) {
      if (canonicalAttachmentIds.has(id)) continue;
      yield warning(
        `animation-attachment-canonical:${place.scope}:${id}`,
        place.location,
        `Attachment "${id}" is not a canonical attachment identifier.`,
        "Rename it to a canonical id so tools can rely on it.",
      );
    }
    for (const event of frame.events) {
      // Only some event types carry an asset; the "in" test skips the others and narrows the type.
      if (!("assetId" in event)) continue;
      yield* checkAssetReference(assets, event.assetId, place.location, `${event.type} marker`);
    }
  }
}

function frameLocation(clip: AnimationClip, frame: AnimationFrame): string {
  return `Animations / ${clip.name} / Frame ${frame.frame}`;
}

/**
 * A width or height of 0 counts as missing, which also keeps frameShares from dividing by zero.
 */
function frameSizeOf(sheet: Asset["metadata"] | undefined): FrameSize | undefined {
  if (!sheet?.frameWidth || !sheet.frameHeight) return undefined;
  return { frameWidth: sheet.frameWidth, frameHeight: sheet.frameHeight };
}

function* checkGeometry(
  frame: AnimationFrame,
  size: FrameSize,
  { scope, location }: { scope: string; location: string },
): Issues {
  // Only the shape's x and y are tested, not its extent, so a box passes even if its edges reach
  // past the limits.
  for (const { id, kind, shape } of frame.boxes) {
    if (isNearFrame(shape, size)) continue;
    yield error(
      `animation-box-range:${scope}:${id}`,
      location,
      `${kind} box "${id}" sits far outside the frame cell.`,
      "Re-center the box on the visible sprite; coordinates are relative to the feet anchor.",
    );
  }
  // A second pass, so the position errors of all boxes come before the size warnings. Only body
  // boxes are held to these limits.
  for (const box of frame.boxes) {
    const { width, area } = frameShares(box, size);
    // Exceeding either limit is enough, and a value exactly on the limit passes. In a 64x64 frame,
    // a 32x60 body box has a width share of 0.5 but an area share of 1920 / 4096, about 0.47, so
    // it is reported.
    const isOversized = area > BODY_BOX_MAX_AREA_RATIO || width > BODY_BOX_MAX_WIDTH_RATIO;
    if (box.kind !== "body" || !isOversized) continue;
    // Rounded for display only: a width share of 0.704 is over the limit yet reads as 70%.
    const shares = `${Math.round(width * 100)}% of frame width, ${Math.round(area * 100)}% of frame area`;
    yield warning(
      `animation-body-oversized:${scope}:${box.id}`,
      location,
      `Body box "${box.id}" looks oversized for the ${size.frameWidth}x${size.frameHeight} frame (${shares}).`,
      "Tighten the body box around the torso; hair, arms, and weapons should stay out of body collision.",
    );
  }
  for (const point of frame.attachments) {
    if (isNearFrame(point, size)) continue;
    yield error(
      `animation-attachment-range:${scope}:${point.id}`,
      location,
      `Attachment "${point.id}" sits far outside the frame cell.`,
      "Move the attachment onto the visible sprite; coordinates are relative to the feet anchor.",
    );
  }
}

/** Coordinates are relative to the feet, which are near the bottom of the frame. */
function isNearFrame({ x, y }: { x: number; y: number }, { frameWidth, frameHeight }: FrameSize): boolean {
  // Negative y points up, so the range reaches further above the feet than below them. For a 32x48
  // frame, x may run from -32 to 32 and y from -72 to 24, bounds included.
  return Math.abs(x) <= frameWidth && y >= -1.5 * frameHeight && y <= 0.5 * frameHeight;
}

/**
 * Gives shares of the frame, where 1 is its full width or area. A circle counts with its diameter
 * and true area: radius 15 in a 40x40 frame gives a width of 0.75 and an area of about 0.44, so as
 * a body box it breaks only the width limit.
 */
function frameShares({ shape }: AnimationBox, { frameWidth, frameHeight }: FrameSize) {
  const isCircle = shape.shape === "circle";
  const width = isCircle ? shape.radius * 2 : shape.width;
  const area = isCircle ? Math.PI * shape.radius ** 2 : shape.width * shape.height;
  return { width: width / frameWidth, area: area / (frameWidth * frameHeight) };
}

/**
 * The branches form a chain, so an overlay gets at most one issue, and each test can rely on the
 * ones before it.
 */
function* checkOverlays(clip: AnimationClip, assets: AssetTable): Issues {
  const location = `Animations / ${clip.name}`;
  for (const { kind, assetId, frameWidth, frameHeight } of clip.overlays ?? []) {
    const asset = assets.get(assetId);
    const sheet = asset?.metadata;
    const scope = `${clip.id}:${assetId}`;
    // Testing sheet too narrows it to defined for the branches below.
    if (!asset || !sheet) {
      yield error(
        `animation-overlay-asset:${scope}`,
        location,
        `${kind} overlay asset "${assetId}" does not exist.`,
        "Choose an existing image asset or import the overlay sheet.",
      );
    } else if (asset.type !== "image") {
      yield error(
        `animation-overlay-type:${scope}`,
        location,
        `${kind} overlay "${asset.name}" is not an image.`,
        "Overlays must reference sprite-sheet image assets.",
      );
    } else if (sheet.frameWidth !== frameWidth || sheet.frameHeight !== frameHeight) {
      // An asset that declares no frame size also lands here, because undefined never equals the
      // overlay's number.
      yield warning(
        `animation-overlay-frame:${scope}`,
        location,
        `${kind} overlay frame size ${frameWidth}x${frameHeight} does not match the asset's declared frame grid.`,
        "Align the overlay frame size with the asset import settings.",
      );
    } else if (clip.frames.some(({ frame }) => !hasCell(asset, frame))) {
      // The overlay's sheet is tested with the clip's own frame numbers. One missing cell is
      // enough, and the warning appears once however many are missing.
      yield warning(
        `animation-overlay-grid:${scope}`,
        location,
        `${kind} overlay sheet "${asset.name}" has no cell for a frame of this clip.`,
        "Give the sheet the same rows and columns as the clip's own sheet.",
      );
    }
  }
}

/**
 * Bounds are compared with the number of frames in the clip, not with sheet cells, and the end is
 * inclusive. With 6 frames, a window of 2 to 5 passes and 2 to 6 is reported. A reversed window
 * gets only the order warning, even if it also runs past the end.
 */
function* checkCancelWindows(clip: AnimationClip): Issues {
  const location = `Animations / ${clip.name}`;
  for (const { startFrame, endFrame } of clip.cancelWindows) {
    const scope = `${clip.id}:${startFrame}-${endFrame}`;
    if (startFrame > endFrame) {
      yield warning(
        `animation-cancel-window-order:${scope}`,
        location,
        `Cancel window starts at frame ${startFrame} but ends at ${endFrame}.`,
        "Swap the cancel window bounds.",
      );
    } else if (endFrame >= clip.frames.length) {
      yield warning(
        `animation-cancel-window-range:${scope}`,
        location,
        `Cancel window extends past the clip's ${clip.frames.length} frames.`,
        "Keep cancel windows inside the authored frame range.",
      );
    }
  }
}

/** An attachment point defined on any frame of the clip is valid for all of the clip's events. */
function* checkEventAttachments(clip: AnimationClip): Issues {
  const isDefined = (id: string) =>
    clip.frames.some((frame) => frame.attachments.some((point) => point.id === id));
  for (const frame of clip.frames) {
    for (const event of frame.events) {
      // Events without an attachmentId property need no attachment and are skipped.
      if (!("attachmentId" in event) || isDefined(event.attachmentId)) continue;
      yield warning(
        `animation-event-attachment:${clip.id}:${frame.frame}:${event.attachmentId}`,
        frameLocation(clip, frame),
        `${event.type} event references attachment "${event.attachmentId}", which no frame of this clip defines.`,
        "Add the attachment point to a frame or correct the event.",
      );
    }
  }
}

function* checkEnding(clip: AnimationClip): Issues {
  const location = `Animations / ${clip.name}`;
  if (LOOPING_ACTIONS.includes(clip.action) && !clip.loop) {
    yield error(
      `animation-loop:${clip.id}`,
      location,
      `${clip.action} animations must loop.`,
      "Enable Loop for this animation.",
    );
  }
  // Both settings are required, and one error covers either or both being wrong. "defeat" isn't a
  // looping action, so a clip gets at most one issue from this function.
  if (clip.action === "defeat" && (!clip.holdFinalFrame || clip.endBehavior !== "hold")) {
    yield error(
      `animation-defeat-hold:${clip.id}`,
      location,
      "Defeat animation does not hold its final frame.",
      "Enable Hold Final Frame and use the Hold end behavior.",
    );
  }
}
