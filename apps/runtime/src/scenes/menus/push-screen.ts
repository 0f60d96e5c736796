import type { GuiScreen } from "@halvane/shared/model/gui";
import { resolveBindingFraction, resolveBindingText } from "../../ui/hud-bindings";
import { withMenuLayout } from "../../ui/menus/menu-layout";
import type { MenuScreen } from "../../ui/menus/menu-stack";
import type { GameScene } from "../game-scene";
import { hudBindingSource } from "../hud";

/** Opens the screen in the dress that the project has for it, if any. */
export function pushScreen(scene: GameScene, screen: MenuScreen, layoutScreen: GuiScreen): void {
  scene.menus.push(
    withMenuLayout(screen, layoutScreen, {
      bundle: scene.bundle,
      text: (binding, fallback) => resolveBindingText(binding, hudBindingSource(scene)) ?? fallback,
      fraction: (binding) => resolveBindingFraction(binding, hudBindingSource(scene)) ?? 0,
      assetUrl: scene.dependencies.assetAddress,
    }),
  );
}
