import { clipOwnerKey } from "@halvane/shared/model/animations";
import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { recordsOf } from "../core/project-records";
import { assetForPlay, manifestForPlay } from "./words-for-play";

/** The frame in which the hero faces the player. */
interface TitleFigure {
  sheet: Asset;
  cell: number;
}

/** The data of the title screen, in a small file of its own, because the game's records take a long time to load. */
export interface TitleRecords extends Pick<ProjectBundle, "manifest" | "visualTheme"> {
  hero?: TitleFigure;
  /** The theme's pictures and the project's fonts. */
  assets: Asset[];
}

/** The title's file in a build. */
export interface WrittenTitle extends TitleRecords {
  /** The size of the records' file. */
  projectBytes: number;
  /** Identifies the build. */
  builtAt: string;
}

export function titleRecords(bundle: ProjectBundle): TitleRecords {
  const { manifest, visualTheme, assets } = bundle;
  const hero = titleFigure(bundle);
  const ofTheme = new Set(Object.values(visualTheme ?? {}));
  return {
    manifest: manifestForPlay(manifest),
    ...(visualTheme && { visualTheme }),
    ...(hero && { hero }),
    assets: assets.filter(({ id, type }) => ofTheme.has(id) || type === "font").map(assetForPlay),
  };
}

function titleFigure(bundle: ProjectBundle): TitleFigure | undefined {
  const { actors, assets } = recordsOf(bundle);
  const hero = actors.get(bundle.manifest.settings.startingActorId);
  const figureKey = hero?.animationSetId ?? hero?.spriteAssetId;
  const standing = bundle.animations.find(
    (clip) => clipOwnerKey(clip) === figureKey && clip.action === "idle" && clip.direction === "south",
  );
  const sheet = assets.get(standing?.assetId ?? hero?.spriteAssetId ?? "");
  return sheet && { sheet: assetForPlay(sheet), cell: standing?.frames[0]?.frame ?? 0 };
}
