import type { AnimationClip } from "@halvane/shared/model/animations";
import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { counted } from "@halvane/shared/text/counted";
import { allOf } from "@halvane/shared/text/listed";

/** Other assets with the same file. */
export const sharingFile = (assets: readonly Asset[], { id, path }: Asset) =>
  assets.filter((other) => other.path === path && other.id !== id);

/**
 * Describes the other frames and assets that show the same pixels as a clip's frame; undefined if there are none.
 * Without a clip, only the assets are listed.
 */
export function sharedPixelsNote(
  { assets, animations }: Pick<ProjectBundle, "assets" | "animations">,
  sheet: Asset,
  clip?: AnimationClip,
  position = 0,
): string | undefined {
  const cell = clip?.frames[position]?.frame;
  const frames = animations
    .filter(({ assetId }) => assetId === sheet.id)
    .flatMap((other) => other.frames.filter((frame) => frame.frame === cell));
  const others = sharingFile(assets, sheet);
  const along = [
    ...(frames.length > 1 ? [counted(frames.length - 1, "other frame")] : []),
    ...others.map(({ name }) => `"${name}"`),
  ];
  return along.length > 0 ? `Also changes ${allOf(along)}` : undefined;
}
