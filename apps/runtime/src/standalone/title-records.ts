import { clipOwnerKey } from "@halvane/shared/model/animations";
import type { Asset } from "@halvane/shared/model/assets";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { recordsOf } from "../core/project-records";
import { assetForPlay, manifestForPlay } from "./words-for-play";

/** Where the hero stands and looks at the player. */
interface TitleFigure {
  sheet: Asset;
  cell: number;
}

/** What the title screen shows and asks of a game, whose records take long to come. */
export interface TitleRecords extends Pick<ProjectBundle, "manifest" | "visualTheme"> {
  hero?: TitleFigure;
  /** The theme's pictures, and the project's own fonts. */
  assets: Asset[];
}

/** As a build carries it beside its records. */
export interface WrittenTitle extends TitleRecords {
  /** How long the file of the records is. */
  projectBytes: number;
  /** Tells this build from those before it. */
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
