import type { ClipRequest } from "@halvane/shared/assets/asset-setup";
import type { AnimationClip } from "@halvane/shared/model/animations";
import type { Asset } from "@halvane/shared/model/assets";
import type { VisualDirection } from "@halvane/shared/model/directions";
import { ENGINE_DIRECTIONS_8 } from "@halvane/shared/model/directions";

/** The usual order of rows on a sheet of four. */
const FOUR_WAYS: readonly VisualDirection[] = ["south", "west", "east", "north"];

/**
 * A figure's rows are mostly cut one after another, each for another direction: goes on with the first row that no clip
 * shows yet, and with the next direction that the action lacks.
 */
export function nextClip(
  { id, metadata }: Asset,
  clips: readonly AnimationClip[],
  entries: Pick<ClipRequest, "action" | "direction" | "framesPerSecond">,
): ClipRequest {
  const { columns = 1, rows = 1 } = metadata;
  const cut = clips.filter(({ assetId }) => assetId === id);
  const cutRows = new Set(
    cut.flatMap(({ frames }) => frames.map(({ frame }) => Math.floor(frame / columns))),
  );
  const row = Array.from({ length: rows }, (_, index) => index).find((index) => !cutRows.has(index)) ?? 0;
  const taken = cut.filter(({ action }) => action === entries.action).map(({ direction }) => direction);
  const ways = rows % ENGINE_DIRECTIONS_8.length === 0 ? ENGINE_DIRECTIONS_8 : FOUR_WAYS;
  const direction = taken.includes(entries.direction)
    ? (ways.find((way) => !taken.includes(way)) ?? entries.direction)
    : entries.direction;
  return { ...entries, direction, firstFrame: row * columns, lastFrame: (row + 1) * columns - 1 };
}
