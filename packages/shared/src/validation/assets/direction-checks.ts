import type { AnimationClip } from "../../model/animations";
import type { Asset } from "../../model/assets";
import { CARDINAL_DIRECTIONS, ENGINE_DIRECTIONS_8, type VisualDirection } from "../../model/directions";
import type { CheckedProject } from "../checked-project";
import { error, type Issues, warning } from "../issue";

const EIGHT_DIRECTION_ROWS = 8;
const SUGGESTION = "Author or assign the missing directional clip.";

/**
 * Reports actions that lack an animation in a direction. Checks only core sprite sheets and sheets with eight rows.
 */
export function* checkDirections({ assets, animations, memory }: CheckedProject): Issues {
  yield* memory.getOrCompute(checkSheets, animations, assets);
}

const checkSheets = (clips: readonly AnimationClip[], assets: readonly Asset[]) => [
  ...missingClips(clips, assets),
];

function* missingClips(clips: readonly AnimationClip[], assets: readonly Asset[]): Issues {
  const directionsBySheet = groupDirections(clips);
  const sheets = assets.filter((asset) => asset.metadata.role === "sprite-sheet");

  for (const sheet of sheets.filter((asset) => asset.tags.includes("core"))) {
    for (const [action, direction] of missingDirections(sheet, CARDINAL_DIRECTIONS, directionsBySheet)) {
      yield error(
        `animation-direction:${sheet.id}:${action}:${direction}`,
        `Animations / ${sheet.name} / ${action}`,
        `Required ${direction} direction is missing.`,
        SUGGESTION,
      );
    }
  }
  for (const sheet of sheets.filter((asset) => asset.metadata.rows === EIGHT_DIRECTION_ROWS)) {
    for (const [action, direction] of missingDirections(sheet, ENGINE_DIRECTIONS_8, directionsBySheet)) {
      yield warning(
        `animation-direction-8:${sheet.id}:${action}:${direction}`,
        `Animations / ${sheet.name} / ${action}`,
        `Eight-direction sheet is missing the ${direction} direction.`,
        SUGGESTION,
      );
    }
  }
}

type DirectionsByAction = Map<string, Set<VisualDirection>>;

function* missingDirections(
  sheet: Asset,
  required: readonly VisualDirection[],
  directionsBySheet: ReadonlyMap<string, DirectionsByAction>,
): Iterable<[action: string, direction: VisualDirection]> {
  for (const [action, directions] of directionsBySheet.get(sheet.id) ?? []) {
    for (const direction of required) {
      if (!directions.has(direction)) yield [action, direction];
    }
  }
}

function groupDirections(clips: readonly AnimationClip[]): ReadonlyMap<string, DirectionsByAction> {
  const bySheet = new Map<string, DirectionsByAction>();
  for (const { assetId, action, direction } of clips) {
    const byAction: DirectionsByAction = bySheet.get(assetId) ?? new Map();
    bySheet.set(assetId, byAction.set(action, (byAction.get(action) ?? new Set()).add(direction)));
  }
  return bySheet;
}
