import { starterBattleAnimations } from "../library/figures/battle-animations/starter-battle-animations";
import { installStarterVisualLibrary } from "../library/starter-library";
import type { BattleAnimation } from "../model/battle-animations";
import type { ProjectBundle } from "../model/bundle";
import type { GenrePack } from "../packs/pack-record";
import { applyRenaissanceArt } from "./renaissance-art";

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
