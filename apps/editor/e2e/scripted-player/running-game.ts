import type { GameScene } from "@halvane/runtime/scenes/game-scene";

export const scene = () => window.halvaneGame!.game.scene.scenes[0] as GameScene;
