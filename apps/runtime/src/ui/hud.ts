import { ownValue } from "@halvane/shared/model/own-value";
import { nameOf, statsOf } from "../scenes/actors";
import { debugWarnings, drawDebugOverlay, showDebugOverlay } from "../scenes/debug-overlay";
import type { GameScene } from "../scenes/game-scene";
import type { HudBindingSource } from "./hud-bindings";

export function createHud(scene: GameScene): void {
  const { bundle, debug } = scene.dependencies;
  scene.hud.create(bundle, () => hudBindingSource(scene), debug);
  scene.debugVisible = debug;
}

export function hudBindingSource(scene: GameScene): HudBindingSource {
  const { records, state, bundle } = scene;
  const actor = records.actors.get(state.controlledActorId) ?? bundle.database.actors[0];
  if (!actor) return { actorName: "", hp: 0, maxHp: 0, mp: 0, maxMp: 0, currency: state.currency };
  const { maxHp, maxMp } = statsOf(scene, actor);
  return {
    actorName: nameOf(scene, actor),
    hp: ownValue(state.actorHp, actor.id) ?? maxHp,
    maxHp,
    mp: ownValue(state.actorMp, actor.id) ?? maxMp,
    maxMp,
    currency: state.currency,
  };
}

/** The HUD's own lines are still to be written. */
export function updateHud(scene: GameScene): void {
  const debug = scene.debugVisible ? debugWarnings(scene).join("\n") : "";
  scene.hud.update({ status: "", ...(debug && { debug }) });
  drawDebugOverlay(scene);
}

export function setDebugVisible(scene: GameScene, visible: boolean): void {
  scene.debugVisible = visible;
  scene.hud.setDebugVisible(visible);
  showDebugOverlay(scene, visible);
}
