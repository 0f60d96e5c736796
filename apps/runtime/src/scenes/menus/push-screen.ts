import type { GuiScreen } from "@halvane/shared/model/gui";
import { resolveBindingFraction, resolveBindingText } from "../../ui/hud-bindings";
import { withMenuLayout } from "../../ui/menus/menu-layout";
import type { MenuScreen } from "../../ui/menus/menu-stack";
import type { GameScene } from "../game-scene";
import { hudBindingSource } from "../hud";

/** Opens a menu screen with the project's own layout for it, if there is one. */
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
