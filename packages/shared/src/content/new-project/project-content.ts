import type { BattleAnimation } from "../../model/battle-animations";
import type { ProjectBundle } from "../../model/bundle";
import type { GenrePack } from "../packs/pack-record";
import { starterBattleAnimations } from "../starter/figures/battle-animations/starter-battle-animations";
import { applyRenaissanceArt } from "./renew-art";
import { installStarterVisualLibrary } from "./starter-library";

/** The steps by which shipped content gets into a new project. Each may change the bundle it is given. */
interface ProjectContent {
  battleAnimations(): BattleAnimation[];
  installStarterLibrary(bundle: ProjectBundle, includeThemedAssets: boolean): ProjectBundle;
  upgradeArt(bundle: ProjectBundle, composeMaps: boolean): ProjectBundle;
  installPack(bundle: ProjectBundle, pack: GenrePack): ProjectBundle;
}

export const PROJECT_CONTENT: ProjectContent = {
  battleAnimations: starterBattleAnimations,
  installStarterLibrary: installStarterVisualLibrary,
  upgradeArt: applyRenaissanceArt,
  installPack: (bundle) => bundle,
};
