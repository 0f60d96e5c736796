import type { EventRun } from "../../systems/events/running/event-runs";
import { fadeCamera, isFadedOut, lockCameraToRegion, zoomCamera } from "../camera";
import type { GameScene } from "../game-scene";
import { picturesToErase } from "../saved-pictures";
import { changesToCome, viewBefore } from "../saved-view";
import { movementCommands } from "./movement-commands";

const BACK_TO_NORMAL_MS = 400;

/**
 * Reverts what the rest of a failed event would have reverted. Otherwise, the game could stay dark, behind a picture,
 * without a menu or with an invisible hero. If another event has faded the screen out on purpose, it stays dark.
 */
export function recoverFromFailure(scene: GameScene, run: EventRun): void {
  const { state, world, layers } = scene;
  const before = viewBefore(scene);
  const missed = changesToCome(scene, run);
  if (missed.has("enableMenu")) state.menuEnabled = true;
  if (missed.has("enableSave")) state.saveEnabled = true;
  if (before) {
    const { screenTint, visit } = before;
    const { changeTransparency, changePlayerFollowers } = movementCommands(scene, run);
    if (missed.has("changeTransparency") || world.sceneOpacity)
      changeTransparency({ kind: "player" }, visit.playerOpacity);
    if (missed.has("changePlayerFollowers")) changePlayerFollowers(visit.followersVisible);
    if (missed.has("setCameraZoom")) void zoomCamera(scene, visit.zoom, BACK_TO_NORMAL_MS);
    if (missed.has("lockCameraToRegion")) lockCameraToRegion(scene, 0);
    if (missed.has("tintScreen")) {
      state.screenTint = screenTint;
      layers.screenEffects.tint(screenTint.color, screenTint.opacity, BACK_TO_NORMAL_MS);
    }
  }
  const walk = world.moveRoutes.get("player")?.route;
  // Such a route would never end, or hide the hero again.
  if (walk?.options.repeat || walk?.steps.some(({ type }) => type === "opacity"))
    world.moveRoutes.delete("player");
  for (const pictureId of picturesToErase(scene, run.commands)) layers.pictures.erase(pictureId);
  if (isFadedOut(scene) && (run.hasFadedOut || missed.has("fadeIn")))
    void fadeCamera(scene, "in", BACK_TO_NORMAL_MS);
}
