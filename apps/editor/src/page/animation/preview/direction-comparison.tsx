import type { AnimationClip } from "@halvane/shared/model/animations";
import type { Asset } from "@halvane/shared/model/assets";
import { diagonalToCardinal, ENGINE_DIRECTIONS_8 } from "@halvane/shared/model/directions";
import type { AssetImage } from "../../images/asset-image";
import { FrameThumbnail } from "../frame-thumbnail";
import { titleCase } from "../title-case";

const FOUR_DIRECTIONS = ["north", "south", "east", "west"] as const;

interface DirectionComparisonProps {
  clips: readonly AnimationClip[];
  action: string;
  sheet: Asset;
  picture: AssetImage | undefined;
}

/** The first frame of an action in every direction, side by side. */
export function DirectionComparison({ clips, action, sheet, picture }: DirectionComparisonProps) {
  const ofAction = clips.filter((clip) => clip.action === action);
  const hasDiagonals = ofAction.some(({ direction }) => diagonalToCardinal[direction]);
  const directions = hasDiagonals ? ENGINE_DIRECTIONS_8 : FOUR_DIRECTIONS;
  return (
    <div className="direction-comparison" data-columns={hasDiagonals ? 4 : 2}>
      {directions.map((direction) => {
        const clip = ofAction.find((candidate) => candidate.direction === direction);
        return (
          <figure key={direction} className="card">
            <figcaption>{titleCase(direction)}</figcaption>
            {clip ? (
              <FrameThumbnail
                sheet={sheet}
                picture={picture}
                cell={clip.frames[0]!.frame}
                mirrored={clip.mirrored ?? false}
                enlarged={2}
              />
            ) : (
              <span className="muted">Not authored</span>
            )}
          </figure>
        );
      })}
    </div>
  );
}
