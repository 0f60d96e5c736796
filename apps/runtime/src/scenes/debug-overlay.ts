import type { DebugView } from "../systems/debug-system";
import { DEPTH } from "../visual/figures/depths";
import type { GameScene } from "./game-scene";
import { currentMap } from "./places";

function debugView(scene: GameScene): DebugView {
  const { player, enemyVisuals, eventVisuals, battleMode } = scene.world;
  return {
    map: currentMap(scene),
    showCollision: battleMode !== "separate-arena",
    ...(player && { player }),
    enemies: enemyVisuals.map(({ object, attack, definition }) => ({
      sprite: object,
      attacking: attack !== undefined,
      label: definition.id,
    })),
    eventObjects: eventVisuals.map(({ object }) => object),
  };
}

export function drawDebugOverlay(scene: GameScene): void {
  if (!scene.debugVisible || !scene.world.player) return;
  showOnlyActiveBodies(scene);
  scene.debugOverlay.draw(scene.debugGraphics, debugView(scene), scene.cameras.main.worldView);
}

/** Hides disabled bodies, which the engine would draw at their old positions. */
function showOnlyActiveBodies({ physics: { world } }: GameScene): void {
  for (const body of world.bodies) {
    body.debugShowBody = body.enable;
    body.debugShowVelocity = body.enable;
  }
  for (const body of world.staticBodies) body.debugShowBody = body.enable;
}

export function debugWarnings(scene: GameScene): string[] {
  return scene.debugOverlay.phaseMismatchWarnings(debugView(scene));
}

/** Shows or hides the author's debug drawings, including the engine's physics bodies. */
export function showDebugOverlay({ physics, debugGraphics }: GameScene, visible: boolean): void {
  const { world } = physics;
  world.drawDebug = visible;
  if (visible) {
    if (!world.debugGraphic) world.createDebugGraphic();
    world.debugGraphic.setDepth(DEPTH.debug);
    return;
  }
  world.debugGraphic?.clear();
  debugGraphics?.clear();
}
